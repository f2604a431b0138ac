// Tells phones apart. Only journeys in which one may have taken the place of another need it.
export { namesOnePhone } from './names-one-phone.ts'
export { comparePhones, isItselfStill, isSamePhone } from './same-phone.ts'
