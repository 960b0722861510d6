/*
 * Drives the agent pages through a browser page and checks what each step left in the tables of
 * the program's cloud. One codex tool serves all the tests here, while each test gets a program of
 * its own from `start`, which puts it in the shared `program` variable. `stored`, the helpers that
 * `start` hands back and the cleanup after each test read that variable, so `start` has to run
 * first. Labels are looked up in the texts of the chosen language, which lets the same steps run
 * in English and French. Faults added to the cloud make requests fail or come late.
 */
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { agents } from '../../cloud/agents/agents.ts'
import { runnerHosts } from '../../cloud/agents/desktop-hosts.ts'
import { missions } from '../../cloud/agents/missions.ts'
import { proposals } from '../../cloud/agents/proposals.ts'
import { attentions } from '../../cloud/projects/card-talk.ts'
import { changeCard } from '../../cloud/projects/cards.ts'
import { agentConfigId, type SeedAgent } from '../../cloud/seed/agents.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { RepositoryRegistryService } from '../../main/services/repositories/registry.ts'
import type { TextKey } from '../../renderer/core/texts.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { startRealTool } from '../support/real-tools.ts'
import { textsIn } from '../support/texts.ts'

let codex: Awaited<ReturnType<typeof startRealTool>>
let program: Program
// The tool is started once, with up to 300_000 ms (five minutes) to do so, far more than vitest
// allows a hook by default.
beforeAll(async () => {
  codex = await startRealTool('codex')
}, 300_000)
afterEach(() => program.dispose())
afterAll(() => codex.dispose())

const placeOf = (language: Language) => PLACES.find((place) => place.language === language)!
/**
 * The French program lives in another workspace: 'fr' gives /o/acme/w/atelier/settings, 'en' gives
 * /o/acme/w/default/settings.
 */
const settings = (language: Language) => `/o/acme/w/${language === 'fr' ? 'atelier' : 'default'}/settings`
const agentId = (language: Language, name: SeedAgent) => agentConfigId(placeOf(language), name)
/**
 * Reads the table anew on each call, so it can be polled while a save is under way. It looks the
 * agent up under its English id, so it fits tests that run in 'en'.
 */
const stored = (name: SeedAgent) => agents(program.cloud.cloud).get(agentId('en', name))!

/**
 * The options are spread last and win over the defaults: `{ as: 'victor' }` replaces the speaker
 * that belongs to the language.
 */
async function start(language: Language = 'en', options: Parameters<typeof Program.start>[0] = {}) {
  program = await Program.start({ language, as: SPEAKERS[language], ...options })
  const { page } = program
  const say = textsIn(language)
  return {
    page,
    say,
    // Without `exact` a name also matches as part of a longer one, and a click fails as soon as
    // two buttons match.
    button: (key: TextKey) => page.getByRole('button', { name: say(key), exact: true }),
    openAgent: (name: SeedAgent) => program.goTo(`${settings(language)}/agents/${agentId(language, name)}`),
  }
}

