/*
 * Drives everything that opens over the home: missions, to-dos, decisions, insights, agents and
 * the trash. The address says which panels are open, so the tests open them by address and check
 * it again after a reload or a step back. Clicks and typing go through the page, while the results
 * are read from the tables of the program's cloud. Faults, a second person and a viewer's account
 * bring in refusals, delays and missing rights. The helpers below read the shared `program`, so
 * they work only after a test has started it.
 */
import type { Locator } from 'playwright-core'
import { afterEach, expect, it } from 'vitest'
import { missions } from '../../cloud/agents/missions.ts'
import { proposals } from '../../cloud/agents/proposals.ts'
import {
  cockpitEvents,
  cockpitMissions,
  decisions,
  insights,
  missionAttentions,
  todos,
} from '../../cloud/pilotage/pilotage.ts'
import { agentConfigId } from '../../cloud/seed/agents.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { PLACES, seedId } from '../../cloud/seed/plan.ts'
import { visit } from '../support/cloud-visitor.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const HOME = '/o/acme/w/default'
const API = '/orgs/acme/workspaces/default'
/** Missions of the seed that are no card, by their place in it. */
const [APP, CUSTOMERS, DISPUTE] = [5, 7, 8].map((at) => seedId(50, at)) as [string, string, string]

/**
 * Speaks the language of the running program, so the same steps serve the English and the French
 * run.
 */
const say = (...words: Words) => textIn(program.language, ...words)
const dialog = () => program.page.getByRole('dialog')
/**
 * Without a second argument the search covers whatever dialog is open at the time of the call.
 * Where two are open at once, the tests pass the one they mean.
 */
const button = (name: string, within: Locator = dialog()) => within.getByRole('button', { name, exact: true })
const open = (panels: string) => program.goTo(`${HOME}?cockpitPanels=${panels}`)
/**
 * Decoded, so that a colon written as %3A in the address still compares equal to 'mission:'.
 */
const addressOf = async () => decodeURIComponent(await program.page.evaluate(() => location.hash))
/**
 * Looks the row up on each call, so an expectation after a click sees the present state.
 */
const mission = (id: string) => cockpitMissions(program.cloud.cloud).get(id)!

it.each<Language>(['en', 'fr'])('shows everything that opens over the home (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { cloud } = program.cloud
  const own = ({ workspaceId }: { workspaceId: string }) => workspaceId === WORKSPACE
  // Waits for a text that belongs to the panel asked for. The dialog alone would not do, as the
  // one from the step before may still be there.
  const show = async (panel: string, waitFor: string, name: string) => {
    await open(panel)
    await dialog().getByText(waitFor, { exact: true }).first().waitFor()
    await program.look(name, '[role=dialog]')
  }
  await show(`mission:${CUSTOMERS}`, say('cockpit.mission.answerAndResolve'), 'war-room')
  // Needs both a blocked state and a mission, so that the panel has a reason and a link to show.
  const todo = todos(cloud).find((row) => own(row) && row.status === 'blocked' && Boolean(row.missionId))!
  await show(`todo:${todo.id}`, say('cockpit.todoDetail.blockedReason'), 'todo-panel')
  await show(`decision:${decisions(cloud).find(own)!.id}`, say('cockpit.decisionDetail.impact'), 'decision-panel')
  // One look for each insight of the workspace, named after its target; one without a target
  // becomes 'insight-workspace'.
  for (const insight of insights(cloud).filter(own))
    await show(
      `insight:${insight.id}`,
      say('cockpit.insights.getBriefing'),
      `insight-${insight.targetType ?? 'workspace'}`,
    )
  for (const type of ['proposal_created', 'mission_status_changed']) {
    const event = cockpitEvents(cloud).find((row) => own(row) && row.eventType === type)!
    await show(`event:${event.id}`, event.actorName!, `event-${type}`)
  }
  await show(`member:${PEOPLE.marc}`, say('team.memberDetail.workspaceRole'), 'member-panel')
  // No to-do has this id. The panel has to say that its subject is gone instead of staying empty.
  await show('todo:gone', say('cockpit.panels.gone'), 'panel-gone')

  for (const [value, title] of [
    [`blocked:mission:${CUSTOMERS}`, 'cockpit.blocked_reason_title'],
    ['briefing', 'cockpit.briefing.title'],
    ['trash', 'cockpit.trash.title'],
  ] as const) {
    await program.goTo(`${HOME}?dashboardPanel=${value}`)
    await program.page.getByRole('dialog', { name: say(title) }).waitFor()
    // The title can be there before the list is, so the trash is looked at only once a row can be
    // restored.
    if (value === 'trash')
      await dialog()
        .getByRole('button', { name: say('cockpit.trash.restore') })
        .first()
        .waitFor()
    // Only the part before the first colon names the picture: 'blocked:mission:…' gives
    // 'home-blocked', without the id.
    await program.look(`home-${value.split(':')[0]}`, '[role=dialog]')
  }
  // The refusal lasts, so that a repeated request cannot hide the error before the look is taken.
  // The reload is what makes the page ask again.
  cloud.faults.add({ kind: 'refuse', path: `${API}/pilotage/missions/trash`, times: Infinity })
  await program.page.reload()
  await dialog().getByRole('alert').waitFor()
  await program.look('home-trash-failed', '[role=dialog]')
})

