/*
 * Plays a run from the cloud's side while the activity page is open, and checks that the page
 * follows without a reload. The test writes the mission, its progress and a proposal straight into
 * the cloud; the approval goes the other way, from the page to the tables.
 */
import { afterEach, expect, it } from 'vitest'
import { addMission, changeMission, missions, reportProgress } from '../../cloud/agents/missions.ts'
import { addProposal, proposals } from '../../cloud/agents/proposals.ts'
import { agentUserId } from '../../cloud/seed/agents.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const say = textsIn('en')

it('follows a run that was started elsewhere, through its approval to its end', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  await program.goTo('/o/acme/w/default/ai-activity')
  await page.getByRole('row').first().waitFor()
  await program.look('ai-activity')

  const run = addMission(cloud, {
    workspaceId: WORKSPACE,
    agentUserId: agentUserId(PLACES[0], 'patch'),
    launcherUserId: PEOPLE.marc,
    objective: 'Count the open invoices',
  })
  // The row is found by the objective, so it appears only once the page has learned of the mission
  // added above.
  const row = page.getByRole('row', { name: /Count the open invoices/ })
  await row.click()
  const detail = page.getByRole('region', { name: 'Count the open invoices' }).first()
  await detail.getByRole('button', { name: say('aiActivity.action.cancelMission') }).waitFor()

  changeMission(cloud, run.id, { status: 'running' })
  // The page turns the tool id into words: 'list_cards' has to appear as "List cards".
  reportProgress(run, { event: 'step_started', data: { stepNumber: 1, toolId: 'list_cards', reasonSummary: 'Look' } })
  await detail.getByText('List cards').waitFor()
  await row.getByText(say('aiActivity.status.running'), { exact: true }).waitFor()
  const proposal = addProposal(cloud, run, 'create_card', 'Nobody has it yet', { title: 'Invoice 17' })
  changeMission(cloud, run.id, { status: 'awaiting_approval' })
  await detail.getByText('Invoice 17').waitFor()
  await program.look('ai-activity-run')
  await detail.getByRole('button', { name: say('approval.approve') }).click()
  await expect.poll(() => proposals(cloud).get(proposal.id)?.status).toBe('approved')
  // The test sets no final status itself. Approving has to carry the mission to its end, for which
  // it gets up to 20 seconds.
  await expect.poll(() => missions(cloud).get(run.id)?.status, { timeout: 20_000 }).toBe('completed')
  await row.getByText(say('aiActivity.status.completed'), { exact: true }).waitFor()
  // The step must still be listed once: neither lost when the run ends nor doubled by the updates
  // since.
  expect(await detail.getByText('List cards').count()).toBe(1)
  expect(await detail.getByRole('button', { name: say('approval.approve') }).count()).toBe(0)
})
