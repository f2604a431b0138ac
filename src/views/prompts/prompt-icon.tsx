import type { IconDescriptor } from '#contracts'
import { Animation, isAnimation } from '../widgets/icons/animation.tsx'
import { Icon } from '../widgets/icons/icon.tsx'

interface PromptIconProps {
  icon: IconDescriptor | undefined
  classes: { icon: string; iconLottie: string }
}

/** A question's icon, which may move. */
export function PromptIcon({ icon, classes }: PromptIconProps) {
  if (isAnimation(icon)) return <Animation source={icon.icon} className={classes.iconLottie} />
  return <Icon icon={icon} classesIcon={classes.icon} />
}
