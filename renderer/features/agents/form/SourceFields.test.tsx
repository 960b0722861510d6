/*
 * Checks how the account field treats inactive profiles: the one in use stays listed but can't be
 * chosen, and others are left out.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import type { AiProviderProfile } from '../../../api/ai-config.ts'
import { AiSourceField } from './SourceFields.tsx'

it('names the AI account that an agent still has, but offers only active ones', async () => {
  const profiles = [
    { id: 'old', name: 'Old', isActive: false },
    { id: 'gone', name: 'Gone', isActive: false },
  ] as AiProviderProfile[]
  const source = { aiProfileMode: 'profile', aiProfileId: 'old' } as const
  render(<AiSourceField profiles={profiles} source={source} onChange={vi.fn()} />)
  const field = screen.getByRole('button')
  expect(field.textContent).toBe('Old (inactive)')
  await userEvent.click(field)
  expect(screen.getByRole('option', { name: /Old/ }).getAttribute('aria-disabled')).toBe('true')
  // This one is inactive too, but its id isn't the source's, so the filter drops it.
  expect(screen.queryByRole('option', { name: /Gone/ })).toBeNull()
})
