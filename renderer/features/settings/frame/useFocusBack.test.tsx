import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { useFocusBack } from './useFocusBack.ts'

function Place() {
  const [isOpen, setOpen] = useState(false)
  const button = useFocusBack(isOpen)
  return isOpen ? (
    <input onKeyDown={() => setOpen(false)} />
  ) : (
    <button ref={button} onClick={() => setOpen(true)}>
      open
    </button>
  )
}

it('gives the keyboard back to the button whose place a form had', () => {
  render(<Place />)
  expect(document.activeElement).toBe(document.body)
  fireEvent.click(screen.getByText('open'))
  screen.getByRole('textbox').focus()
  fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Escape' })
  expect(document.activeElement).toBe(screen.getByText('open'))
})
