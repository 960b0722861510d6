/*
 * Exercises the panels in which an agent is set up: its details, instructions, memories and runs.
 * `openPanels` puts one or more of them over the screen of agents by address alone, and the
 * helpers `tab` and `button` then look inside the dialog. Most tests act on the page and poll the
 * records of the cloud until the change has arrived, often with a fault that delays or refuses a
 * request. The pictures come first, followed by the cases about saving, failing and taking part
 * without the right to change anything.
 */
import type { Locator } from 'playwright-core'
import { afterEach, expect, it } from 'vitest'
import { agents } from '../../cloud/agents/agents.ts'
import { memories } from '../../cloud/agents/memory.ts'
import { addMission, missions } from '../../cloud/agents/missions.ts'
import { addProposal, proposals } from '../../cloud/agents/proposals.ts'
import { skills } from '../../cloud/agents/skills.ts'
import { teams } from '../../cloud/people/teams.ts'
import { agentConfigId, agentUserId } from '../../cloud/seed/agents.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

/**
 * Faults are matched by path, so this has to name the same workspace that `openPanels` shows.
 */
const API = '/orgs/acme/workspaces/default'
const say = (...words: Words) => textIn(program.language, ...words)
/** Over the development screen of agents, which has the panels' host. */
const openPanels = (...panels: string[]) =>
  program.goTo(`/o/acme/w/default/gallery/agents?panels=${panels.map((panel) => encodeURIComponent(panel)).join()}`)
/**
 * This looks only inside the dialog. The screen behind it has tabs of its own, one for each agent,
 * which are reached through `page`.
 */
const tab = (name: string) => program.page.getByRole('dialog').getByRole('tab', { name })
/**
 * The default is worked out at each call, so it belongs to the program of the running test.
 * Buttons on the screen behind or in an `alertdialog` need `within`.
 */
const button = (name: string, within: Locator = program.page.getByRole('dialog')) =>
  within.getByRole('button', { name, exact: true })
/**
 * The agent is looked up anew at each call, so a poll sees its current state. The id is made from
 * the place and the short name.
 */
const agentOf = (name: Parameters<typeof agentConfigId>[1]) =>
  agents(program.cloud.cloud).get(agentConfigId(PLACES[0], name))!
/**
 * A title is only looked for in this workspace, and the first hit counts. It must exist, as the
 * `!` merely quiets the type check.
 */
const memoryNamed = (title: string) =>
  memories(program.cloud.cloud).find((memory) => memory.workspaceId === WORKSPACE && memory.title === title)!

it.each<Language>(['en', 'fr'])('shows an agent, its instructions and what is remembered (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const scout = agentConfigId(PLACES[0], 'scout')
  await openPanels(`agent-detail:${scout}`)
  const panel = program.page.getByRole('dialog')
  await panel.getByText(say('team.detail.recentMissions')).waitFor()
  await program.look('agent-panel-overview', '[role=dialog]')
  await tab(say('team.detail.tabs.memory')).click()
  // What the agent remembers is data and not a text of the app, so it reads the same in both
  // languages and is given literally.
  await panel.getByText('Sources are quoted in full').waitFor()
  await button(say('team.detail.addMemory')).click()
  await program.look('agent-panel-memory', '[role=dialog]')
  await tab(say('team.detail.tabs.config')).click()
  await panel.getByText(say('agent.toolAccess.title'), { exact: true }).waitFor()
  await program.look('agent-panel-config', '[role=dialog]')
  await tab(say('team.detail.tabs.history')).click()
  await panel.getByRole('img', { name: 'delivery-note-march.png' }).waitFor()
  await program.look('agent-panel-history', '[role=dialog]')

  // The instructions have no id of their own: the panel is addressed by the agent's id with
  // `-instructions` behind it.
  await openPanels(`agent-instructions:${scout}-instructions`)
  await panel.getByText(say('agent.instructions.rules.editorHint')).waitFor()
  await program.look('agent-instructions-rules', '[role=dialog]')
  await tab(say('agent.section.skills')).click()
  await program.look('agent-instructions-skills', '[role=dialog]')
  await tab(say('agent.instructions.import.tab')).click()
  // The files are listed only after a scan, so the click on `AGENTS.md` also waits for the scan to
  // end.
  await button(say('agent.instructions.import.scan')).click()
  await panel.getByText('AGENTS.md', { exact: true }).click()
  await program.look('agent-instructions-import', '[role=dialog]')

  await openPanels('memory-inbox:memory')
  await panel.getByText('Flaky test of the basket').waitFor()
  await program.look('memory-inbox', '[role=dialog]')
  // The suggestion to tidy up is only looked at and never applied, so that the memories opened
  // next are still there unchanged.
  await button(say('memory.review.consolidate')).click()
  await button(say('memory.review.consolidateApply')).waitFor()
  await program.look('memory-tidying', '[role=dialog]')
  await openPanels(`memory-review-detail:${memoryNamed('Northwind pays within 30 days').id}`)
  await button(say('memory.review.keepThis')).waitFor()
  await program.look('memory-detail', '[role=dialog]')
  await openPanels(`agent-memory-detail:${memoryNamed('Prices are whole cents').id}`)
  await panel.getByText('Never store a price as a decimal number.').waitFor()
  await program.look('agent-memory-detail', '[role=dialog]')

  // Called without panels, this leaves the list in the address empty and the dialog goes away. The
  // clicks that follow need the screen behind it.
  await openPanels()
  await panel.waitFor({ state: 'detached' })
  await program.page.getByRole('tab', { name: 'Patch' }).click()
  await program.page.getByRole('button', { name: /^Crash when a photo/ }).click()
  await program.page.getByRole('article').first().waitFor()
  await program.look('agent-runs')
})