it('answers, launches, takes back, deletes and restores from a mission', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  await program.goTo(`${HOME}?mission=${CUSTOMERS}`)
  const question = dialog().getByRole('article').filter({ hasText: 'Who calls a customer' })
  const answer = question.getByRole('textbox')
  await answer.fill('  Relay does. ')
  // The page was opened with ?mission= and has turned that into the form that all panels share.
  expect(await addressOf()).toBe(`#${HOME}?cockpitPanels=mission:${CUSTOMERS}`)
  await page.reload()
  // The draft comes back after the reload with its spaces. They are trimmed only when the answer
  // is sent, as the stored 'Relay does.' shows.
  expect(await answer.inputValue()).toBe('  Relay does. ')
  await button(say('cockpit.mission.answerAndResolve'), question).click()
  await question.waitFor({ state: 'detached' })
  expect(missionAttentions(cloud).find(({ title }) => title.startsWith('Who calls'))).toMatchObject({
    status: 'resolved',
    resolutionText: 'Relay does.',
  })

  await button(say('cockpit.warroom.deployAi')).click()
  const launch = page.getByRole('dialog', { name: say('cockpit.launchAgent.title') })
  await launch.getByRole('button', { name: say('cockpit.launchAgent.selectAgent') }).click()
  await page.getByRole('option').first().click()
  await button(say('cockpit.launchAgent.launch'), launch).click()
  await launch.waitFor({ state: 'detached' })
  // Launching must create a run, list it on the mission and hand over the mission's objective
  // unchanged.
  expect(missions(cloud).find(({ id }) => mission(CUSTOMERS).runIds.includes(id))?.objective).toBe(
    mission(CUSTOMERS).objective,
  )

  // The button that opens the status menu is named after the present status, so finding it under a
  // name also proves which status is shown.
  const status = (name: 'done' | 'in_progress') => button(say(`cockpit.status.${name}`))
  // A press right after a dialog has closed counts as a second one on its button.
  await page.waitForTimeout(600)
  await status('in_progress').press('Enter')
  await page.getByRole('menuitemradio', { name: say('cockpit.status.done') }).press('Enter')
  await status('done').waitFor()
  // Takes the change back from the activity list, not through the menu, and the mission must
  // return to in_progress.
  await button(say('cockpit.activity.revertTo', { status: say('cockpit.status.in_progress') })).click()
  await status('in_progress').waitFor()
  expect(mission(CUSTOMERS).status).toBe('in_progress')

  await button(say('cockpit.detail.moveToTrash')).click()
  // The same label stands on the button of the mission and on the one that confirms, so the second
  // is looked for inside the alert dialog.
  await button(say('cockpit.detail.moveToTrash'), page.getByRole('alertdialog')).click()
  await dialog().waitFor({ state: 'detached' })
  expect(mission(CUSTOMERS).trashedAt).toBeTruthy()
  await program.goTo(`${HOME}?dashboardPanel=trash`)
  // Found by the objective, as the trash may hold other missions too.
  const row = dialog()
    .getByRole('listitem')
    .filter({ hasText: mission(CUSTOMERS).objective })
  await row.getByRole('button', { name: say('cockpit.trash.restore') }).click()
  await row.waitFor({ state: 'detached' })
  // Restoring clears the date itself; the row was never removed from the table.
  expect(mission(CUSTOMERS).trashedAt).toBeNull()
})

