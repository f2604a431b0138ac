import { viewStates } from '../view-states.testing.ts'
import { popUpsListInput } from './samples.testing.ts'

export const states = viewStates(
  'PopUpsList',
  {
    usual: popUpsListInput,
    opened: popUpsListInput,
    'side by side': { ...popUpsListInput, useSlider: true },
    nothing: { ...popUpsListInput, popUps: [] },
  },
  { press: { opened: ['See my offer'] } },
)
