import { type Palette, useTheme } from '@mui/material'
import type { ComponentType, SVGProps } from 'react'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../../widgets/icons/icon.tsx'

export interface StoreIconProps {
  palette: Palette
  /** Laid over what the drawing's root has. */
  svgProps?: SVGProps<SVGSVGElement>
}

/** Lines of a glyph, first those in the palette's light colour, then the white ones. */
type Glyph = [light: string, white: string]

const phone = 'M196 120h120a20 20 0 0 1 20 20v232a20 20 0 0 1-20 20H196a20 20 0 0 1-20-20V140a20 20 0 0 1 20-20z'
const leftPhone = 'M132 132h76a16 16 0 0 1 16 16v176a16 16 0 0 1-16 16h-76a16 16 0 0 1-16-16V148a16 16 0 0 1 16-16z'
const cloud = 'M172 344a68 68 0 0 1-6-136 92 92 0 0 1 176-18 78 78 0 0 1 4 154'
const shield = 'M256 112l116 40v96c0 76-50 124-116 152-66-28-116-76-116-152v-96z'

const backup: Glyph = [cloud, 'M256 396V260M208 304l48-48 48 48']
const tradeIn: Glyph = [leftPhone, 'M280 196h112M352 152l44 44-44 44M392 316H280M320 272l-44 44 44 44']
const recycle: Glyph = [
  'M256 224v64M224 256h64',
  'M152 240a106 106 0 0 1 196-44M356 132v68h-68M360 272a106 106 0 0 1-196 44M156 380v-68h68',
]
const restore: Glyph = [cloud, 'M256 248v140M208 344l48 48 48-48']
const sendToRepair: Glyph = [
  'M156 344l96-96M228 176a60 60 0 0 1 80-56l-36 36 8 32 32 8 36-36a60 60 0 0 1-80 72',
  'M260 364h128M344 320l44 44-44 44',
]
const loanerRegister: Glyph = [phone, 'M256 208v96M208 256h96']

const glyphs: Record<string, Glyph> = {
  apps: [
    'M116 148h44v44h-44zM192 148h44v44h-44zM116 224h44v44h-44zM192 224h44v44h-44zM268 224h44v44h-44zM116 300h44v44h-44zM192 300h44v44h-44zM268 300h44v44h-44z',
    'M290 134l36 36-36 36-36-36zM360 204l40 40-40 40M356 320h48M356 352h28',
  ],
  backup,
  flash: [phone, 'M272 176l-52 88h68l-44 80'],
  onBoarding: [
    'M216 244a56 56 0 1 0 0-112 56 56 0 0 0 0 112zM120 380c0-60 40-96 96-96 24 0 46 6 62 18',
    'M344 288v96M296 336h96',
  ],
  recycle,
  reset: ['M256 208v52l36 24', 'M164 208a108 108 0 1 1-16 64M160 132v80h80'],
  sendToRepair,
  tradeIn,
  unboxing: tradeIn,
  upgrade: [phone, 'M256 332V192M208 236l48-48 48 48'],
  warranty: [shield, 'M208 256l36 36 64-72'],
  warrantyCheck: [shield, 'M248 288a44 44 0 1 0 0-88 44 44 0 0 0 0 88zM282 278l38 38'],
  wipe: tradeIn,
  return: [
    'M336 232l40 40-40 40M380 152v24M208 232a28 28 0 0 0 0 56',
    'M352 152H212a92 92 0 0 0 0 184h96M272 292l44 44-44 44',
  ],
  transfer: [leftPhone, 'M256 236h136M344 188l48 48-48 48'],
  healthcheck: [
    'M256 384C176 328 124 280 124 216a68 68 0 0 1 132-24 68 68 0 0 1 132 24c0 64-52 112-132 168z',
    'M168 256h48l24-44 32 84 24-40h48',
  ],
  restore,
  history: sendToRepair,
  certify: [
    'M204 308l-24 92 76-36 76 36-24-92',
    'M256 324a100 100 0 1 0 0-200 100 100 0 0 0 0 200zM216 224l28 28 52-56',
  ],
  whatsappMigration: tradeIn,
  backupRestore: recycle,
  loanerIssue: [phone, 'M208 256h96M264 212l44 44-44 44'],
  loanerRegister,
  loanerReturn: [phone, 'M304 256h-96M248 212l-44 44 44 44'],
  loanerSwap: loanerRegister,
  batteryHealth: [
    'M124 188h232a16 16 0 0 1 16 16v104a16 16 0 0 1-16 16H124a16 16 0 0 1-16-16V204a16 16 0 0 1 16-16zM400 232v48',
    'M156 256h44l20-36 28 72 20-36h44',
  ],
  downloadDeliveryApps: restore,
  globe: [
    'M128 256h256M256 128c-72 76-72 180 0 256M256 128c72 76 72 180 0 256',
    'M256 384a128 128 0 1 0 0-256 128 128 0 0 0 0 256z',
  ],
  launchQor: [
    'M232 144h-72a24 24 0 0 0-24 24v184a24 24 0 0 0 24 24h184a24 24 0 0 0 24-24v-72',
    'M288 132h92v92M376 136L236 276',
  ],
  portal: tradeIn,
  troubleshoot: tradeIn,
}

