/*
 * Removes a focused button from a list and checks that the remaining ones become Tab stops again,
 * while a button inside a row keeps its own `tabIndex`.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { oneStopBox } from './roving.ts'

function Decisions() {
  const [names, setNames] = useState(['a', 'b', 'c'])
  return (
    <ul {...oneStopBox}>
      {names.map((name) => (
        <li key={name} tabIndex={-1}>
          <button onClick={() => setNames(names.filter((other) => other !== name))}>{name}</button>
        </li>
      ))}
      <li role="row">
        <button tabIndex={-1}>tool</button>
      </li>
    </ul>
  )
}

it('lets Tab come back to the others once the one that had the keyboard is gone, and leaves rows their tools', () => {
  render(<Decisions />)
  const stops = () => screen.getAllByRole('button').map((button) => `${button.textContent} ${button.tabIndex}`)
  const press = screen.getByText('a')
  press.focus()
  expect(stops()).toEqual(['a 0', 'b -1', 'c -1', 'tool -1'])
  fireEvent.click(press)
  // The list item takes focus but isn't one of the controls. Its `focusin` finds no control left
  // with `tabIndex` 0, so b and c both get 0 back.
  screen.getByText('b').parentElement!.focus()
  expect(stops()).toEqual(['b 0', 'c 0', 'tool -1'])
})
