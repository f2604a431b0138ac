// Tells phones apart. Only journeys in which one may have taken the place of another need it.
export { comparePhones, isItselfStill, isSamePhone, namesOnePhone } from './same-phone.ts'
