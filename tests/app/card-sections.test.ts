/*
 * Works through the sections of a card's panel: checklist, dependencies, files, documents and
 * subtasks. One helper opens a card afresh and goes to a section, and the tests then act in the
 * topmost dialog and compare with what the cloud has stored. Cards come from the plan that the
 * cloud is seeded with, so their ids and titles need no searching. The program is started before
 * each test and shared through one variable.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { cards, changeCard, dependencyStateOf } from '../../cloud/projects/cards.ts'
import { CARDS } from '../../cloud/seed/plan.ts'
import { visit } from '../support/cloud-visitor.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

const t = textsIn('en')
const { checkout, search } = CARDS
const api = `/orgs/acme/workspaces/default/projects/${checkout.project.id}`

let program: Program
beforeEach(async () => {
  program = await Program.start({ as: 'ada' })
})
afterEach(() => program.dispose())

/**
 * Without an id it reads the checkout card, which most steps here are about.
 */
const stored = (id = checkout.id) => cards(program.cloud.cloud).get(id)!
/**
 * Dialogs can lie on top of each other, and the last in the document is the one meant.
 */
const panel = () => program.page.getByRole('dialog').last()
const button = (name: string | RegExp) => panel().getByRole('button', { name })

/**
 * Leaves the project first and waits until the old panel is gone, otherwise the next steps could
 * find the panel of the card before. Without a part it stops at the card itself.
 */
async function open({ id, project }: typeof checkout, part?: Parameters<typeof t>[0]) {
  // Whatever lies over the card closes with it.
  await program.goTo('/o/acme/w/default')
  await panel().waitFor({ state: 'detached' })
  await program.goTo(`/o/acme/w/default/projects/${project.id}?card=${id}&panel=overview`)
  if (!part) return
  // The button's name only has to begin with the name of the section, so something may follow it.
  // The heading then proves that the section is open.
  await button(new RegExp(`^${t(part)}`)).click()
  await panel()
    .getByRole('heading', { level: 2, name: t(part) })
    .waitFor()
}

it('keeps every tick while the cloud is slow, and an agent’s beside them', async () => {
  const { cloud } = program.cloud
  const titles = ['One', 'Two', 'Three', 'By the agent']
  // The items use their titles as ids, so the agent's item can be picked out by name further down.
  changeCard(cloud, checkout.id, {
    description: '',
    checklist: titles.map((title, order) => ({ id: title, title, done: false, order })),
  })
  // Signing in takes a while on a busy computer: the agent has to answer while the first tick is still on its way.
  const agent = await visit(program.cloud, 'lea')
  // Delays the first change alone. The second and third tick are made, and the agent writes, while
  // the first is still under way.
  cloud.faults.add({ kind: 'delay', delayMs: 1500, method: 'PATCH', path: `${api}/cards/${checkout.id}`, times: 1 })
  await open(checkout)
  await panel().getByRole('checkbox', { name: 'One', exact: true }).waitFor()
  await program.look('card-sections', '[role=dialog]')
  for (const name of ['One', 'Two', 'Three']) await panel().getByRole('checkbox', { name, exact: true }).click()
  // The agent sends the whole list, built from what the cloud has at this moment. If no tick has
  // arrived, it sends false, false, false, true. The page's ticks must then be added to that list
  // and not replace it, until all four are true.
  const checklist = stored().checklist.map((item) => ({ ...item, done: item.done || item.id === 'By the agent' }))
  await agent('PATCH', `${api}/cards/${checkout.id}`, { checklist })
  await expect
    .poll(() => stored().checklist.map(({ done }) => done), { timeout: 10_000 })
    .toEqual([true, true, true, true])
})

it('ties two cards, shows it on both, and unties them from the other side', async () => {
  const { page } = program
  const { cloud } = program.cloud
  await open(checkout, 'cardTemplate.item.dependencies')
  await button(t('relation.addDependency')).click()
  await button(t('relation.blocks')).click()
  await page.keyboard.press('Tab')
  await panel().getByRole('searchbox').fill('forgive')
  await button(new RegExp(search.title)).click()
  await panel().getByRole('link', { name: search.title }).waitFor()
  await program.look('card-relations', '[role=dialog]')
  // The tie was made on the checkout card, and the cloud has to count the other card as blocked by
  // it.
  expect(dependencyStateOf(cloud, search.id).isBlocked).toBe(true)

  await open(search, 'cardTemplate.item.dependencies')
  const link = panel().getByRole('link', { name: checkout.title })
  await link.waitFor()
  // Seen from this side the same tie reads "blocked by", and so does the label of the button that
  // removes it.
  await button(t('relation.removeRelationLabel', { type: t('relation.blockedBy'), title: checkout.title })).click()
  await link.waitFor({ state: 'detached' })
  expect(dependencyStateOf(cloud, search.id).isBlocked).toBe(false)
  await open(checkout, 'cardTemplate.item.dependencies')
  // Counting does not wait, and a section not yet drawn would give 0 as well. The button shows
  // that it is there.
  await button(t('relation.addDependency')).waitFor()
  expect(await panel().getByRole('link', { name: search.title }).count()).toBe(0)
})

it('takes files, documents and subtasks', async () => {
  const { page } = program
  await open(checkout, 'resources.title')
  const picture = Buffer.from(
    '<svg xmlns="http://www.w3.org/2000/svg" width="90" height="60"><rect width="90" height="60"/></svg>',
  )
  // Hands the file to the input directly, so no file dialog of the system opens.
  await panel()
    .locator('input[type=file]')
    .setInputFiles([{ name: 'sketch.svg', mimeType: 'image/svg+xml', buffer: picture }])
  const row = panel().getByRole('listitem').filter({ hasText: 'sketch.svg' })
  // The picture in the row shows that the file was taken and can be displayed.
  await row.locator('img').waitFor()
  await program.look('card-files', '[role=dialog]')
  await row.getByRole('button', { name: t('attachments.deleteNamed', { name: 'sketch.svg' }) }).click()
  await page
    .getByRole('alertdialog')
    .getByRole('button', { name: t('common.delete') })
    .click()
  await row.waitFor({ state: 'detached' })

  await open(checkout, 'cardTemplate.item.documents')
  await button(t('cardDocuments.linkDocument')).click()
  await panel()
    .getByRole('checkbox', { name: t('documentPicker.selectDocument', { title: 'How we write' }) })
    .click()
  await program.look('card-link-documents', '[role=dialog]')
  await button(t('documentPicker.linkSelected')).click()
  // The button only has to be in the document, visible or not. It appears once the document is
  // linked.
  await button(t('cardDocuments.unlink', { title: 'How we write' })).waitFor({ state: 'attached' })

  await open(checkout, 'cardTemplate.item.subtasks')
  await panel()
    .getByRole('textbox', { name: t('subtask.addPlaceholder') })
    .fill('Ask the bank')
  await page.keyboard.press('Enter')
  await panel()
    .getByRole('checkbox', { name: t('subtask.markDone', { title: 'Ask the bank' }) })
    .click()
  // Gives the parent's id only when the subtask exists and is done, and undefined until then. One
  // poll thus checks the adding, the tick and the card it belongs to.
  const isDone = () =>
    cards(program.cloud.cloud).find(({ title, status }) => title === 'Ask the bank' && status === 'done')?.parentTaskId
  await expect.poll(isDone).toBe(checkout.id)
})