it('keeps what is typed until it is sent, and sends one answer for two clicks', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  await open(`mission:${APP}`)
  await button(say('cockpit.status.to_launch')).click()
  await page.getByRole('menuitemradio', { name: say('cockpit.status.blocked') }).click()
  const asked = page.getByRole('dialog', { name: say('cockpit.blocked_reason_title') })
  const reason = asked.getByRole('textbox', { name: say('cockpit.blocked_reason_label') })
  await reason.fill('The store has to agree.')
  // Leaves for another workspace and comes back with the question still open. The text was never
  // sent, so only the program can have kept it.
  await program.goTo('/o/acme/w/lab')
  await page.getByRole('heading', { name: 'Solar sails' }).waitFor()
  await page.goBack()
  await asked.waitFor()
  cloud.faults.add({ kind: 'refuse', method: 'PATCH', path: `${API}/pilotage/missions` })
  // This attempt is refused. The question must stay open with its text, so that pressing Enter
  // again is enough.
  await reason.press('Enter')
  await page.getByText(say('api.error.serverError')).waitFor()
  expect(await reason.inputValue()).toBe('The store has to agree.')
  await reason.press('Enter')
  await asked.waitFor({ state: 'detached' })
  expect(mission(APP)).toMatchObject({ status: 'blocked', blockedReason: 'The store has to agree.' })

  const approvals = dialog().getByRole('article').filter({ hasText: 'Patch' })
  const waiting = () => proposals(cloud).filter((row) => row.workspaceId === WORKSPACE && row.status === 'pending')
  // Counted before the click, because the seed decides how many there are. With 5 waiting and 2
  // shown, the double click must leave 4 and 1; had the second click reached the next proposal, it
  // would be 3 and 0.
  const [before, shown] = [waiting().length, await approvals.count()]
  await approvals
    .first()
    .getByRole('button', { name: say('approval.approve') })
    .dblclick()
  await expect.poll(() => approvals.count()).toBe(shown - 1)
  expect(waiting()).toHaveLength(before - 1)

  // Somebody else answers first.
  await open(`mission:${CUSTOMERS}`)
  const question = dialog().getByRole('article').filter({ hasText: 'Who calls a customer' })
  const answer = question.getByRole('textbox')
  await answer.fill('Relay, as f')
  // Marc answers through the cloud's interface, without a window, while Ada's half sentence stands
  // in the field.
  const marc = await visit(program.cloud, 'marc')
  const { id } = missionAttentions(cloud).find(({ title }) => title.startsWith('Who calls'))!
  const resolved = { status: 'resolved', resolutionText: 'Scout does.' }
  await marc('PATCH', `${API}/pilotage/missions/${CUSTOMERS}/attentions/${id}`, resolved)
  await question.getByText('Scout does.').waitFor()
  // The other answer appears beside the draft and does not replace it. The question leaves only
  // when Ada closes it.
  expect(await answer.inputValue()).toBe('Relay, as f')
  await program.look('war-room-answered', '[role=dialog]')
  await button(say('common.close'), question).click()
  await question.waitFor({ state: 'detached' })
})

it('stores every quick change of a to-do, and leaves typed text alone', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  // Starts from a to-do without assignees, so that the two people chosen below are the whole
  // expected list.
  const { id } = todos(cloud).find(({ workspaceId, assigneeIds }) => workspaceId === WORKSPACE && !assigneeIds.length)!
  const stored = () => todos(cloud).get(id)!
  await open(`todo:${id}`)
  // Both changes are held up for 400 ms, so the second person is chosen while the first change is
  // still on its way. Each must build on the other, or one of the two would be missing.
  cloud.faults.add({ kind: 'delay', delayMs: 400, method: 'PATCH', path: `${API}/pilotage/todos`, times: 2 })
  await dialog()
    .getByRole('button', { name: say('cockpit.todoDetail.assigneesLabel') })
    .click()
  for (const name of ['Léa', 'Marc']) await page.getByRole('option', { name: new RegExp(name) }).click()
  // Sorted on both sides, because the order of the assignees does not matter here.
  await expect.poll(() => stored().assigneeIds.toSorted()).toEqual([PEOPLE.lea, PEOPLE.marc].toSorted())
  await page.keyboard.press('Escape')

  const field = dialog().getByRole('textbox', { name: say('cockpit.todoDetail.editLabel') })
  const before = stored().label
  await button(say('cockpit.todoDetail.editLabel')).click()
  await field.fill('Thrown away')
  // Escape gives the edit up and Enter stores it. The label in the cloud is compared after each.
  await field.press('Escape')
  await field.waitFor({ state: 'detached' })
  expect(stored().label).toBe(before)
  await button(say('cockpit.todoDetail.editLabel')).click()
  await field.fill('Stored')
  await field.press('Enter')
  await expect.poll(() => stored().label).toBe('Stored')

  await button(say('cockpit.todoStatus.blocked')).click()
  await page.getByLabel(say('cockpit.blocked_reason_label')).fill('Waits for Marc')
  await page.keyboard.press('Enter')
  await page.getByRole('dialog', { name: say('cockpit.blocked_reason_title') }).waitFor({ state: 'detached' })
  await dialog().getByLabel(say('cockpit.todoDetail.blockedReason')).fill('Waits for Léa')
  // Closed right after typing, without Enter: the new reason still has to reach the cloud, which
  // is why it is polled.
  await page.keyboard.press('Escape')
  await expect.poll(() => stored().blockedReason, { timeout: 10_000 }).toBe('Waits for Léa')
})

