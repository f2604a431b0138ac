/*
 * Checks the measuring and outlining of damage on small masks written as rows of digits, where 0
 * is undamaged.
 */
import { expect, test } from 'vitest'
import { DamageClass } from '#shared'
import { damagePortion, findBorders, smallestFrame } from './damage-marks.ts'

/** A mask in which each digit stands for a kind of damage. */
function mask(...rows: string[]) {
  return { mask: Uint8Array.from(rows.join(''), Number), width: rows[0]?.length ?? 0, height: rows.length }
}

test('only what counts as damage is measured', () => {
  const damage = mask('0110', '0550')
  // Ones and fives each fill two of the eight places, so a single kind makes 25 percent.
  expect(damagePortion(damage, new Set([DamageClass.BrokenLCD]))).toBe(25)
  expect(damagePortion(damage, new Set())).toBe(0)
})

test('each damaged spot has its border, without what lies inside', () => {
  const borders = findBorders(mask('1110000', '1110020', '1110200', '0000000'))
  // The block of nine loses its middle and leaves 8 points. The two 2s touch only at a corner, yet
  // count as one spot.
  expect(borders.map(border => border.length)).toEqual([8, 2])
  expect(borders[0]).not.toContainEqual([1, 1])
})

test('the frame around a slanting scratch slants, too', () => {
  const corners = smallestFrame([
    [0, 0],
    [10, 10],
    [9, 11],
    [-1, 1],
  ])
  const sides = corners.map(([x, y], place) => {
    const [otherX, otherY] = corners[(place + 1) % 4] ?? [0, 0]
    return Math.round(Math.hypot(x - otherX, y - otherY))
  })
  // The long sides measure √200, about 14, and the short ones √2, about 1. Sorting makes the
  // starting corner irrelevant.
  expect(sides.toSorted((one, other) => one - other)).toEqual([1, 1, 14, 14])
})
