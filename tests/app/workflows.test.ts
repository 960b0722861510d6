/*
 * Covers the list of workflows and the panels that open over it, which the address selects through
 * `workflowPanel`. One test looks at the list and the templates in both languages; the other
 * creates a workflow with the AI's help and then checks when a seeded one may be launched. `open`
 * uses the shared `program`, so a program has to be started first.
 */
import { afterEach, expect, it } from 'vitest'
import { pipelines } from '../../cloud/pipelines/pipelines.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const say = textsIn('en')
const open = (query = '') => program.goTo(`/o/acme/w/default/pipelines${query}`)

it.each<Language>(['en', 'fr'])('shows the workflows and the ways to a new one (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  await open()
  const list = program.page.getByRole('grid', { name: textsIn(language)('pipelines.title') })
  await list.getByRole('row').first().waitFor()
  await program.look('workflows')
  await open('?workflowPanel=templates')
  await program.page.getByRole('dialog').waitFor()
  await program.look('workflows-templates', '[role=dialog]')
})

it('publishes a workflow that the AI designed, and runs another where it belongs', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await open()
  // What stands in a row can lead elsewhere than the row itself.
  await page
    .getByRole('button', { name: /^[1-9]\d* runs/ })
    .first()
    .click()
  await page.getByRole('dialog', { name: say('pipelines.runHistory.title') }).waitFor()
  // The history has to be closed before the next click, since an open dialog would stand in front
  // of the list.
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: say('pipelines.create') }).click()
  await page.getByRole('button', { name: say('pipelines.aiWizard.createButton') }).click()
  await page.getByLabel(say('pipelines.aiWizard.promptLabel')).fill('Answer a letter')
  const design = page.getByRole('button', { name: say('pipelines.aiWizard.generate') })
  await design.click()
  await page.getByText(say('pipelines.aiWizard.questionsTitle')).waitFor()
  // The same button is pressed twice: the first press brings up questions, and the second goes on
  // with them left unanswered.
  await design.click()
  await page.getByRole('button', { name: say('pipelines.aiWizard.apply') }).click()
  await page.getByRole('button', { name: say('pipelines.editor.save') }).click()
  await page.getByText(say('pipelines.created')).waitFor()
  // The workflow is found by the words of the prompt, which have become its name.
  const made = pipelines(program.cloud.cloud).find(({ name }) => name === 'Answer a letter')!
  // The editor stays open under the name of what was made.
  await expect.poll(() => page.url()).toContain(made.id)

  // Joining the ids selects a workflow that belongs to exactly this one project: two ids would
  // give `a,b`, which equals neither.
  const release = pipelines(program.cloud.cloud).find(({ projectIds }) => projectIds.join() === PLACES[0].web.id)!
  await open(`?workflowPanel=run:${release.id}`)
  const panel = page.getByRole('dialog')
  const launch = panel.getByRole('button', { name: say('pipelines.runConfirm.launch'), exact: true })
  // Waits for the cards first. Otherwise the launch button might be disabled merely because the
  // list had not loaded, and the check below would prove nothing.
  await panel.getByRole('row').first().waitFor()
  // It asks for an agent, and only a card can name one.
  expect(await launch.isDisabled()).toBe(true)
  await panel.getByRole('row').first().click()
  await expect.poll(() => launch.isEnabled()).toBe(true)
})
