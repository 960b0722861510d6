/*
 * Checks for each role preset that every permission implied by one it holds is itself in the
 * preset.
 */
import { expect, it } from 'vitest'
import { IMPLIED_PERMISSIONS, ROLE_PRESET_PERMISSIONS } from './permissions.ts'

it.each(Object.entries(ROLE_PRESET_PERMISSIONS))('the preset of %s holds what its permissions require', (_, preset) => {
  const missing = preset
    .flatMap((permission) => IMPLIED_PERMISSIONS[permission] ?? [])
    .filter((p) => !preset.includes(p))
  expect(missing).toEqual([])
})
