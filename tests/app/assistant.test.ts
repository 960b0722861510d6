/*
 * Works through the administration pages for the assistant and its models, and compares what they
 * show with the cloud's tables. The small helpers act on the `program` that the running test has
 * started, so they are of use only after that. A save is followed by `saved` where it should
 * succeed, because the click itself does not wait for the result. Changes by a colleague are made
 * by writing to the stored rows behind the page's back.
 */
import { afterEach, expect, it } from 'vitest'
import { modelCatalog } from '../../cloud/people/model-catalog.ts'
import { pellConfig, pellConversations, pellKnowledge } from '../../cloud/people/public-pell.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const say = textsIn('en')
/**
 * Hands out the stored row itself and not a copy, which is why assigning to its fields below
 * counts as a colleague's change.
 */
const config = () => pellConfig(program.cloud.cloud).all()[0]!
const openView = async (view: 'overview' | 'settings' | 'content' | 'conversations') => {
  const bar = program.page.getByRole('navigation', { name: say('admin.pell.title') })
  await bar.getByRole('button', { name: say(`admin.pell.${view}`), exact: true }).click()
}
const save = () => program.page.getByRole('button', { name: say('admin.pell.save'), exact: true }).click()
const saved = () => program.page.getByRole('status').getByText(say('admin.pell.saved')).waitFor()

it('stops the assistant without figures, and never undoes what a colleague has changed', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { faults } = program.cloud.cloud
  // The figures fail for the whole test, and the settings have to stay usable beside the alert.
  faults.add({ kind: 'refuse', status: 500, path: '/admin/pell/analytics', times: Infinity })
  await program.goTo('/super-admin?tab=pell')
  await page.getByRole('alert').first().waitFor()
  await openView('settings')
  await page.getByRole('switch', { name: say('admin.pell.availability') }).click()
  await save()
  await saved()
  expect(config().enabled).toBe(false)

  // What was typed outlives another view, and the colleague's change stays beside it.
  const budget = page.getByLabel(say('admin.pell.budgetEur'))
  await budget.fill('1000')
  await save()
  // Pressing save with 1000 in the field must leave the stored budget at 2.
  expect(config().dailyBudgetEur).toBe(2)
  // A decimal comma is accepted: '1,5' has to be stored as the number 1.5.
  await budget.fill('1,5')
  const welcome = page.getByLabel(say('admin.pell.welcomeEn'))
  await welcome.fill('Welcome aboard!')
  const origins = page.getByRole('textbox', { name: say('admin.pell.origins') })
  await origins.fill('https://one.test, https://two.test/')
  await openView('content')
  // Both fields change after the page has read them and are not touched in the form. Saving must
  // send along what was edited, not the older values the page still holds: `enabled` was false
  // there and has to stay true.
  config().enabled = true
  config().systemPrompt = 'Be brief.'
  await openView('settings')
  await save()
  await saved()
  expect(config()).toMatchObject({
    enabled: true,
    systemPrompt: 'Be brief.',
    dailyBudgetEur: 1.5,
    welcomeMessages: { en: 'Welcome aboard!' },
    allowedOrigins: ['https://quillon.example', 'https://one.test', 'https://two.test'],
  })

  // The same text, changed by both: nobody's words go unseen.
  await welcome.fill('Mine')
  // Spreading the old messages keeps the other languages, so the conflict concerns the English
  // text alone.
  config().welcomeMessages = { ...config().welcomeMessages, en: 'Theirs' }
  // The stored text is no longer the one that 'Mine' replaced. This save has to stop, name the
  // field in an alert and leave both versions as they are.
  await save()
  await page.getByRole('alert').getByText(say('admin.pell.welcomeEn')).waitFor()
  expect(config().welcomeMessages.en).toBe('Theirs')
  expect(await welcome.inputValue()).toBe('Mine')
  // Saving again after the alert counts as a decision, and now 'Mine' replaces 'Theirs'.
  await save()
  await saved()
  expect(config().welcomeMessages.en).toBe('Mine')
})

it('finds a model, approves it and has the assistant speak with it', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  await program.goTo('/super-admin?tab=ai-models')
  await page.getByRole('button', { name: say('admin.aiModels.reload') }).click()
  await page.getByRole('row', { name: /GPT-5 mini/ }).click()
  const name = page.getByLabel(say('admin.aiModels.displayName'))
  // Waits until the form holds the model's values; text filled in earlier could be overwritten
  // when they arrive.
  await expect.poll(() => name.inputValue()).toBe('GPT-5 mini')
  await name.fill('GPT-5 small')
  await page.getByRole('button', { name: say('admin.aiModels.approve'), exact: true }).click()
  const found = () => modelCatalog(cloud).find(({ modelId }) => modelId === 'gpt-5-mini')!
  await expect.poll(() => found().status).toBe('approved')
  // The approval takes no unfinished words along, and leaves them where they are.
  expect([found().displayName, await name.inputValue()]).toEqual(['GPT-5 mini', 'GPT-5 small'])

  await program.goTo('/super-admin?tab=pell')
  await openView('settings')
  await page.getByLabel(say('admin.pell.model'), { exact: false }).first().click()
  await page.getByRole('option', { name: /GPT-5 mini/ }).click()
  await save()
  await saved()
  // The configuration keeps the model's id, not the name shown in the list.
  expect(config().model).toBe('gpt-5-mini')
})

it('adds what the assistant knows once, and goes a page back after the last conversation of a page', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  const conversations = pellConversations(cloud)
  // Leaves 31 conversations, one more than fits on a page of 30, so that the second page holds a
  // single one. `slice` makes a list of its own, so removing rows does not disturb the loop.
  for (const { id } of conversations.all().slice(31)) conversations.remove(id)
  await program.goTo('/super-admin?tab=pell')
  await openView('content')
  await page.getByRole('button', { name: say('admin.pell.addKnowledge') }).click()
  const form = page.getByRole('form', { name: say('admin.pell.addKnowledge') })
  await form.getByLabel(say('admin.pell.titleField')).fill('Trial')
  await form.getByLabel(say('admin.pell.sourceContent')).fill('Two weeks, without a card.')
  await form.getByRole('textbox', { name: say('admin.pell.keywords') }).fill('free trial, price')
  // The fault strikes the request that creates the entry. The form still has to close after one
  // press, and the table must hold the entry once.
  cloud.faults.add({ kind: 'lose', method: 'POST', path: '/admin/pell/knowledge' })
  const create = form.getByRole('button', { name: say('admin.pell.create') })
  await create.click()
  await form.waitFor({ state: 'detached' })
  const added = pellKnowledge(cloud).filter(({ title }) => title === 'Trial')
  // Compares the whole list, so a second 'Trial' would fail. The keywords are split at the comma
  // and trimmed, while the space inside 'free trial' stays.
  expect(added.map(({ keywords }) => keywords)).toEqual([['free trial', 'price']])

  await openView('conversations')
  await page.getByRole('button', { name: say('common.next') }).click()
  await page.getByText('2 / 2').waitFor()
  // Two rows are the heading and the one conversation left for this page, which is why the last
  // row is the one to open.
  await expect.poll(() => page.getByRole('row').count()).toBe(2)
  await page.getByRole('row').last().click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: say('admin.pell.delete') })
    .click()
  await page
    .getByRole('alertdialog')
    .getByRole('button', { name: say('admin.pell.delete') })
    .click()
  // With 30 left there is no second page any more, so the view has to step back from 2 to 1 by
  // itself.
  await page.getByText('1 / 1').waitFor()
  expect(conversations.all()).toHaveLength(30)
})
