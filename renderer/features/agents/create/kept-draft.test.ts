/*
 * Checks that forgetting compares the kept draft with the created one, instead of clearing
 * whatever lies under the key.
 */
import { beforeEach, expect, it } from 'vitest'
import { keepUnsavedText } from '../../../ui/editor/unsaved-text.ts'
import { newDraft } from './draft.ts'
import { forgetCreation, keepCreation, readKeptCreation } from './kept-draft.ts'

beforeEach(() => sessionStorage.clear())

it('forgets the draft of an agent that was created after its form was left, but no other one', () => {
  const made = { template: null, draft: { ...newDraft('agent-1'), name: 'Quill' }, baseline: '' }
  const next = { ...made, draft: { ...newDraft('agent-2'), name: 'Scout' } }
  keepUnsavedText('agent acme/lab', keepCreation(next))
  // Both drafts share the key, but made has another name and fallback, so its text differs and
  // next stays.
  forgetCreation('agent acme/lab', made)
  expect(readKeptCreation('agent acme/lab')).toEqual(next)
  forgetCreation('agent acme/lab', next)
  expect(readKeptCreation('agent acme/lab')).toBeNull()
})
