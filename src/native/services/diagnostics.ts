import type { TestResultCode } from '#shared'
import { named, optional, record, request, serviceTable } from './service-table.ts'

export enum DiagnosticsRequest {
  RunDiagnosticsLibraryTests,
  RegisterDiagnosticsLibraryTestHandler,
}

/** A test of the test library, by its name there. */
export interface LibraryTest {
  id?: number | string
  name: string
  params?: unknown
}

/** Something that happened in a running test, or that the test is told. */
export interface TestMessage {
  id: number | string
  name: string
  data?: unknown
}

export interface TestRunResult {
  id: number | string
  name: string
  result: TestResultCode
  metaData: Record<string, unknown>
}

const runTests = named<{ tests: LibraryTest[]; meta: Record<string, unknown> }>()('runTests')
const message = named<TestMessage>()
const abort = named<null>()('abort')

/** Brings whoever wants tests run together with the page that can run them: one side's notifications are the other's events. */
export const diagnostics = serviceTable('diagnostics', DiagnosticsRequest, {
  runDiagnosticsLibraryTests: request(
    DiagnosticsRequest.RunDiagnosticsLibraryTests,
    named<LibraryTest[]>()('tests'),
    optional(record('meta'), {}),
  )
    .answers<{ results: TestRunResult[] }>()
    .gives('results')
    .streams(message('testEvent'))
    .notifies(abort, named<{ name: 'testNotification'; data: TestMessage }>()('testNotification')),
  registerDiagnosticsLibraryTestHandler: request(DiagnosticsRequest.RegisterDiagnosticsLibraryTestHandler)
    .streams(runTests, abort, message('testNotification'))
    .notifies(named<TestRunResult[]>()('testResults'), message('testEvent'))
    .survivesReconnection(),
})
