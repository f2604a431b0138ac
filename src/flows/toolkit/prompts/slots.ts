/**
 * Where a flow opens what stands over its pages, lowest first. Pages take the slots from 0 up; so no question takes the place
 * of one, nor of what covers the screen meanwhile.
 */
export enum Slot {
  Page = 0,
  Loader = 97,
  Cover = 98,
  Question = 99,
}
