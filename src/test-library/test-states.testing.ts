export interface TestStates {
  test: string
  /** Each state that is worth a look. */
  states: Record<string, TestState>
}

export interface TestState {
  params?: object
  /** What the phone answers, by API and operation: `{ 'camera.getAvailableFlashDevices': [1] }`. It keeps silent otherwise. */
  phone?: Record<string, unknown>
  /**
   * What happens until then, in order: a press on a button, by a pattern of its name, so many seconds, or a finger that
   * goes from point to point.
   */
  after?: (string | number | Swipe)[]
}

/** In percent of the page's width and height. */
type Swipe = [x: number, y: number][]

/** A test in its states. Each is drawn in a real browser, and held to what a phone, a thumb and a screen reader need. */
export function testStates(test: string, states: Record<string, TestState>): TestStates {
  return { test, states }
}
