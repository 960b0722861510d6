import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useRef, useState } from 'react'
import { expect, it, vi } from 'vitest'
import { AnchoredMenu } from './AnchoredMenu.tsx'
import { AnchoredMenuItem } from './AnchoredMenuItem.tsx'

function Menu() {
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  return (
    <>
      <button ref={button} onClick={() => setOpen(!isOpen)}>
        menu
      </button>
      {isOpen && (
        <AnchoredMenu label="menu" anchorRef={button} onClose={close}>
          <AnchoredMenuItem label="entry" onPick={close} />
        </AnchoredMenu>
      )}
    </>
  )
}

it('gives the focus back to its button when an entry closes it', async () => {
  const user = userEvent.setup()
  render(<Menu />)
  await user.click(screen.getByText('menu'))
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByRole('menuitem')))
  await user.keyboard('{Enter}')
  expect(screen.queryByRole('menu')).toBeNull()
  expect(document.activeElement).toBe(screen.getByText('menu'))
})