// The order of the stages matters: pages with agents come first, then the refused requests, and
// last the emptied table, because each stage takes away what the one before it needs.
it.each<Language>(['en', 'fr'])(
  'shows the agents, one of each kind, and the way to a new one: %s',
  async (language) => {
    const { page, say, button, openAgent } = await start(language)
    await program.goTo(`${settings(language)}#agents`)
    await button('agent.createButton').waitFor()
    await program.look('agents')
    await openAgent('quill')
    await button('agent.action.addRule').waitFor()
    await program.look('agent-local')
    await openAgent('patch')
    await page.getByRole('tab', { name: say('agent.tab.runs') }).click()
    await button('agent.action.newRun').waitFor()
    await program.look('agent-runs')
    // No agent has the id 'nobody'. The page has to say that it was not found, which is another
    // text than the one for a failed load further down.
    await program.goTo(`${settings(language)}/agents/nobody`)
    await page.getByText(say('agent.error.notFound')).waitFor()
    await program.look('agent-unknown')

    await program.goTo(`${settings(language)}#agents`)
    await button('agent.createButton').click()
    await button('team.create.useProfile').waitFor()
    // A visible button does not prove that the dialog has settled, so the look comes 600 ms later.
    await page.waitForTimeout(600)
    await program.look('agent-templates', '[role=dialog]')
    await button('team.create.useProfile').click()
    await page.getByText(say('team.create.advancedOptions')).click()
    await page.getByRole('switch').waitFor()
    await program.look('agent-form', '[role=dialog]')
    await page.keyboard.press('Escape')

    const api = `/orgs/acme/workspaces/${language === 'fr' ? 'atelier' : 'default'}/agents`
    // `times: Infinity` keeps the refusal in force for the reload, for any repeated request and
    // for the agent page opened next, until the faults are cleared. A refusal that ran out earlier
    // could let the list load after all.
    program.cloud.cloud.faults.add({ kind: 'refuse', status: 503, path: api, times: Infinity })
    await page.reload()
    await button('common.retry').waitFor()
    await program.look('agents-failed')
    await openAgent('quill')
    await page.getByText(say('agent.error.loadFailed')).waitFor()
    await program.look('agent-failed')
    const { cloud } = program.cloud
    // The refusal has to go before the reload below, or the page would show a failed load again
    // instead of an empty list.
    cloud.faults.clear()
    for (const { id } of agents(cloud).all()) agents(cloud).remove(id)
    await program.goTo(`${settings(language)}#agents`)
    await page.reload()
    await page.getByText(say('agent.emptyTitle')).waitFor()
    await program.look('agents-empty')
  },
  120_000,
)

it('makes an agent from a template that carries out a card here, with the model that was chosen', async () => {
  const { PATH = '', OPENAI_API_KEY = '' } = process.env
  const { page, say, button } = await start('en', { env: { PATH, OPENAI_API_KEY } })
  const { cloud } = program.cloud
  const { workspaceId, web: project, cards } = placeOf('en')
  // The registry works on the program's own data file, so the repository and its link to the
  // project are in place before the page asks for a run.
  const registry = new RepositoryRegistryService(program.dataFile('repositories.json'))
  const { id } = await registry.addRepository(codex.repository)
  await registry.linkProject(id, { workspaceId, projectId: project.id, projectName: project.name })
  // This function runs inside the page and cannot see the test's variables. The workspace id
  // therefore goes in as an argument, and plain data comes back.
  const model = await page.evaluate(async (workspace) => {
    const { workspaces, localExecution, localRunners } = window.quillon!
    await workspaces.select(workspace)
    await localExecution.setSettings({ enabled: true })
    const { models } = await localRunners.models({ forceRefresh: true })
    const shared = models.filter(({ provider }) => provider === 'codex')
    const sharedModels = shared.map(({ provider, value }) => ({ provider, value }))
    await localRunners.setSharedModels({ workspaceId: workspace, sharedModels })
    // Picks the last codex model and adds how many there are. `sync` comes after the models are
    // shared, and the host it returns is looked up in the cloud's table next.
    return { ...shared.at(-1)!, count: shared.length, host: await localRunners.sync() }
  }, workspaceId)
  const host = runnerHosts(cloud).get(model.host.id)!
  // With a single model the last would also be the first, and choosing it would prove nothing
  // about the choice being kept.
  expect(model.count).toBeGreaterThan(1)

  await program.goTo(`${settings('en')}#agents`)
  await button('agent.createButton').click()
  await button('team.create.useProfile').click()
  const form = page.getByRole('dialog').first()
  await form.getByLabel(say('team.create.name'), { exact: true }).fill('Nib')
  await button('agent.localRunner.location.specific').click()
  await form.getByRole('button', { name: say('agent.localRunner.location.machinePlaceholder') }).click()
  await page.getByRole('option', { name: host.displayName }).click()
  await form.getByRole('button', { name: say('agent.localRunner.model.placeholder') }).click()
  await page.getByRole('searchbox', { name: say('agent.localRunner.model.search') }).fill(model.label)
  await page.getByRole('option', { name: model.label }).first().click()
  const accept = form.getByRole('checkbox')
  await accept.waitFor()
  // Pressed with the box still unticked, so this first attempt has to end in the error about
  // partial acceptance. The second press, after the tick, makes the agent.
  await button('team.create.submit').click()
  await page.getByText(say('agent.toolAccess.errorPartialAcceptance')).waitFor()
  await accept.click()
  await button('team.create.submit').click()
  await page.getByText(say('team.create.agentCreated', { name: 'Nib' })).waitFor()
  await program.look('agent-created', '[role=dialog]')
  const agent = agents(cloud).find(({ slug }) => slug === 'nib')!
  expect(agent.localRunner).toMatchObject({ provider: 'codex', model: model.value, hostId: host.id })

  // Emptying the tables first means that the last mission found below can only come from this
  // test, not from the seed.
  for (const table of [missions(cloud), attentions(cloud), proposals(cloud)])
    for (const row of table.all()) table.remove(row.id)
  changeCard(cloud, cards.checkout.id, { assigneeIds: [agent.userId] })
  // The answer is set before the run is started, so that it is ready when the tool asks its model.
  codex.play(() => ({ answer: 'The checkout has three steps now.' }))
  await program.goTo(`/o/acme/w/default/projects/${project.id}?view=tasks&card=${cards.checkout.id}`)
  await button('card.mission.run').click()
  // A function rather than a value: the mission does not exist until the button has been pressed,
  // and its status changes afterwards. Until then the result is undefined.
  const run = () => missions(cloud).all().at(-1)
  // Waits for either ending, so a failed run stops the wait at once and shows up in the next
  // check, instead of using up the whole minute.
  await vi.waitFor(() => expect(['completed', 'failed']).toContain(run()?.status), { timeout: 60_000, interval: 100 })
  expect(run()).toMatchObject({ status: 'completed', agentUserId: agent.userId })
  const asked = codex.model.requests.filter(({ url, body }) => url.endsWith('/responses') && body['model'])
  // The number of requests does not matter, but each one counted must name the chosen model. No
  // request at all gives an empty set and fails too.
  expect(new Set(asked.map(({ body }) => body['model']))).toEqual(new Set([model.value]))
}, 180_000)

