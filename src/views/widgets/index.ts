export { Icon, MaterialIcon } from './icon.tsx'
export { Markup } from './markup.tsx'
