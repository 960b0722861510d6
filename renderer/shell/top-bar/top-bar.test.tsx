/*
 * Walks the keyboard through two things that open from the bar, the project search and the column
 * filter. Both must take the focus when opened, hold it while Tab is pressed, and hand it back to
 * their button on Escape.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import type { Project } from '../../api/projects.ts'
import type { ScopeFilterState } from '../../contexts/scope-filter.tsx'
import { text } from '../../core/i18n.ts'
import { BreadcrumbProjectSearch } from './BreadcrumbProjectSearch.tsx'
import { ScopeTools } from './ScopeTools.tsx'

const projects = ['Alpha', 'Beta'].map((name) => ({ id: name, name }) as Project)
/**
 * One column makes one checkbox, which `getByRole` needs, as it throws when it finds several.
 * `null` for the selection means that all columns are shown.
 */
const filter = {
  searchQuery: '',
  filterColumns: [{ id: 'todo', name: 'To do' }],
  selectedColumnIds: null,
} as unknown as ScopeFilterState

it.each([
  ['the projects', 'Alpha', 'combobox'],
  ['the columns', text('sidebar.filters'), 'checkbox'],
] as const)('leads the keyboard through %s and back', async (_, name, control) => {
  const user = userEvent.setup()
  render(
    <MemoryRouter>
      <BreadcrumbProjectSearch current={projects[0]!} projects={projects} wsBase="" />
      <ScopeTools filter={filter} onSearch={() => {}} />
    </MemoryRouter>,
  )
  const button = screen.getByRole('button', { name })
  button.focus()
  await user.keyboard('{Enter}')
  // The focus may move only after the key press has been handled, so this waits until it has left
  // the button.
  await vi.waitFor(() => expect(button.contains(document.activeElement)).toBe(false))
  await user.tab()
  expect(document.activeElement).toBe(screen.getByRole(control))
  // A second Tab has to come round to the same control and not escape to the page behind.
  await user.tab()
  expect(document.activeElement).toBe(screen.getByRole(control))
  await user.keyboard('{Escape}')
  expect(screen.queryByRole(control)).toBeNull()
  expect(document.activeElement).toBe(button)
})
