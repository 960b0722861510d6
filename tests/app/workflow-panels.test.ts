/*
 * Opens the panel of every kind of step by its address, then edits one step without the mouse and
 * follows the words into the cloud. The first half walks through `PANELS` and takes a look at each
 * entry; the second half returns to step 0 and relies on the tab order of its panel. Rows are read
 * straight from the test cloud, where the draft must change and the published workflow must not.
 */
import { afterEach, expect, it } from 'vitest'
import { pipelineDrafts, pipelines } from '../../cloud/pipelines/pipelines.ts'
import { scopeViews, scopes } from '../../cloud/projects/scopes.ts'
import { PLACES, seedId } from '../../cloud/seed/plan.ts'
import { Program, SPEAKERS } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

/**
 * Each value is a kind and a key, parted by a colon. Where the key has a colon of its own it is
 * encoded here already: `discord:6` is written `discord%3A6` and becomes `discord%253A6` in the
 * address, so one decoding still leaves the parting colon distinct.
 */
const PANELS = {
  start: 'pipeline_start:__start__',
  agent: 'pipeline_step:0',
  condition: 'pipeline_step:1',
  loop: 'pipeline_step:3',
  action: 'pipeline_step:4',
  approval: 'pipeline_step:5',
  notification: 'pipeline_step:6',
  discord: 'pipeline_discord_notification:discord%3A6',
  email: 'pipeline_email_notification:email%3A6',
  x: 'pipeline_x_notification:x%3A6',
}

it.each(['en', 'fr'] as const)('sets up every kind of step, with the keyboard alone (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page, cloud } = program
  const t = textsIn(language)
  const place = PLACES[language === 'en' ? 0 : 1]
  const view = scopeViews(cloud.cloud).find(
    ({ type, scopeId, settings }) =>
      type === 'pipeline' &&
      Boolean(settings.pipelineId) &&
      scopes(cloud.cloud).get(scopeId)?.projectId === place.web.id,
  )!
  const home = `/o/acme/w/${language === 'en' ? 'default' : 'atelier'}/projects/${place.web.id}`
  const panel = page.getByTestId('stacked-panel')
  for (const [name, entry] of Object.entries(PANELS)) {
    await program.goTo(`${home}?scope=${view.scopeId}&view=${view.id}&editorPanels=${encodeURIComponent(entry)}`)
    await panel.waitFor()
    await program.look(`workflow-panel-${name}`)
  }

  await program.goTo(`${home}?scope=${view.scopeId}&view=${view.id}&editorPanels=pipeline_step%3A0`)
  const objective = page.getByLabel(t('pipelines.stepLabels.objective'), { exact: true })
  const main = page.getByRole('tab', { name: t('pipelines.panelTabs.principal') })
  await main.focus()
  // Past who does it, the agent and the template.
  for (let stop = 0; stop < 5; stop++) await page.keyboard.press('Tab')
  // Selects what the field holds, so that typing replaces it. The poll on `objective` further down
  // also proves that five stops led to the right field; another control in between would break the
  // count.
  await page.keyboard.press('Control+A')
  // The open braces and `proj` bring up the list of variables, and Enter takes the suggestion.
  // `Read {{proj` thus becomes `Read {{project.name}}`, and the full stop typed after it shows
  // that the caret stands behind the braces.
  await page.keyboard.type('Read {{proj')
  await program.look('workflow-panel-variables')
  await page.keyboard.press('Enter')
  await page.keyboard.type('.')
  await expect.poll(() => objective.inputValue()).toBe('Read {{project.name}}.')
  await main.focus()
  await page.keyboard.press('ArrowRight')
  await program.look('workflow-panel-outputs')

  // The words are on their way to the cloud by themselves; what is published stays as it was.
  const id = seedId(18, language === 'en' ? 10 : 110)
  // Looks the draft up at each poll, as it may not exist until the first edit has been stored.
  const drafted = () => pipelineDrafts(cloud.cloud).find(({ pipelineId }) => pipelineId === id)?.steps[0]
  await expect.poll(drafted).toMatchObject({ objective: 'Read {{project.name}}.' })
  expect(pipelines(cloud.cloud).get(id)!.steps[0]).not.toMatchObject({ objective: 'Read {{project.name}}.' })

  // The panel of a new step leads back to the one before.
  await page.getByRole('button', { name: t('pipelines.editor.addStep'), exact: true }).click()
  await page.getByRole('menuitem').first().click()
  // `last` picks the panel on top, because the new step's panel lies over the one it was opened
  // from.
  await panel
    .last()
    .getByRole('button', { name: t('common.back'), exact: true })
    .click()
  // Polled because going back takes a moment. The first input must then hold the label of step 0,
  // whose panel was open before.
  await expect
    .poll(() => panel.locator('input').first().inputValue())
    .toBe(pipelines(cloud.cloud).get(id)!.steps[0]!.label)
})
