/*
 * Tests the home of a workspace and the panels that open over it by address, from what they show
 * to what they change in the cloud. The page acts as one person; where a second one is needed, a
 * visitor sends requests straight to the cloud, past the page. Expected numbers and records are
 * read from the cloud's own data, and faults put into it bring about the failures. The helpers
 * look up the shared program when they are called, so they work only after a test has started it.
 */
import { afterEach, expect, it } from 'vitest'
import { proposals } from '../../cloud/agents/proposals.ts'
import { cockpitMissions, todos } from '../../cloud/pilotage/pilotage.ts'
import { projects } from '../../cloud/projects/projects.ts'
import { WORKSPACE } from '../../cloud/seed/ids.ts'
import { PROJECTS } from '../../cloud/seed/plan.ts'
import { visit } from '../support/cloud-visitor.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

/**
 * Follows the language of the running program, so the same test can look for English or French
 * words.
 */
const say = (...words: Words) => textIn(program.language, ...words)
const HOME = '/o/acme/w/default'
const API = '/orgs/acme/workspaces/default'
const dialog = () => program.page.getByRole('dialog')
const button = (...text: Parameters<typeof say>) =>
  program.page.getByRole('button', { name: say(...text), exact: true })

it.each<Language>(['en', 'fr'])('shows a home that nobody has arranged, with all its panels (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  const lab = '/o/acme/w/lab'
  await program.goTo(lab)
  await page.getByRole('heading', { name: 'Solar sails' }).waitFor()
  await page.getByText('Prism').waitFor()
  await program.look('home-horizon')
  const panels = {
    documents: 'dashboard.hz.aiContext',
    gates: 'dashboard.hz.humanGates',
    'ai-budget': 'dashboard.hz.aiBudget',
    agents: 'dashboard.hz.agentFleet',
    pipelines: 'dashboard.hz.pipelinesSection',
    projects: 'dashboard.hz.projects',
    'create-agent': 'dashboard.hz.addAgent',
  } as const
  for (const [panel, title] of Object.entries(panels)) {
    await program.goTo(`${lab}?dashboardPanel=${panel}`)
    await dialog()
      .getByRole('heading', { level: 2, name: say(title), exact: true })
      .waitFor()
    // The heading can be there before the content, so the picture waits until the dialog no longer
    // reports that it is busy.
    await dialog().getByRole('status').waitFor({ state: 'detached' })
    await program.look(`home-${panel}`)
  }
  await program.goTo(`${HOME}?dashboardPanel=gates`)
  await dialog().getByRole('article').first().waitFor()
  await program.look('home-gates-waiting')
  await program.goTo(`${HOME}?dashboardPanel=import-project`)
  await dialog().getByRole('textbox').waitFor()
  await program.look('home-import')
})

it('shows at once what another window changes, also while events stream in', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const marc = await visit(program.cloud, 'marc')
  // Takes two missions that are in progress in this workspace, not in the trash and not tied to a
  // card. The test blocks one in quiet and one amid noise, so both have to exist.
  const [first, second] = cockpitMissions(program.cloud.cloud).filter(
    ({ workspaceId, status, trashedAt, linkedCardId }) =>
      workspaceId === WORKSPACE && status === 'in_progress' && !trashedAt && !linkedCardId,
  )
  await program.goTo(HOME)
  await page.getByRole('button', { name: 'Team', exact: true }).click()
  const reason = (text: string) => page.getByText(text).first()
  await reason(first!.objective).waitFor()

  const block = (id: string, blockedReason: string) =>
    marc('PATCH', `${API}/pilotage/missions/${id}`, { status: 'blocked', blockedReason })
  await block(first!.id, 'The key is lost')
  await reason('The key is lost').waitFor()

  const { id } = (await marc('POST', `${API}/pilotage/todos`, { label: 'Noise' })).body as { id: string }
  let isOver = false
  const noise = (async () => {
    for (let at = 0; !isOver; at++) {
      await marc('PATCH', `${API}/pilotage/todos/${id}`, { label: `Noise ${at}` })
      await new Promise((done) => setTimeout(done, 100))
    }
  })()
  await new Promise((done) => setTimeout(done, 1500))
  await block(second!.id, 'The bridge is closed')
  await reason('The bridge is closed').waitFor()
  isOver = true
  // Lets the last change finish before the program is disposed of, and brings an error from the
  // loop into the test.
  await noise
})

it('shows nothing of one workspace in another whose figures fail', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await program.goTo(HOME)
  const known = page.getByText('Let the search forgive typos').first()
  await page.getByRole('button', { name: 'Team', exact: true }).click()
  // Has to be seen first: only then does its absence in the other workspace prove that it was
  // taken away, and not that it never loaded.
  await known.waitFor()
  program.cloud.cloud.faults.add({
    kind: 'refuse',
    status: 500,
    times: 99,
    path: '/orgs/acme/workspaces/lab/pilotage/dashboard',
  })
  await program.goTo('/o/acme/w/lab')
  await button('common.retry').waitFor()
  expect(await known.count()).toBe(0)
  await program.look('home-failed')
  // The fault is set for 99 requests, so that the page's own attempts fail too. It has to go
  // before the button is pressed.
  program.cloud.cloud.faults.clear()
  await button('common.retry').click()
  await page.getByRole('heading', { name: 'Solar sails' }).waitFor()
})

