import type { IconDescriptor } from '#contracts'
import type { OnboardingSlide } from '#contracts/home'

/** The icon of an introduction's slide or step, however its document writes it. */
export function slideIcon({ icon, iconType }: OnboardingSlide): IconDescriptor | undefined {
  return typeof icon === 'string' ? { icon, ...(iconType && { iconType }) } : icon
}
