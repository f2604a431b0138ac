import { AppleKit } from '../kits/apple-kit.ts'
import { registerRareKit } from '../kits/kit-registry.ts'

// What only a store's computer can do with a phone: the app on the phone leaves it out.
registerRareKit(AppleKit)

export { AppleKit }
