import { named, number, record, request, serviceTable } from './service-table.ts'

export enum SensorRequest {
  IsPenExists,
  IsFingerprintWorking,
  GetBarometerData,
  GetProximityData,
  GetLightData,
  GetMagnetometerData,
  GetHeartRateData,
  GetAccelerometerData,
  GetGyroscopeData,
}

/** In milliseconds. */
const durationMs = number('durationMs')

/** The phone's sensors, each measured for a while or until stopped. */
export const sensor = serviceTable('sensor', SensorRequest, {
  isPenExists: request(SensorRequest.IsPenExists).answers<boolean>(),
  isFingerprintSensorWorking: request(SensorRequest.IsFingerprintWorking).answers<boolean>().convertsErrors(),
  getBarometerData: request(SensorRequest.GetBarometerData, durationMs)
    .streams(record('barometerData'))
    .stops()
    .convertsErrors(),
  getProximityData: request(SensorRequest.GetProximityData, durationMs)
    .streams(named<{ isSensorCovered: boolean }>()('proximityData'))
    .stops()
    .convertsErrors(),
  getLightData: request(SensorRequest.GetLightData, durationMs)
    .streams(named<{ isIlluminated: boolean }>()('lightData'))
    .stops()
    .convertsErrors(),
  getMagnetometerData: request(SensorRequest.GetMagnetometerData, durationMs)
    .streams(record('magnetometerData'))
    .stops()
    .convertsErrors(),
  getHeartRateData: request(SensorRequest.GetHeartRateData, durationMs)
    .streams(named<{ heartRate: number }>()('heartRateData'))
    .stops()
    .convertsErrors(),
  getAccelerometerData: request(SensorRequest.GetAccelerometerData, durationMs)
    .streams(record('accelerometerData'))
    .stops()
    .convertsErrors(),
  getGyroscopeData: request(SensorRequest.GetGyroscopeData, durationMs)
    .streams(record('gyroscopeData'))
    .stops()
    .convertsErrors(),
})
