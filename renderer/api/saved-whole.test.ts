/*
 * Checks that a record which came incomplete is still shown, but can't be saved over the stored
 * one. The tests queue replies with answer, read through the list functions, then try a save that
 * must be rejected or go through. What was last read of an id decides the next save of it, so the
 * order of replies and calls matters: a sound reading in between lifts the refusal.
 */
import { expect, it } from 'vitest'
import { answer, AT, fakeCloud } from '../../tests/support/api-calls.ts'
import type { CardAiStructure } from './card-structure.ts'
import { listCards, listCardSubtasks, updateCard } from './cards.ts'
import { listProjectViews, updateScopeView } from './scopes.ts'
import { getProjectRoadmap, saveProjectRoadmap } from './roadmap.ts'

fakeCloud()

const IN = [...AT, 'p'] as const
const step = { id: 's', title: 'Sand the deck', done: false, order: 0 }
const phase = {
  id: 'f',
  name: 'Build',
  description: '',
  estimatedDuration: '',
  deliverables: [{ id: 'd', title: 'Deck' }],
}

it('shows a list that came without some of its rows, and never saves it in the place of the stored one', async () => {
  const rename = () => updateCard(...IN, 'c', { title: 'New' })
  const tick = () => updateCard(...IN, 'c', { checklist: [{ ...step, done: true }] })
  // The null row is dropped from what is shown, yet ticking a step would send the checklist
  // without it. A new title doesn't touch the checklist, so rename still goes through below.
  answer({ body: [{ id: 'c', checklist: [null, step] }] })
  expect((await listCards(...IN))[0]!.checklist).toEqual([step])
  await expect(tick()).rejects.toThrow()
  answer({ body: {} })
  await rename()
  // The same card read whole: this lifts the refusal, and the same tick is now accepted.
  answer({ body: [{ id: 'c', checklist: [step] }] })
  await listCards(...IN)
  answer({ body: {} })
  await tick()
  // Here the row is a record, but its title can't be read. That blocks the checklist just as a
  // missing row does.
  answer({ body: [{ id: 'c', checklist: [step, { ...step, title: null }] }] })
  await listCards(...IN)
  await expect(tick()).rejects.toThrow()
  // This card has no title either, so its null assignees count as unread. With a title, as in the
  // next reply, null assignees mean that nobody is assigned, and a null `done` reads as false.
  answer({ body: [{ id: 'c', assignees: null }] })
  await listCards(...IN)
  await expect(updateCard(...IN, 'c', { assigneeIds: ['u'] })).rejects.toThrow()
  // What nobody has set may come as nothing.
  answer({ body: [{ id: 'c', title: 'Deck', assignees: null, checklist: [{ ...step, done: null }] }] }, { body: {} })
  expect((await listCards(...IN))[0]).toMatchObject({ assignees: [], checklist: [step] })
  await updateCard(...IN, 'c', { assigneeIds: ['u'], checklist: [step] })

  // Being async, this turns a throw into a rejection, which is what `rejects` needs.
  const save = async () => saveProjectRoadmap(...IN, { phases: [phase], expectedRevision: 1 })
  answer({ body: { phases: [{ ...phase, deliverables: [...phase.deliverables, null] }] } })
  expect(await getProjectRoadmap(...IN)).toEqual({ phases: [phase] })
  await expect(save()).rejects.toThrow()
})

it('keeps what a view is set to when the view could not be read, also where nobody asked for a change', async () => {
  const show = () => updateScopeView(...IN, 's', 'v', { settings: { cockpitViewId: 'free' } })
  // One reply for each of the two listings. The first view has lost its name as well, so its null
  // settings are not believed. The second has a name, so null means that none are set, and the
  // same change then passes.
  answer({ body: [{ id: 'v', name: null, settings: null }] }, { body: [{ id: 'v', name: 'Figures', settings: null }] })
  expect(await listProjectViews(...IN)).toMatchObject([{ settings: {} }])
  await expect(show()).rejects.toThrow()
  await listProjectViews(...IN)
  answer({ body: {} })
  await show()
})

it('never tells AI for good what a card said that could not be read', async () => {
  // Only the subtasks of the context matter here, hence the cast past the rest of the type.
  const begin = (subtasks: string[]) =>
    updateCard(...IN, 'c', { aiStructure: { context: { subtasks } } as unknown as CardAiStructure })
  const card = { id: 'c', title: 'Deck', aiStructure: null }
  // Four replies, in order: a listing without a title, a sound listing, a subtask without a title,
  // and the answer to the last save. The refused saves have none queued for them.
  answer({ body: [{ ...card, title: null }] }, { body: [card] }, { body: [{ title: null }] }, { body: {} })
  await listCards(...IN)
  await expect(begin([])).rejects.toThrow()
  await listCards(...IN)
  await listCardSubtasks(...IN, 'c')
  // The empty string stands where the title of the subtask could not be read, so this context is
  // refused. The one without subtasks is accepted right after.
  await expect(begin([''])).rejects.toThrow()
  await begin([])

  const context = { title: 'Deck', checklist: ['Sand it'], subtasks: [] }
  // A missing list, a list with a hole and a context that is null must all block the save.
  for (const cut of [{ ...context, checklist: null }, { ...context, subtasks: [null] }, null]) {
    answer({ body: [{ ...card, aiStructure: { context: cut } }] })
    // oxlint-disable-next-line no-await-in-loop -- each answer is for the next call
    await listCards(...IN)
    // oxlint-disable-next-line no-await-in-loop
    await expect(begin([])).rejects.toThrow()
  }
  // The proposal lacks its checklist, and its subtasks are a record instead of a list. Both are
  // shown as empty lists, but the wrong kind blocks the save. In the last reply both are merely
  // missing, and that is allowed.
  answer({ body: [{ ...card, aiStructure: { context, proposal: { description: 'Sand it', subtasks: {} } } }] })
  const [inPart] = await listCards(...IN)
  expect(inPart!.aiStructure!.proposal).toEqual({ description: 'Sand it', checklist: [], subtasks: [] })
  await expect(begin([])).rejects.toThrow()

  answer({ body: [{ ...card, aiStructure: { context, proposal: { description: 'Sand it' } } }] }, { body: {} })
  await listCards(...IN)
  await begin([])
})