it.each<Language>(['en', 'fr'])('says what is missing, and what could not be loaded (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  const { faults } = program.cloud.cloud
  const panel = page.getByRole('dialog')
  // This agent has no missions and no memories, which is what makes the empty states visible.
  await openPanels(`agent-detail:${agentConfigId(PLACES[0], 'pell')}`)
  await panel.getByText(say('team.detail.noMissions')).waitFor()
  await program.look('agent-panel-overview-empty', '[role=dialog]')
  await tab(say('team.detail.tabs.memory')).click()
  await panel.getByText(say('memory.review.emptyTitle')).waitFor()
  await program.look('agent-panel-memory-empty', '[role=dialog]')

  // `Infinity` keeps refusing however often the page asks again, until the faults are cleared.
  // With a limited number, a repeated request could succeed before the picture is taken.
  for (const path of ['agents', 'memory', 'skills'])
    faults.add({ kind: 'refuse', path: `${API}/${path}`, times: Infinity })
  // The reload drops what the page had already loaded, so that the failure can't hide behind older
  // data.
  await page.reload()
  await panel.getByRole('alert').first().waitFor()
  await program.look('agent-panel-overview-failed', '[role=dialog]')
  await openPanels(`agent-instructions:${agentConfigId(PLACES[0], 'pell')}-instructions`)
  // The heading must stand even though the data is missing: the panel says what failed instead of
  // staying blank.
  await panel.getByRole('heading', { name: say('agent.instructions.title') }).waitFor()
  await panel.getByRole('alert').first().waitFor()
  await program.look('agent-instructions-failed', '[role=dialog]')
  // The faults go first, then the retry. The other way round, the retry would be refused as well.
  faults.clear()
  await button(say('common.retry')).click()
  await panel.getByText(say('agent.instructions.rules.noSelection')).waitFor()
  await program.look('agent-instructions-empty', '[role=dialog]')
})