it('saves an agent as it is typed, says when that fails, and keeps the last words of whoever leaves', async () => {
  const { page, say, button, openAgent } = await start()
  const { faults } = program.cloud.cloud
  await openAgent('scout')
  const name = page.getByLabel(say('agent.field.name'), { exact: true })
  faults.add({ kind: 'refuse', status: 503, method: 'PATCH', path: '/orgs' })
  await name.fill('Ranger')
  // The failure is shown as a button. Finding it proves that the refusal was reported, and
  // pressing it has to lead to the new name in the heading.
  await button('common.saveError').click()
  await page.getByRole('heading', { level: 1, name: 'Ranger' }).waitFor()

  await button('agent.action.addRule').click()
  await page.keyboard.type('Leave no trace.')
  // Leaves straight after the last keystroke without waiting for a save, so the poll below shows
  // that words typed just before leaving still reach the table.
  await page.getByRole('link', { name: say('agent.action.backToAgents') }).click()
  await expect.poll(() => stored('scout').rules).toContain('Leave no trace.')

  await openAgent('beacon')
  await page.getByText(say('agent.action.regenToken'), { exact: true }).click()
  const token = await page.getByRole('dialog').getByText(/^qag_/).innerText()
  expect(token).toBe(stored('beacon').token)
  await page.keyboard.press('Escape')
  await page.getByText(token).waitFor({ state: 'detached' })
  expect(await page.getByText('<YOUR_AGENT_TOKEN>').count()).toBe(1)
  // The text checks cover what is displayed; the page's whole markup also covers attributes, where
  // a token could remain after the dialog has closed.
  expect(await page.content()).not.toContain(token)

  await page.getByText(say('agent.action.pause'), { exact: true }).click()
  await page.getByText(say('agent.status.paused'), { exact: true }).waitFor()
  // The new name is typed right before archiving, so a late save of it could still be on its way
  // when the agent goes.
  await name.fill('Lighthouse')
  await page.getByText(say('agent.action.archive'), { exact: true }).click()
  await button('agent.confirm.archiveLabel').click()
  await button('agent.createButton').waitFor()
  // Counting does not wait, hence the wait for the list's button first. Both names are looked for,
  // since either one would mean that the agent is still listed.
  expect(await page.getByText(/Beacon|Lighthouse/).count()).toBe(0)
}, 90_000)

