import { cleanup, render, waitFor } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { Icon } from './icon.tsx'

afterEach(cleanup)

test('an inlined drawing takes the colours of the page, unless it brings a style sheet', async () => {
  const draw = (content: string) => {
    const icon = `data:image/svg+xml;base64,${btoa(`<svg>${content}<path class="a" d="M0 0h9"/></svg>`)}`
    return render(<Icon icon={{ iconType: 'uri', icon }} />).container
  }
  const inlined = draw('')
  await waitFor(() => expect(inlined.querySelector('svg path')).toBeTruthy())
  const image = draw('<style>.a { fill: red }</style>').querySelector('img')
  expect(image?.src).toContain('data:image/svg+xml')
})