it('lets a run go on by its own approval alone, and follows it', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  await openPanels()
  await page.getByRole('tab', { name: 'Patch' }).click()
  // A second run of the same agent, started by somebody else, also waits for approval. It is there
  // to show that approving one run leaves the other alone.
  const other = addMission(cloud, {
    workspaceId: WORKSPACE,
    agentUserId: agentUserId(PLACES[0], 'patch'),
    launcherUserId: PEOPLE.marc,
    objective: 'Another run',
    status: 'awaiting_approval',
  })
  const foreign = addProposal(cloud, other, 'create_mission_document', 'Write it', { title: 'Not this one' })

  await button(say('agent.action.newRun'), page.locator('main')).click()
  await page.getByLabel(say('agent.field.objective')).fill('Find out why a photo turns twice')
  const steps = page.getByLabel(say('agent.field.maxSteps'))
  // The field is emptied and then typed into key by key, as a person would do it, so it has to
  // bear being empty for a moment.
  await steps.fill('')
  await steps.pressSequentially('5')
  // Starting the run takes two seconds longer, so that Escape closes the form while the answer is
  // still under way.
  cloud.faults.add({ kind: 'delay', delayMs: 2000, method: 'POST', path: `${API}/agent-runtime/run` })
  await button(say('agent.action.launchRun')).click()
  // Whoever doesn't wait for it finds it in the list.
  await page.keyboard.press('Escape')
  await page.getByText(say('agents.run.working')).waitFor()
  const started = page.getByRole('listitem').filter({ hasText: 'Find out why a photo turns twice' })
  // The approval is looked for inside the entry of this run only. Exactly one may be there, so the
  // proposal of the other run must not show up in it.
  const approval = started.getByRole('article')
  await approval.getByText('Find out why a photo turns twice').first().waitFor()
  expect(await approval.count()).toBe(1)
  await program.look('agent-run')
  await approval.getByRole('button', { name: say('approval.approve') }).click()
  // The run is searched again at each poll and may not exist yet, hence the `?.` when its status
  // is read.
  const run = () => missions(cloud).find(({ objective }) => objective === 'Find out why a photo turns twice')
  await expect.poll(() => run()?.status, { timeout: 20_000 }).toBe('completed')
  await page.getByText(say('agents.run.status.completed'), { exact: true }).first().waitFor()
  // The other proposal still waits, although the run next to it was approved and has completed.
  expect(proposals(cloud).get(foreign.id)?.status).toBe('pending')

  // The other one was started elsewhere. It asks where it is followed, and goes on there.
  await page.getByRole('button', { name: /^Another run/ }).click()
  // The filter by title makes sure that the press belongs to the proposal added above and to no
  // other article on the page.
  await page
    .getByRole('article')
    .filter({ hasText: 'Not this one' })
    .getByRole('button', { name: say('approval.approve') })
    .click()
  await page.getByText(say('agents.timeline.reviewing')).last().waitFor()
  // The approval must set the run going in the cloud too, although it was not started from this
  // page.
  await expect.poll(() => missions(cloud).get(other.id)?.status, { timeout: 20_000 }).toBe('completed')
  await page.getByRole('button', { name: `Another run ${say('aiActivity.status.completed')}` }).waitFor()
})

