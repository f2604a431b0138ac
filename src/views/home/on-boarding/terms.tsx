/*
 * Draws the terms from the strings as one paragraph of markup, and turns a press on a link in it
 * into an 'openLink' event that carries the link's target.
 */
import type { OnBoardingView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { Markup } from '../../widgets/text/markup.tsx'

interface TermsProps extends Pick<ViewProps<OnBoardingView>, 'event'> {
  strings: { terms_and_conditions?: string }
  className: string
}

/** What customers agree to by going on. */
export function Terms({ strings, className, event }: TermsProps) {
  return (
    <Markup
      component="p"
      variant="body2"
      className={className}
      html={strings.terms_and_conditions}
      onLink={({ target }) => event('openLink', target)}
    />
  )
}
