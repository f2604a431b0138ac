import type { SVGProps } from 'react'
import type { StoreIconProps } from './service-icons.tsx'

const drawing = ({ palette, svgProps }: StoreIconProps): SVGProps<SVGSVGElement> => ({
  xmlns: 'http://www.w3.org/2000/svg',
  viewBox: '0 0 80 80',
  fill: 'none',
  stroke: palette.mode === 'light' ? palette.primary.dark : palette.primary.light,
  strokeWidth: 5,
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
  ...svgProps,
})

/** A plug on its cable. */
export function UsbConnectionIcon(props: StoreIconProps) {
  return (
    <svg aria-hidden {...drawing(props)}>
      <path d="M26 34V10h28v24M35 18v5M45 18v5" />
      <path d="M20 34h40v12a14 14 0 0 1-14 14H34a14 14 0 0 1-14-14z" />
      <path d="M40 60v14" />
    </svg>
  )
}

export function QrConnectionIcon(props: StoreIconProps) {
  return (
    <svg aria-hidden {...drawing(props)}>
      <path d="M10 10h22v22H10zM48 10h22v22H48zM10 48h22v22H10z" />
      <path d="M48 48h8v8M70 48v10M48 70h8M66 70h4" />
    </svg>
  )
}
