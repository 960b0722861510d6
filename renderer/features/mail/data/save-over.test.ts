/*
 * Runs saveOver against a stored record held in memory, with a form that began from an older
 * state. The three saves build on each other: the first changes the store, the second must leave
 * it alone, and the third overrides it.
 */
import { expect, it, vi } from 'vitest'
import { OvertakenError } from '../../../ui/forms/overtaken.ts'
import { saveOver } from './save-over.ts'

it('leaves what another window has changed since the form began, and asks where both changed the same', async () => {
  const base = { density: 'compact', undo: 10 }
  let stored = { density: 'compact', undo: 30 }
  const shown = vi.fn()
  const settings = {
    read: async () => stored,
    formOf: ({ density, undo }: typeof base) => ({ density, undo }),
    put: shown,
    send: async (changes: Partial<typeof base>) => (stored = { ...stored, ...changes }),
  }
  // The form still has undo at 10, as in base, so the 30 stored meanwhile survives and only
  // density changes.
  await saveOver({ ...base, density: 'comfortable' }, [base], false, settings)
  expect(stored).toEqual({ density: 'comfortable', undo: 30 })

  // Undo went from 10 to 5 here and to 30 there. The newest record is put before the merge throws,
  // so it is shown although nothing is sent.
  await expect(saveOver({ ...base, undo: 5 }, [base], false, settings)).rejects.toThrow(OvertakenError)
  expect(shown).toHaveBeenLastCalledWith(stored)
  expect(stored.undo).toBe(30)
  // With isSure set, the form's 5 wins over the stored 30.
  await saveOver({ ...base, undo: 5 }, [base], true, settings)
  expect(stored).toEqual({ density: 'comfortable', undo: 5 })
})
