/** Whether a button can be used. */
export enum ButtonState {
  Enabled = 'enabled',
  Disabled = 'disabled',
  Hidden = 'hidden',
}

/** How much weight a button carries. */
export enum ButtonLevel {
  Primary = 'primary',
  Secondary = 'secondary',
}

/** The ids of the buttons that views share. */
export enum ButtonId {
  Yes = 'yes',
  No = 'no',
  Retry = 'retry',
  Continue = 'continue',
  Done = 'done',
  Cancel = 'cancel',
  Abort = 'abort',
  Accept = 'accept',
  Decline = 'decline',
  Info = 'info',
  BackHome = 'backHome',
}

/** How an action is drawn. */
export enum ActionControlKind {
  Switch = 'switch',
  Primary = 'primary',
  Secondary = 'secondary',
  Text = 'text',
  IconOnly = 'iconOnly',
  Hyperlink = 'hyperlink',
  Select = 'select',
  Video = 'video',
  Guidance = 'guidance',
}

/** The position of a switch. */
export enum ToggleValue {
  On = 'on',
  Off = 'off',
}

/** The kinds of entry in a manual-entry form. */
export enum EntryControlType {
  Checkbox = 'checkbox',
  Checklist = 'checklist',
  Text = 'text',
  Select = 'select',
  Slider = 'slider',
  TransferList = 'transferList',
  Question = 'question',
  Autocomplete = 'autocomplete',
}

/** What the text field of a manual-entry form takes. */
export enum EntryInputType {
  Text = 'text',
  LongText = 'longText',
  Email = 'email',
  Telephone = 'tel',
  Number = 'number',
  Password = 'password',
  Date = 'date',
  DateTime = 'datetime',
  Month = 'month',
  Search = 'search',
}

/** What the field of a text prompt takes. */
export enum InputType {
  Text = 'text',
  Email = 'email',
  Telephone = 'tel',
  Number = 'number',
  Password = 'password',
  Date = 'date',
  DateTime = 'datetime',
  Month = 'month',
  Search = 'search',
  Select = 'select',
  None = 'none',
}

/** The tone of a message. */
export enum MessageSeverity {
  Success = 'success',
  Info = 'info',
  Warning = 'warning',
  Error = 'error',
}

/** How an operation ended that the customer started. */
export enum OperationResult {
  Success = 'success',
  Failed = 'failed',
  Cancelled = 'cancelled',
}

/** The customer's answer to a request for consent. */
export enum ConsentAnswer {
  Accept = 'accept',
  Deny = 'deny',
}

/** The ids of the options that prompts share. */
export enum PromptAnswer {
  Yes = 'yes',
  No = 'no',
  Dismiss = 'dismiss',
  Continue = 'continue',
}

/** The order of a sorted column. */
export enum SortOrder {
  Asc = 'asc',
  Desc = 'desc',
}

/** Actions on a group of the diagnostics summary. */
export enum AccordionAction {
  Expand = 'expand',
  Collapse = 'collapse',
  ShowSuggestions = 'showSuggestions',
}

/** An opened or closed panel. */
export enum PanelExpansion {
  Expand = 'expand',
  Collapse = 'collapse',
}

/** An opened or closed section of the device timeline. */
export enum AccordionState {
  Expanded = 'expanded',
  Collapsed = 'collapsed',
}

/** Caption keys of the guidance screens. */
export enum InstructionTextKey {
  CheckBoxCaption = 'instructions_check_box_caption',
  InstructionTitle = 'instructions_title',
  ContinueButtonCaption = 'instructions_continue_button_caption',
  ExitMenuButtonText = 'guidance_instructionbox_exit_text',
}

/** The kind of control on the phone's screen that one step of the guidance points at. */
export enum GuidanceEntryType {
  TextView = 'TextView',
  Switch = 'Switch',
  ListView = 'ListView',
  SeekBar = 'SeekBar',
  Button = 'Button',
  TextViewAndSwitch = 'TextViewAndSwitch',
  SkippableSwitch = 'SkippableSwitch',
  LGSwitch = 'LGSwitch',
  LGSkippableSwitch = 'LGSkippableSwitch',
  ImageButton = 'ImageButton',
  FullScreen = 'FullScreen',
  OrderedSwitch = 'OrderedSwitch',
}

/** Whether an action can be taken: the states of its button. */
export { ButtonState as ActionState }
