export { CustomFooter } from './custom-footer.tsx'
export { Icon } from './icon.tsx'
export { Markup, type MarkupLink } from './markup.tsx'
export { changeCase, MaterialIcon } from './material-icon.tsx'
