/*
 * Drives the orchestration view of a project in a started program and checks what happens both on
 * the page and in the cloud's own records. The first test goes through three projects of one
 * place, in English and in French: it starts a run in the first, works on a waiting run in the
 * second until it is stopped, and follows a link into the history of the third. The second test
 * meets a refused load and then looks at a run as somebody else. Both leave their program in the
 * shared variable, from which the hook disposes of it.
 */
import { afterEach, expect, it } from 'vitest'
import { agentUserId } from '../../cloud/seed/agents.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { orchestrations } from '../../cloud/work/orchestration.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

/**
 * The two choices have to stay in step, because addresses combine the workspace of one with
 * project ids of the other: 'en' gives PLACES[0] and /o/acme/w/default, 'fr' gives PLACES[1] and
 * /o/acme/w/atelier.
 */
const placeOf = (language: Language) => PLACES[language === 'en' ? 0 : 1]
const homeOf = (language: Language) => `/o/acme/w/${language === 'en' ? 'default' : 'atelier'}`

it.each(['en', 'fr'] as const)('steers a run from its mandate to its end (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page, cloud } = program
  const t = textsIn(language)
  const place = placeOf(language)
  const open = (project: { id: string }, more = '') =>
    program.goTo(`${homeOf(language)}/projects/${project.id}?view=orchestration${more}`)
  // Takes the last run listed for the project, so earlier ones don't matter. The test later polls
  // the returned object and writes to it, so it has to be the cloud's live record.
  const runOf = (project: { id: string }) =>
    orchestrations(cloud.cloud)
      .filter(({ projectId }) => projectId === project.id)
      .at(-1)!
  const button = (key: Parameters<typeof t>[0]) => page.getByRole('button', { name: t(key), exact: true })

  // A mandate without a criterion is no mandate.
  await open(place.web)
  const criteria = page.getByRole('textbox', { name: t('orchestration.acceptanceCriteria') })
  await criteria.waitFor()
  await button('orchestration.start').click()
  await page.getByText(t('orchestration.criteriaRequired')).waitFor()
  // Typed at whatever has the focus: the word lands in the criteria field just if the refused
  // start has moved the focus there, which the check after the reload proves.
  await page.keyboard.type('Fast')
  await program.look('orchestration-form')
  await page.reload()
  await expect.poll(() => criteria.inputValue()).toBe('Fast')
  await button('orchestration.start').click()
  // The pause button appears once the run exists, so the cloud's records must not be read before
  // it.
  await button('orchestration.pause').waitFor()
  expect(runOf(place.web)).toMatchObject({
    acceptanceCriteria: ['Fast'],
    orchestratorUserId: agentUserId(place, 'scout'),
  })

  // What waits for the person comes first.
  await open(place.app)
  const run = runOf(place.app)
  const question = page.locator('[data-orchestration-question]')
  await question.getByRole('button', { name: t('orchestration.respond'), exact: true }).click()
  // The selector finds the textarea by its focus, so this step also fails when the answer form
  // opens without taking it.
  await page.locator('textarea:focus').fill('Wait')
  await program.look('orchestration-run')
  await button('orchestration.sendAnswer').click()
  await page.locator('[data-orchestration-focus=attention]:focus').waitFor()
  expect(run.questions[0]).toMatchObject({ status: 'resolved', answer: 'Wait' })

  await button('orchestration.submitWork').click()
  await page.locator('textarea:focus').fill('All of it')
  await button('orchestration.submitForReview').click()
  await expect.poll(() => run.cards.map(({ reviewSummary }) => reviewSummary)).toContain('All of it')
  const milestone = run.cards.find(({ humanMilestone }) => humanMilestone)!
  await button('orchestration.reviewMilestone').click()
  await page.locator('textarea:focus').fill('Not on the old phones')
  await button('orchestration.requestCorrection').click()
  await expect.poll(() => run.events.some(({ kind }) => kind === 'milestone_rejected')).toBe(true)
  // Written straight into the cloud's record, to bring the rejected milestone back to review
  // without an agent. The revision goes up with it, and the page has to offer the review button
  // again without a reload.
  Object.assign(milestone, { stage: 'review', assigneeUserId: null })
  run.revision++
  await button('orchestration.reviewMilestone').click()
  await button('orchestration.acceptMilestone').click()
  await expect.poll(() => milestone.humanMilestoneApproved).toBe(true)

  // A refused stop says so where it was asked for.
  cloud.cloud.faults.add({ kind: 'refuse', status: 500, method: 'POST', path: '/orgs' })
  await button('orchestration.stop').click()
  const dialog = page.getByRole('dialog')
  const stop = dialog.getByRole('button', { name: t('orchestration.stop'), exact: true })
  await stop.click()
  await dialog.getByRole('alert').waitFor()
  await program.look('orchestration-stop')
  // The same button works now because the fault was used up by the first click: added without a
  // times value, it refuses one request.
  await stop.click()
  await button('orchestration.newRun').waitFor()
  await page.locator('[data-orchestration-focus=title]:focus').waitFor()

  // The link of a notice to a question that was answered long ago.
  const ended = runOf(place.customers)
  // Names both the question and its run. The page must then focus the event in the history that
  // carries the answer.
  await open(place.customers, `&orchestrationQuestion=${ended.questions[0]!.id}&orchestrationRun=${ended.id}`)
  await page.locator('[data-orchestration-event]:focus').getByText(ended.questions[0]!.answer!).waitFor()
  await program.look('orchestration-history')
})

it('says what is wrong when the run does not load, and shows others a run without its controls', async () => {
  program = await Program.start({ as: 'victor' })
  const { page, cloud } = program
  const t = textsIn('en')
  const address = `${homeOf('en')}/projects/${PLACES[0].app.id}?view=orchestration`
  const path = `/orgs/acme/workspaces/default/projects/${PLACES[0].app.id}/orchestration/preparation`
  // The refusal holds for one request, so the retry further down gets through without the fault
  // being cleared.
  cloud.cloud.faults.add({ kind: 'refuse', status: 500, path })
  await program.goTo(address)
  await page.getByText(t('orchestration.loadUnavailable')).waitFor()
  await program.look('orchestration-failed')
  await page.getByRole('button', { name: t('common.retry') }).click()
  await page.getByRole('heading', { name: t('orchestration.questions') }).waitFor()
  expect(await page.getByRole('button', { name: t('orchestration.respond'), exact: true }).isDisabled()).toBe(true)
  // A count doesn't wait, so the zero means something just because the heading has already shown
  // that the run is loaded. The respond button is there but disabled, while the stop button is
  // absent.
  expect(await page.getByRole('button', { name: t('orchestration.stop') }).count()).toBe(0)
})
