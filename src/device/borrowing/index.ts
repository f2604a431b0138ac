// Apart from the room's own door, as the first screen needs none of it.
export { borrowSettings, returnSettings } from './borrowed-settings.ts'
