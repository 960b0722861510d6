/*
 * Checks that leaving the guard stores the waiting brief at once, without the 700 ms of quiet, and
 * that a sign-out in between empties what waits, so leaving has nothing to store.
 */
import { expect, it } from 'vitest'
import { runSignOutReset } from '../../../../core/sign-out.ts'
import { createBriefKeeper } from './brief-keeper.ts'

it('stores what was typed last when the page is left, unless the person has signed out', () => {
  const keeper = createBriefKeeper({ orgSlug: 'acme', wsSlug: 'studio', projectId: null })
  const brief = { name: 'Shop', description: 'Sells bread', contextDocuments: [] }
  let leave = keeper.guard()
  keeper.keep(brief)
  leave()
  expect(keeper.read()).toEqual(brief)

  leave = keeper.guard()
  keeper.keep({ ...brief, name: 'A secret shop' })
  runSignOutReset()
  leave()
  expect(keeper.read()).toBeNull()
})
