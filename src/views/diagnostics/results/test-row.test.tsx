/*
 * Renders a row for several durations and captions: from 60 seconds on, whole minutes appear only
 * where the caption has "sec" as a word of its own.
 */
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { TestRow } from './test-row.tsx'

test.each([
  [59.5, undefined, 'about 59.5 sec'],
  [119, 'about xx sec', 'about 1 min'],
  [60, 'environ xx secondes', 'environ 60 secondes'],
  [150, 'etwa xx Sek.', 'etwa 150 Sek.'],
])('a test of %s seconds takes, by the caption "%s", "%s"', (estimatedTime, timeCaption, text) => {
  render(<TestRow test={{ id: 'wifi', title: 'Wi-Fi', estimatedTime }} timeCaption={timeCaption} />)
  expect(screen.getByText(text)).toBeTruthy()
})
