import { IntroAction } from '#shared'
import { SteppedOnBoarding } from '../../home/on-boarding/stepped-on-boarding.tsx'
import { useStore } from './store-screen.ts'
import { useRetailDockyraStyles } from './styles.ts'

/** What a journey does, in slides, below the bar with the tabs. It leads on to the journey. */
export function JourneyExplanation() {
  const { classes } = useRetailDockyraStyles()
  const { props, tab, explained, closeExplanation, clickJourney } = useStore()
  if (!explained) return null
  const { strings, icons = {}, event } = props
  const about = { journeyId: explained.id, tabId: tab.id }
  return (
    <div className={classes.explanation}>
      <SteppedOnBoarding
        showCloseButton
        introList={explained.explanation ?? []}
        strings={{ button_caption: strings.journey_explanation_continue_button_caption ?? '' }}
        icons={icons}
        event={() => {}}
        done={({ closeClicked, action } = {}) => {
          event('journeyExplanation', { ...about, closed: true, ...(closeClicked && { closeClicked }) })
          closeExplanation()
          if (closeClicked || action !== IntroAction.Continue) return
          event('journeyExplanation', { ...about, action: 'continue' })
          clickJourney(explained)
        }}
      />
    </div>
  )
}
