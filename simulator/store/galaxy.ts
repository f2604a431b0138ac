/*
 * Turns the healthy Android into a Samsung phone, with the build and sales code that adb prints.
 */
import type { PhoneState } from '../phone/phone-state.ts'
import { readyPhones } from '../phone/ready-phones.ts'

/** An Android whose maker has a tool for its system. */
export function galaxy(): PhoneState {
  // Later fields win over the spread. adb splits '13/33' into release 13 and SDK 33.
  return {
    ...readyPhones['Healthy Android'](),
    softwareVersion: '13/33',
    make: 'Samsung',
    model: 'SM-S901B',
    friendlyName: 'Galaxy S22',
    imei: '352094110583427',
    secondImei: '352094110583435',
    serialNumber: 'R5CT30QX7LB',
    frameworkId: 'c2a1e9d0-4b7f-4e63-8a51-0d9b6f7e3c15',
    build: 'S901BXXU4CWK1',
    salesCode: 'KTV',
  }
}
