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
  getBarometerData: request(SensorRequest.GetBarometerData, durationMs).watches(record('barometerData')),
  getProximityData: request(SensorRequest.GetProximityData, durationMs).watches(
    named<{ isSensorCovered: boolean }>()('proximityData'),
  ),
  getLightData: request(SensorRequest.GetLightData, durationMs).watches(
    named<{ isIlluminated: boolean }>()('lightData'),
  ),
  getMagnetometerData: request(SensorRequest.GetMagnetometerData, durationMs).watches(record('magnetometerData')),
  getHeartRateData: request(SensorRequest.GetHeartRateData, durationMs).watches(
    named<{ heartRate: number }>()('heartRateData'),
  ),
  getAccelerometerData: request(SensorRequest.GetAccelerometerData, durationMs).watches(record('accelerometerData')),
  getGyroscopeData: request(SensorRequest.GetGyroscopeData, durationMs).watches(record('gyroscopeData')),
})