it('counts what waits for a decision, and sends one answer for two quick clicks', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const waiting = () =>
    proposals(program.cloud.cloud).filter((row) => row.workspaceId === WORKSPACE && row.status === 'pending').length
  const before = waiting()
  await program.goTo(`${HOME}?dashboardPanel=gates`)
  const asked = dialog().getByRole('article')
  await expect.poll(() => asked.count()).toBe(before)
  // Some only the owner of a computer may answer, and any may come first.
  await asked
    .getByRole('button', { name: say('approval.approve') })
    .first()
    .dblclick()
  // The count must fall by exactly one. With 5 waiting, 4 must be left: 3 would mean that the
  // second click had answered the next request, moved up into the place of the first.
  await expect.poll(() => asked.count()).toBe(before - 1)
  expect(waiting()).toBe(before - 1)
  // A second answer would have been refused.
  expect(await page.getByRole('alert').count()).toBe(0)
})

it('opens a card over the panel from which it was pressed', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  const missionOf = ({ missionId }: { missionId?: string | null }) => cockpitMissions(cloud).get(missionId ?? '')
  const todo = todos(cloud).find((one) => one.workspaceId === WORKSPACE && Boolean(missionOf(one)?.linkedCardId))!
  await program.goTo(`${HOME}?cockpitPanels=todo:${todo.id}`)
  const mission = dialog().getByRole('button', { name: missionOf(todo)!.objective })
  await mission.last().click()
  // Above the card lies what its agent asks.
  await expect.poll(() => page.getByTestId('stacked-panel').count()).toBe(3)
  expect(await dialog().count()).toBe(2)
  await page.getByTestId('stacked-panel-close').last().click()
  await expect.poll(() => dialog().count()).toBe(1)
  // A trial click makes all the checks of a real one without pressing, so it fails if something
  // still covers the button.
  await mission.last().click({ trial: true })
})

it('imports what another project was exported to, and keeps the text that was refused', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const ada = await visit(program.cloud, 'ada')
  // Keeps only the parts that two projects can have in common, so that the import can be compared
  // with its source. Whatever else the export holds is left out of the comparison.
  const exportOf = async (id: string) => {
    const { columns, cards, dependencies } = (await ada('GET', `${API}/projects/${id}/export`)).body as Record<
      string,
      unknown
    >
    return { columns, cards, dependencies }
  }
  const { body } = await ada('GET', `${API}/projects/${PROJECTS.relaunch.id}/export`)
  // The ids from before the import make the new project known as the one that is not among them,
  // whatever its name.
  const before = new Set(
    projects(program.cloud.cloud)
      .all()
      .map(({ id }) => id),
  )

  await program.goTo(`${HOME}?dashboardPanel=import-project`)
  const text = dialog().getByRole('textbox')
  // Three ways to be wrong: valid JSON that is no object, a card that is no object, and text that
  // is no JSON. Each has to end in a message.
  for (const wrong of ['null', '{"cards":[null]}', '{']) {
    await text.fill(wrong)
    await button('common.import').click()
    await dialog().getByRole('alert').waitFor()
  }
  const file = { name: 'project.json', mimeType: 'application/json' }
  const choose = (content: Buffer) => page.locator('input[type=file]').setInputFiles({ ...file, buffer: content })
  // Made in the page: the way there takes longer than the program.
  await page.locator('input[type=file]').evaluate((input: HTMLInputElement) => {
    // The files of an input can only be set to a FileList, and a DataTransfer is the way to make
    // one in the page.
    const chosen = new DataTransfer()
    chosen.items.add(new File(['x'.repeat(50_000_000)], 'large.json'))
    input.files = chosen.files
    // Setting the files from a script fires no event, so the page has to be told.
    input.dispatchEvent(new Event('change', { bubbles: true }))
  })
  await dialog().getByText(say('dashboard.importTooLarge')).waitFor()
  await choose(Buffer.from(JSON.stringify(body)))
  program.cloud.cloud.faults.add({ kind: 'refuse', status: 500, method: 'POST', path: `${API}/projects/import` })
  await button('common.import').click()
  await dialog().getByRole('alert').waitFor()
  // Pressed again without choosing the file anew: the import can succeed only if the refused text
  // is still in the field. The fault was used up by the first attempt.
  await button('common.import').click()
  await page.waitForURL(/projects\//)
  const added = projects(program.cloud.cloud)
    .all()
    .find(({ id }) => !before.has(id))!
  expect(await exportOf(added.id)).toEqual(await exportOf(PROJECTS.relaunch.id))
})

it('offers nobody what would be refused', async () => {
  program = await Program.start({ as: 'victor' })
  const { page } = program
  await program.goTo('/o/acme/w/lab')
  await page.getByText('Prism').waitFor()
  for (const panel of ['agents', 'projects', 'documents', 'gates', 'pipelines', 'ai-budget']) {
    await program.goTo(`/o/acme/w/lab?dashboardPanel=${panel}`)
    await dialog().waitFor()
    expect(await dialog().getByText(say('dashboard.newProject')).count()).toBe(0)
    expect(await dialog().getByText(say('dashboard.hz.addAgent')).count()).toBe(0)
  }
  await program.goTo('/o/acme/w/lab?dashboardPanel=create-project')
  // Waits for the content of the home before counting dialogs, since a page that is still loading
  // would have none either.
  await page.getByText('Prism').waitFor()
  await expect.poll(() => dialog().count()).toBe(0)
  expect(await page.getByText(say('dashboard.hz.addAgent')).count()).toBe(0)
})
