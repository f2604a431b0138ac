import { type ComponentProps, lazy, Suspense } from 'react'
import type { CustomFooter } from './custom-footer.tsx'

const Footer = lazy<typeof CustomFooter>(() =>
  import('./custom-footer.tsx').then(
    ({ CustomFooter }) => ({ default: CustomFooter }),
    // The rest of the home screen works without it.
    () => ({ default: () => <></> }),
  ),
)

/** The footer for a home screen that every start draws: most show it only below their menu. */
export function LateFooter(props: ComponentProps<typeof CustomFooter>) {
  return (
    <Suspense>
      <Footer {...props} />
    </Suspense>
  )
}
