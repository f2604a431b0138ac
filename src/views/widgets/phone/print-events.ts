import { VantrelEmitter } from '#native'

/** Tells that a report is being printed, so that screens can change to colours for paper. Latecomers hear it too. */
export const printEvents = new VantrelEmitter<unknown, { printStarted: void; printFinished: void }>([
  { name: 'printStarted', role: 'event', sticky: true },
  { name: 'printFinished', role: 'event', sticky: true },
])