/** The pictures of a store's services, in the colours of the palette, by icon name. */
export const serviceIcons: Record<string, ComponentType<StoreIconProps>> = Object.fromEntries(
  Object.entries(glyphs).map(([name, glyph]) => [
    name,
    (props: StoreIconProps) => <ServicePicture {...props} glyph={glyph} />,
  ]),
)

function ServicePicture({ palette, svgProps, glyph: [light, white] }: StoreIconProps & { glyph: Glyph }) {
  const { primary, common, accessibility } = palette as Palette & { accessibility?: { contrastText?: string } }
  const lines = { fill: 'none', strokeWidth: 22, strokeLinecap: 'round', strokeLinejoin: 'round' } as const
  return (
    <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512" aria-hidden {...svgProps}>
      <rect width="512" height="512" rx="112" fill={primary.main} />
      <path d="M384 176l128 128v96a112 112 0 0 1-112 112H288L152 376z" fill={primary.dark} opacity=".55" />
      <path d={light} stroke={primary.light} {...lines} style={{ filter: 'brightness(1.6)' }} />
      <path d={white} stroke={accessibility?.contrastText ?? common.white} {...lines} />
    </svg>
  )
}

interface ServiceIconProps {
  icon: IconDescriptor
  className: string
  /** The class of an ordinary icon, which stands in for a service without a picture. */
  fallback: string
}

export function ServiceIcon({ icon, className, fallback }: ServiceIconProps) {
  const { palette } = useTheme()
  const Picture = Object.hasOwn(serviceIcons, icon.icon) ? serviceIcons[icon.icon] : undefined
  return Picture ? <Picture palette={palette} svgProps={{ className }} /> : <Icon icon={icon} classesIcon={fallback} />
}

export function DockyraMenuIcon({ palette: { mode, primary }, svgProps }: StoreIconProps) {
  return (
    <svg
      xmlns="http://www.w3.org/2000/svg"
      viewBox="0 0 32 32"
      fill={mode === 'light' ? primary.dark : primary.light}
      aria-hidden
      {...svgProps}
    >
      <rect x=".5" y="5" width="31" height="4" rx="2" />
      <rect x=".5" y="14" width="17" height="4" rx="2" />
      <rect x=".5" y="23" width="25" height="4" rx="2" />
    </svg>
  )
}

/** Two phones, the front one ticked. */
export function DualDeviceIcon({ svgProps }: Pick<StoreIconProps, 'svgProps'>) {
  return (
    <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 19.81 23" aria-hidden {...svgProps}>
      <path d="M2 0h9a2 2 0 0 1 2 2v1.500H11.500V2.500h-10v15H4V19.500H2a2 2 0 0 1-2-2V2a2 2 0 0 1 2-2z" />
      <path
        fillRule="evenodd"
        d="M7.500 4.500h10.300a2 2 0 0 1 2 2V21a2 2 0 0 1-2 2H7.500a2 2 0 0 1-2-2V6.500a2 2 0 0 1 2-2zM7.500 7v13h10.300V7zm4.200 9.700l-2.400-2.400 1-1 1.400 1.400 3.300-3.300 1 1z"
      />
    </svg>
  )
}
