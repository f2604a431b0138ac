import type { TouchRippleProps } from '@mui/material/ButtonBase/TouchRipple'
import { type ComponentType, lazy, Suspense } from 'react'

type Ripple = ComponentType<TouchRippleProps>

/** Buttons work without it. */
const NoRipple: Ripple = () => null

const KitRipple = lazy(() =>
  import('@mui/material/ButtonBase/TouchRipple').then(
    ({ default: ripple }) => ({ default: ripple as unknown as Ripple }),
    () => ({ default: NoRipple }),
  ),
)

/** Spreads from where a button is pressed. The build puts this in place of the kit's own, which loads with the first press. */
export default function LateRipple(props: TouchRippleProps) {
  return (
    <Suspense>
      <KitRipple {...props} />
    </Suspense>
  )
}
