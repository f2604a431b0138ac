import type { ValidationOptions } from '#shared'
import type { CardPress, ShownCard } from '../cards/shown-card.ts'
import type { IconDescriptor } from '../common/icon.ts'
import type { ElementDescriptor } from '../trade-in/element-descriptor.ts'

/** A card over whatever is on the screen. It stays until its flow removes it, or the customer closes it without an answer. */
export interface PopUpView {
  input: Pick<
    ShownCard,
    'id' | 'cardHeader' | 'cardMedia' | 'cardContent' | 'cardActions' | 'fullScreen' | 'explanationBackButtonCaption'
  > & {
    /** A small form, which takes the place of the card's own title, picture, content and actions. */
    elements?: PopUpElement[] | undefined
    /** None of its actions puts it off, so it has a button for that. */
    isClosable?: boolean
  }
  result: undefined
  events: {
    /** `logData` holds what the customer typed, by field. */
    actionSelected: CardPress
  }
}

/** A piece of the form. Besides the usual ones there are "TextField" and "Wrapper", a box with elements of its own. */
export interface PopUpElement extends ElementDescriptor {
  /** Its place in the form. */
  order?: number | undefined
  /** Stands at the start of a text field. */
  iconProps?: IconDescriptor | undefined
  /** How the text of a field is checked; without it every text will do. */
  validationType?: string | undefined
  validationOptions?: ValidationOptions | undefined
  checkboxProps?: { defaultChecked?: boolean; [setting: string]: unknown } | undefined
  /** Switches a button off while it holds for `fieldValues`, `invalidFields` and `checkedBoxes`, each by element. */
  disabledCondition?: string | undefined
  /** What a press on the button explains, in place of the form. */
  explanationHtml?: string | undefined
  elements?: PopUpElement[] | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    PopUp: PopUpView
  }
}
