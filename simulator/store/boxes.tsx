/*
 * Shows a switch for each box and hands its changes to switchBox, which tells those who watch the
 * ports.
 */
import { useState } from 'react'
import { boxes, isBoxOn, switchBox } from './cables.ts'

/** The boxes as hands plug them into the computer. */
export function Boxes() {
  // Which boxes are on is kept outside React, so this counter exists just to draw again after a
  // switch.
  const [, drawAgain] = useState(0)
  return (
    <fieldset className="boxes" aria-label="Boxes on the computer">
      {boxes.map(box => (
        <label key={box} className="box">
          Box {box}
          <input
            type="checkbox"
            className="switch"
            checked={isBoxOn(box)}
            onChange={({ target }) => {
              switchBox(box, target.checked)
              drawAgain(times => times + 1)
            }}
          />
        </label>
      ))}
    </fieldset>
  )
}
