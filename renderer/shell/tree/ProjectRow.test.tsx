/*
 * Checks two things about a project row that are easily lost when it is redrawn: its tools must be
 * there at once when the pointer comes, and the focus must return to the link after renaming.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, it } from 'vitest'
import type { Project } from '../../api/projects.ts'
import { text } from '../../core/i18n.ts'
import { ProjectRow } from './ProjectRow.tsx'

const project = { id: 'p', name: 'Alpha' } as Project
const actions = { openMenu() {}, setRenaming() {}, rename: async () => {}, remove() {} }
const row = (isRenaming: boolean) => (
  <MemoryRouter>
    <ProjectRow
      {...{ project, actions, isRenaming }}
      {...{ index: 0, dot: '', to: '/p', wsBase: '', isPhone: false, canRename: true, canDelete: true }}
      {...{ isCurrent: false, isGenerating: false, isFavourite: false, isMenuOpen: false }}
    />
  </MemoryRouter>
)
/**
 * The name has to match in full, so links whose label merely contains 'Alpha' are not found.
 */
const link = () => screen.getByRole('link', { name: 'Alpha' })
let rerender: (row: React.ReactNode) => void
beforeEach(() => {
  rerender = render(row(false)).rerender
})

it('has its tools the moment that the pointer arrives, so that a quick press meets what stays', () => {
  // Dispatched directly, because `fireEvent` would flush React's updates itself and hide a row
  // that draws too late. React makes its `onPointerEnter` from this event.
  link().dispatchEvent(new PointerEvent('pointerover', { bubbles: true }))
  const name = screen.getByText('Alpha')
  // Flushes whatever is still waiting. Had the pointer's update been late, the name would be
  // swapped for the one with a tooltip here, and the next line would find another element.
  fireEvent.focus(link())
  expect(screen.getByText('Alpha')).toBe(name)
  // An assertion too: it throws if the button is missing.
  screen.getByRole('button', { name: text('sidebar.projectActions', { name: 'Alpha' }) })
})

it('has the focus again after it was renamed', () => {
  rerender(row(true))
  expect(document.activeElement).toBe(screen.getByRole('textbox'))
  rerender(row(false))
  expect(document.activeElement).toBe(link())
})