it('stores each rule and setting, however quickly the panel closes and however slow the cloud is', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  const { id } = agentOf('scout')
  // A new rule gets number 2, as one is there already. The locator searches only when it is used,
  // so it can be made before the panel opens.
  const rule = page.getByRole('textbox', { name: say('agent.instructions.rules.editorTitle', { number: 2 }) })
  await openPanels(`agent-instructions:${id}-instructions`)
  await button(say('agent.action.addRule')).click()
  await rule.fill('Typed at the last moment.')
  // Escape follows the typing at once. A save that waits for a pause in typing must still go out
  // when the panel closes.
  await page.keyboard.press('Escape')
  await expect.poll(() => agentOf('scout').rules?.at(-1)).toBe('Typed at the last moment.')

  // Saving now takes 1.5 seconds, long enough for the next text to be typed while the one before
  // is still being stored.
  cloud.faults.add({ kind: 'delay', delayMs: 1500, method: 'PATCH', path: `${API}/agents/${id}` })
  await openPanels(`agent-instructions:${id}-instructions`)
  await page.getByText('Typed at the last moment.').first().click()
  await rule.fill('First.')
  // The pause gives the first text time to be sent, so that the second is written while that
  // request is held up.
  await page.waitForTimeout(900)
  await rule.fill('Second.')
  await expect.poll(() => agentOf('scout').rules?.at(-1), { timeout: 10_000 }).toBe('Second.')
  // Waiting longer than the delay gives a late write of the first text its chance to arrive. The
  // second must still stand after that.
  await page.waitForTimeout(1600)
  expect(agentOf('scout').rules?.at(-1)).toBe('Second.')

  // A form that waits for a model knows nothing of the rule that is written meanwhile.
  await openPanels(`agent-detail:${id}`)
  await tab(say('team.detail.tabs.config')).click()
  await page.getByRole('button', { name: say('agent.executionMode.label') }).click()
  // Running on the desktop needs a model as well, so this choice stays in the form and is not
  // stored yet. The check further down still finds `cloud`.
  await page.getByRole('option', { name: say('agent.executionMode.localDesktop') }).click()
  await button(say('agent.instructions.openEditor')).click()
  await button(say('agent.action.addRule')).click()
  await page.getByRole('textbox', { name: say('agent.instructions.rules.editorTitle', { number: 3 }) }).fill('Third.')
  await expect.poll(() => agentOf('scout').rules?.at(-1)).toBe('Third.')
  expect(agentOf('scout').executionMode).toBe('cloud')
  // Going back returns to the form, which must have kept the unfinished choice while the rule was
  // being written.
  await button(say('common.back')).click()
  // The name of this button starts with the title and goes on with more text, so only its
  // beginning is matched.
  await page.getByRole('button', { name: new RegExp(`^${say('agent.localRunner.model.title')} `) }).click()
  await page.getByPlaceholder(say('agent.localRunner.model.search')).fill('gpt-5-codex')
  await page.keyboard.press('Enter')
  await expect.poll(() => agentOf('scout').executionMode).toBe('local_desktop')
  // The form was opened before the third rule existed. Storing its choice must not put the older
  // list of rules back.
  expect(agentOf('scout').rules?.at(-1)).toBe('Third.')
})

it('puts an agent into a team, and asks before it replaces what the agent remembers', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  const engineering = teams(cloud).find(({ name }) => name === 'Engineering')!
  await openPanels(`agent-detail:${agentOf('scout').id}`)
  await button('Engineering').click()
  // The pressed state is awaited before the cloud is read, as the click alone doesn't mean that
  // the change has arrived.
  await page.getByRole('button', { name: 'Engineering', pressed: true }).waitFor()
  // A team lists its members by user id, so the agent counts through its `userId` and not through
  // the id of its settings.
  expect(engineering.memberIds).toContain(agentOf('scout').userId)

  await tab(say('team.detail.tabs.memory')).click()
  await button(say('team.detail.addMemory')).click()
  // The agent already remembers something under this title, and that is what brings up the
  // question on saving.
  await page.getByLabel(say('team.detail.memoryTitle')).fill('Sources are quoted in full')
  await page.getByPlaceholder(say('team.detail.memoryValuePlaceholder')).fill('Links are enough.')
  await button(say('common.save')).click()
  const question = page.getByRole('alertdialog')
  // Cancelling is tried first and must leave the old text alone. The form keeps what was typed, so
  // saving again asks the same question.
  await button(say('common.cancel'), question).click()
  await question.waitFor({ state: 'detached' })
  expect(memoryNamed('Sources are quoted in full').value).toMatch(/^A link alone/)
  await button(say('common.save')).click()
  await button(say('memory.review.replace'), question).click()
  await expect.poll(() => memoryNamed('Sources are quoted in full').value).toBe('Links are enough.')
})

it('imports the rest after a failure, and nothing twice', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  // The number is taken before the import, so that the rules can be counted against it: two more
  // afterwards, not four.
  const known = agentOf('scout').rules!.length
  // Creating a skill is refused once. The rules and the other skill don't depend on it and must
  // still come through.
  cloud.faults.add({ kind: 'refuse', status: 500, method: 'POST', path: `${API}/skills` })
  await openPanels(`agent-instructions:${agentOf('scout').id}-instructions`)
  await tab(say('agent.instructions.import.tab')).click()
  await button(say('agent.instructions.import.scan')).click()
  const take = button(say('agent.instructions.import.apply'))
  await take.click()
  await page.getByText(say('agent.instructions.import.success', { rules: 2, skills: 1 })).waitFor()
  await page.getByRole('dialog').getByRole('alert').waitFor()
  expect(agentOf('scout').skills).toEqual(['document-synthesis', 'release-notes'])
  // The second press has to take only what is left: no rule and one skill. The message counts
  // exactly that, which shows that nothing was sent twice.
  await take.click()
  await page.getByText(say('agent.instructions.import.success', { rules: 0, skills: 1 })).waitFor()
  expect(agentOf('scout').rules).toHaveLength(known + 2)
  expect(agentOf('scout').skills).toEqual(['document-synthesis', 'release-notes', 'commit-messages'])
  // The skill is counted in the workspace itself, since a doubled one would not show in the
  // agent's list.
  const made = skills(cloud).filter(({ slug, workspaceId }) => slug === 'commit-messages' && workspaceId === WORKSPACE)
  expect(made).toHaveLength(1)
})

