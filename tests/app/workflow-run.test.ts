/*
 * Checks the page of a single run: what it waits for, what its steps did, how its gates are
 * decided and how an AI reviews it. The helpers pick a seeded run by its status and open it by
 * address, and some tests first alter that run in the cloud so that the page has something
 * particular to show. They read the shared `program` when called, so a test has to start one
 * before using them.
 */
import { afterEach, expect, it } from 'vitest'
import { aiReviews } from '../../cloud/pipelines/ai-reviews.ts'
import { pipelineRuns } from '../../cloud/pipelines/pipeline-runs.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const say = textsIn('en')
const runs = () => pipelineRuns(program.cloud.cloud)
/**
 * The status is looked up at the moment of the call. A run whose status the test will change must
 * therefore be kept in a variable, as the gate test does.
 */
const runThat = (status: string) => runs().find((run) => run.workspaceId === WORKSPACE && run.status === status)!
const openRun = (id: string) => program.goTo(`/o/acme/w/default/pipelines/${id}`)

/** What the agent of a finished run read and answered. */
function tellTrace() {
  const run = runThat('completed')
  const said = (type: string, data: object) => ({ type, timestamp: run.startedAt, data })
  // The trace goes into the first step's result before the page is opened. Its three entries cover
  // a prompt, a tool call and an answer, and the test looks for text from each of them.
  run.stepResults[0]!.data!['agentTrace'] = [
    said('agent_prompt', {
      systemPrompt: '## Objective\nMend it',
      userMessage: 'Before you begin:\n- [ ] read the card',
    }),
    said('agent_tool_call', { toolName: 'get_card', args: { id: 'c' }, result: { success: true, data: { size: 3 } } }),
    said('agent_llm_response', { text: 'The cause is known [1].', model: 'quill-2' }),
  ]
  return run
}

it.each<Language>(['en', 'fr'])('shows what a run waits for, and all that its steps did (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  const read = textsIn(language)
  const panel = page.getByRole('region', { name: read('pipelines.testRun.panel') })
  await openRun(runThat('waiting_input').id)
  await panel.waitFor()
  // Nothing happens in it any more, and its steps are shown all the same.
  await page.locator('.quillon-graph:not(.quillon-unfitted)').waitFor()
  await program.look('run-waits')
  await openRun(tellTrace().id)
  await page.getByText('The cause is known [1].').waitFor()
  await page.getByText('read the card').waitFor()
  await page.getByRole('tab', { name: read('pipelines.testRun.tabSummary') }).click()
  // The name of the button begins with the step's number, so `/^1/` opens the first step. A tenth
  // step would match as well.
  await panel.getByRole('button', { name: /^1/ }).click()
  // The tool is recorded as `get_card` and shown as `Get Card`.
  await page.getByText('Get Card').last().waitFor()
  await program.look('run-summary')
  // No run has this id, so the page has to say so instead of waiting for one.
  await openRun('gone')
  await page.getByText(read('pipelines.runPage.notFound')).waitFor()
})

it('decides one gate with two quick clicks, and says who rejected the next', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const run = runThat('waiting_approval')
  // Ada is the approver because she is the one signed in; the second gate must offer her its
  // buttons.
  const next = { approverIds: [PEOPLE.ada], onApprovedSteps: [-1], onRejectedSteps: [-1] }
  // `with` returns a copy of the list with index 3 replaced, and throws if there is no such index.
  // This puts a second gate behind the first before the page loads the run.
  run.steps = run.steps.with(3, { type: 'approval_gate', label: 'Second look', ...next })
  await openRun(run.id)
  // Both clicks fall where the approve button stands. The second must not count for the gate that
  // takes its place.
  await page.getByRole('button', { name: say('pipelines.runPage.approve') }).dblclick()
  await page.getByText('Second look').first().waitFor()
  await page.getByRole('button', { name: say('pipelines.runPage.reject') }).waitFor()
  // Checked after the reject button has appeared, when the second gate is already waiting: a
  // result for index 3 would mean that the second click had decided it.
  expect(run.stepResults.map(({ stepIndex }) => stepIndex)).not.toContain(3)
  await page.getByRole('tab', { name: say('pipelines.testRun.tabSummary') }).click()
  await page.getByText(say('pipelines.testRun.awaitsDecision')).waitFor()
  await page.getByRole('button', { name: say('pipelines.runPage.reject') }).click()
  await page.getByText(say('pipelines.testRun.manualRejected')).waitFor()
  await page.getByText(say('pipelines.testRun.manualApproved')).waitFor()
})

it('has an AI review a run, and keeps what it said when the next review is refused', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { faults } = program.cloud.cloud
  await openRun(runThat('failed').id)
  await page.getByRole('tab', { name: say('pipelines.testRun.tabAskAi') }).click()
  await page.getByRole('button', { name: say('aiReview.analyze') }).click()
  await page.getByText(say('aiReview.verdictFail')).waitFor()
  // Added after the first review has succeeded, so the refusal meets the next one. The alert and
  // the earlier verdict must then stand side by side.
  faults.add({ kind: 'refuse', status: 503, method: 'POST', path: '/orgs/acme/workspaces/default/ai-reviews' })
  await page.getByRole('button', { name: say('aiReview.newReview') }).click()
  await page.getByRole('tabpanel').getByRole('alert').waitFor()
  await page.getByText(say('aiReview.verdictFail')).waitFor()

  const field = page.getByRole('textbox', { name: say('aiReview.chatPlaceholder') })
  await field.fill('Why?')
  await field.press('Enter')
  await page.getByText('You asked').waitFor()
  // Stops the answer while it is being written. The send button has to return, and the text
  // received so far has to stay.
  await page.getByRole('button', { name: say('aiReview.stopStreaming') }).click()
  await page.getByRole('button', { name: say('aiReview.send'), exact: true }).waitFor()
  await page.getByText('You asked').waitFor()
  await page.getByRole('button', { name: say('aiReview.deleteReview') }).click()
  // The button in the dialog bears the same name as the one that opened it, so the search is
  // confined to the dialog.
  await page
    .getByRole('alertdialog')
    .getByRole('button', { name: say('aiReview.deleteReview') })
    .click()
  await page.getByRole('button', { name: say('aiReview.analyze') }).waitFor()
  expect(aiReviews(program.cloud.cloud).filter(({ entityId }) => entityId === runThat('failed').id)).toEqual([])
})