it('keeps an agent that was about to be made, and lets no late answer undo what came after it', async () => {
  const { page, say, button, openAgent } = await start()
  const create = async () => {
    await program.goTo(`${settings('en')}#agents`)
    await button('agent.createButton').click()
  }
  // A locator is resolved at each use, so this one can be made before any dialog is open and still
  // finds the new field after the reload.
  const draft = page.getByRole('dialog').getByLabel(say('team.create.name'), { exact: true })
  await create()
  await button('team.create.useProfile').click()
  await draft.fill('Half an agent')
  await page.reload()
  await create()
  // The profile button is not pressed after the reload: the dialog has to open directly on the
  // form, with the name still in it.
  expect(await draft.inputValue()).toBe('Half an agent')
  await page.keyboard.press('Escape')
  await button('team.create.discardConfirm').click()
  await create()
  // Once the draft is discarded, the dialog starts at the choice of a template again.
  await button('team.create.useProfile').waitFor()
  await page.keyboard.press('Escape')

  await openAgent('beacon')
  // Each matching answer is held back by 2500 ms, so the tool access can be edited while the
  // rename may still be waiting for its reply. A page that took over that older reply whole would
  // lose the newer access.
  program.cloud.cloud.faults.add({ kind: 'delay', delayMs: 2500, method: 'PATCH', path: '/orgs' })
  await page.getByLabel(say('agent.field.name'), { exact: true }).fill('Courier')
  await expect.poll(() => stored('beacon').name).toBe('Courier')
  const access = page.getByRole('region', { name: say('agent.toolAccess.title') })
  await button('agent.toolAccess.manage').click()
  const editor = page.getByRole('dialog')
  await editor.getByRole('button', { name: new RegExp(`^${say('agent.toolAccess.simplePreset.read')}`) }).click()
  await editor.getByRole('button', { name: say('common.save'), exact: true }).click()
  await editor.waitFor({ state: 'detached' })
  await page.getByRole('heading', { level: 1, name: 'Courier' }).waitFor()
  // The word boundary keeps "10 after approval" from passing, because there is none between the 1
  // and the 0.
  await expect.poll(() => access.innerText()).toMatch(/\b0\s+after approval/)

  // A rule is a sentence, and may be a long one.
  await button('agent.action.addRule').click()
  await page.keyboard.type(
    'Say in one sentence what was done, in a second one what is left, and who has to do it by when.',
  )
  // Runs in the page on the element itself. Content wider than its box raises `scrollWidth` above
  // `clientWidth`: 900 in a box of 800 fails, 800 in 800 passes.
  const fits = ({ scrollWidth, clientWidth }: Element) => scrollWidth <= clientWidth
  expect(await page.getByRole('tabpanel').evaluate(fits)).toBe(true)
}, 90_000)

it('shows a viewer everything and sends nothing', async () => {
  const { page, say, openAgent } = await start('en', { as: 'victor' })
  // Kept as a string, so later changes to the rows themselves cannot alter the copy they are
  // compared with.
  const before = JSON.stringify(agents(program.cloud.cloud).all())
  await program.goTo(`${settings('en')}#agents`)
  await page.locator('main').getByRole('link', { name: /Quill/ }).waitFor()
  // A count of 0 also holds on a page that has not loaded, so the link to an agent is awaited
  // first.
  expect(await page.getByRole('button', { name: say('agent.action.pause') }).count()).toBe(0)
  for (const name of ['quill', 'beacon', 'patch'] as const) {
    await openAgent(name)
    await page.getByRole('heading', { level: 1, name: stored(name).name }).waitFor()
    expect(await page.getByLabel(say('agent.field.name'), { exact: true }).isDisabled()).toBe(true)
  }
  expect(await page.getByText(say('agent.section.actions'), { exact: true }).count()).toBe(0)
  // A request that should not be sent gives nothing to wait for. The pause leaves time for a
  // delayed save to arrive before the tables are compared.
  await page.waitForTimeout(1500)
  expect(JSON.stringify(agents(program.cloud.cloud).all())).toBe(before)
}, 60_000)