it('keeps an edited memory while the cloud is away, and settles a contradiction from both sides', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  const [thirty, sixty] = [memoryNamed('Northwind pays within 30 days'), memoryNamed('Northwind pays within 60 days')]
  await openPanels(`memory-review-detail:${thirty.id}`)
  await button(say('common.edit')).click()
  // The change is refused once with 503. The retry must send the text that was typed, without
  // anybody writing it again.
  cloud.faults.add({ kind: 'refuse', status: 503, method: 'PATCH', path: `${API}/memory` })
  await page.getByLabel(say('memory.review.content')).fill('Since March.')
  await button(say('common.save')).click()
  await button(say('common.retry')).click()
  await expect.poll(() => memories(cloud).get(thirty.id)?.value).toBe('Since March.')
  // Seen from the memory of 30 days, keeping the other one retires this one and leaves that of 60
  // days active.
  await button(say('memory.review.keepOther')).click()
  await expect.poll(() => memories(cloud).get(thirty.id)?.status).toBe('deprecated')
  expect(memories(cloud).get(sixty.id)?.status).toBe('active')

  // Builds a single link of contradiction to the given memory, in the form that both records
  // carry.
  const link = (memoryId: string) => [{ type: 'conflicts', direction: 'outgoing', memoryId }]
  // The contradiction is set up again, now with both records pointing at each other. Opened from
  // the other side, keeping this one must end in the same result as before.
  memories(cloud).change(thirty.id, { status: 'conflicted', links: link(sixty.id) })
  memories(cloud).change(sixty.id, { status: 'active', links: link(thirty.id) })
  await openPanels(`memory-review-detail:${sixty.id}`)
  await button(say('memory.review.keepThis')).click()
  await expect.poll(() => memories(cloud).get(thirty.id)?.status).toBe('deprecated')
  expect(memories(cloud).get(sixty.id)?.status).toBe('active')
})

it('shows a viewer everything and sends nothing', async () => {
  program = await Program.start({ as: 'victor' })
  const { page } = program
  const { id } = agentOf('scout')
  // A copy is needed: if the cloud changed the same object in place, comparing it with itself
  // would prove nothing.
  const before = structuredClone(agentOf('scout'))
  await openPanels(`agent-detail:${id}`)
  const description = page.getByRole('textbox', { name: say('team.detail.descriptionPlaceholder') })
  // The field is entered and left again, a moment at which a form might store its text. For a
  // viewer this must send nothing.
  await description.click()
  await page.keyboard.press('Tab')
  await tab(say('team.detail.tabs.config')).click()
  expect(await page.getByRole('button', { name: say('agent.field.autonomyMode') }).isDisabled()).toBe(true)
  await tab(say('team.detail.tabs.memory')).click()
  await page.getByText('Sources are quoted in full').click()
  // The text of the memory is awaited first, because `count` doesn't wait and would also give 0 on
  // a panel that is still loading.
  await page.getByText('A link alone is not enough').first().waitFor()
  expect(await button(say('memory.review.confirm')).count()).toBe(0)
  await openPanels(`agent-instructions:${id}-instructions`)
  await page.getByText(say('agent.instructions.rules.editorHint')).waitFor()
  expect(await button(say('agent.action.addRule')).count()).toBe(0)
  // A save that is held back for a moment would have gone out by the end of this pause, so the
  // comparison comes after it.
  await page.waitForTimeout(900)
  expect(agentOf('scout')).toEqual(before)
})
