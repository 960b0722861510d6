/*
 * Drives one seeded English card through the AI structuring panel, from a shared draft to an
 * applied proposal. Actions go through the browser page, while results are read straight from the
 * cloud's card store, which the same process holds. The order matters: the finished checklist
 * items are noted first, then the draft is edited, then the proposal and the feedback are each
 * broken once, and applying comes last. A fresh program is started before the test and disposed of
 * after it.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { cards, changeCard, subtasksOf } from '../../cloud/projects/cards.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { Program } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
beforeEach(async () => {
  program = await Program.start({ as: 'ada' })
})
afterEach(() => program.dispose())

it('has AI structure a card, also after the connection broke, and keeps what is done', async () => {
  const { page } = program
  const { cloud } = program.cloud
  const { web, cards: known } = PLACES.find(({ language }) => language === 'en')!
  const { id } = known.checkout
  const stored = () => cards(cloud).get(id)!
  const done = stored().checklist.filter((item) => item.done)
  // Without a finished item the loop at the end would check nothing and still pass.
  expect(done.length).toBeGreaterThan(0)
  const button = (...key: Words) => page.getByRole('button', { name: textIn('en', ...key), exact: true })

  await program.goTo(`/o/acme/w/default/projects/${web.id}?view=tasks&card=${id}&panel=context`)
  await button('cardModal.structureGenerate').waitFor()
  await program.look('structure-context', '[role=dialog]')
  // AI hears what shows, whoever has written it.
  const title = page.getByRole('textbox', { name: textIn('en', 'cardModal.title'), exact: true })
  await title.fill('Own words')
  await expect.poll(() => stored().aiStructure?.context.title).toBe('Own words')
  const told = stored().aiStructure!
  // Spreads the stored structure and its context, so that the title alone differs from what the
  // page has just saved.
  changeCard(cloud, id, { aiStructure: { ...told, context: { ...told.context, title: 'A colleague’s words' } } })
  await expect.poll(() => title.inputValue()).toBe('A colleague’s words')
  await expect.poll(() => button('cardModal.structureGenerate').isEnabled()).toBe(true)
  const path = `/orgs/acme/workspaces/default/projects/${web.id}/cards/${id}/structure`
  const apply = button('cardModal.structureApply')
  const failOnce = async (press: () => Promise<void>) => {
    // With times: 1 the fault meets a single request on this path. The press runs into it, and the
    // regenerate click after it gets through to a proposal that can be applied.
    cloud.faults.add({ kind: 'cut', path, events: 3, times: 1 })
    await press()
    await page.getByText(textIn('en', 'wizard.aiStreamInterrupted')).waitFor()
    await button('cardModal.structureRegenerate').click()
    await apply.waitFor()
  }
  await failOnce(() => button('cardModal.structureGenerate').click())
  await program.look('structure-proposal', '[role=dialog]')

  const wish = page.getByRole('textbox', { name: textIn('en', 'cardModal.structureFeedbackPlaceholder') })
  await wish.fill('Fewer subtasks')
  await failOnce(() => button('cardModal.structureSendFeedback').click())
  // The regenerated proposal does not use up the wish. The text stays in the field until a send of
  // its own has succeeded, which the next lines check.
  expect(await wish.inputValue()).toBe('Fewer subtasks')
  await button('cardModal.structureSendFeedback').click()
  await expect.poll(() => wish.inputValue(), { timeout: 15_000 }).toBe('')
  const before = subtasksOf(cloud, id).length
  // A double click must apply the proposal once. With 4 subtasks before, 7 are expected; a second
  // application would add more.
  await apply.dblclick()
  await expect.poll(() => stored().aiStructure, { timeout: 15_000 }).toBeNull()
  expect(subtasksOf(cloud, id)).toHaveLength(before + 3)
  const { checklist } = stored()
  for (const item of done) expect(checklist).toContainEqual(expect.objectContaining({ id: item.id, done: true }))
})