it('finds the rules of an agent again after a reload, and goes back step by step', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const scout = agentConfigId(PLACES[0], 'scout')
  await program.goTo(HOME)
  // The bare home must be up first, since it is the entry to which the last step back returns.
  await page.getByRole('heading', { level: 1 }).waitFor()
  await open(`agent:${scout}`)
  await dialog()
    .getByRole('tab', { name: say('team.detail.tabs.config') })
    .click()
  await button(say('agent.instructions.openEditor')).click()
  const rules = page.getByRole('dialog', { name: say('agent.instructions.title') })
  await rules.getByText(say('agent.instructions.rules.editorHint')).waitFor()
  await page.reload()
  // The editor is open again after the reload without a click, so the address alone must be enough
  // to restore it.
  await rules.getByText(say('agent.instructions.rules.editorHint')).waitFor()
  // The first step back closes the rules and leaves the agent, the second closes the agent and
  // leaves the home.
  await page.goBack()
  await page.getByRole('dialog', { name: 'Scout' }).waitFor()
  expect(await addressOf()).toBe(`#${HOME}?cockpitPanels=agent:${scout}`)
  await page.goBack()
  await dialog().waitFor({ state: 'detached' })
  expect(await addressOf()).toBe(`#${HOME}`)
})

// The viewer's text is waited for before controls are counted, because a count of zero is also
// what a page that is still loading gives.
it('shows a viewer everything and offers nothing that is refused', async () => {
  program = await Program.start({ as: 'victor' })
  const { cloud } = program.cloud
  await open(`mission:${CUSTOMERS}`)
  await dialog().getByText('Who calls a customer who stays silent?').waitFor()
  await dialog().getByText(say('cockpit.warroom.noAiActive')).waitFor()
  expect(await dialog().getByRole('textbox').count()).toBe(0)
  // Actions a viewer may not take are absent, whereas the states further down stay visible as
  // disabled buttons, since they also tell how things stand.
  const names = ['cockpit.warroom.deployAi', 'cockpit.detail.moveToTrash', 'cockpit.detail.addAssignee'] as const
  for (const name of names) expect(await button(say(name)).count()).toBe(0)
  await program.look('war-room-viewer', '[role=dialog]')
  await open(`mission:${DISPUTE}`)
  await dialog().getByText('The lawyer is on holiday until Monday.').waitFor()
  const todo = todos(cloud).find(({ workspaceId }) => workspaceId === WORKSPACE)!
  await open(`todo:${todo.id}`)
  await dialog().getByText(say('cockpit.todoDetail.linkedMission')).waitFor()
  // Marking as done shows the state and is locked; deleting shows nothing and is left out.
  expect(await button(say('cockpit.todoStatus.done')).isDisabled()).toBe(true)
  expect(await button(say('cockpit.todoDetail.deleteTodo')).count()).toBe(0)
  await open(`decision:${decisions(cloud).find(({ workspaceId }) => workspaceId === WORKSPACE)!.id}`)
  await button(say('cockpit.decisionStatus.validated')).waitFor()
  expect(await button(say('cockpit.decisionStatus.validated')).isDisabled()).toBe(true)
})
