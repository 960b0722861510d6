import { expect, it } from 'vitest'
import { parseSkillPanel, skillDraftKey } from './draft.ts'

it('takes two drafts for the same when only blanks at their ends differ', () => {
  const draft = { name: 'Tone', description: '', prompt: 'Be brief.', category: null }
  expect(skillDraftKey({ ...draft, name: ' Tone', prompt: 'Be brief.\n' })).toBe(skillDraftKey(draft))
  expect(skillDraftKey({ ...draft, category: 'code' })).not.toBe(skillDraftKey(draft))
  expect(skillDraftKey({ ...draft, prompt: 'Be  brief.' })).not.toBe(skillDraftKey(draft))
})

it.each([
  ['create', { kind: 'create' }],
  ['detail:7', { kind: 'detail', id: '7' }],
  ['delete:a:b', { kind: 'delete', id: 'a:b' }],
  ['detail:', null],
  ['edit:7', null],
  [null, null],
])('reads the address %s', (value, panel) => expect(parseSkillPanel(value)).toEqual(panel))
