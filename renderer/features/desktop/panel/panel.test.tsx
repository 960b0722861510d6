/*
 * Exercises the panel against a fake bridge, first through the rendered component and then, for
 * races and folder links, through createRunnerPanel alone. The fake keeps its state in `served`
 * and `execution`: its mocks change these, and the refresh that follows an action reads them back,
 * as with a real computer. Both are set anew before each test. The project list of the shared fake
 * fails on purpose, so tests that need projects bring their own.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { LocalExecutionSnapshot } from '../../../../shared/bridge/localExecution.ts'
import {
  DEFAULT_CODEX_MODEL_CATALOG,
  DEFAULT_CODEX_PLUGIN_CATALOG,
  DEFAULT_CODEX_RUNTIME_SNAPSHOT,
  DEFAULT_LOCAL_EXECUTION_SNAPSHOT,
  DEFAULT_RUNNER_MODEL_CATALOG,
} from '../rules/defaults.ts'
import LocalRunnersPanel from './LocalRunnersPanel.tsx'
import type { LocalRunnersTabId } from './LocalRunnersTabs.tsx'
import { createRunnerPanel } from './runner-panel.ts'

/**
 * The page shows 'w' while `served` begins as 'v', so the two differ unless a test changes that.
 */
const SHOWN = { id: 'w', name: 'Studio' }

/** A computer that serves another workspace than the page shows, or none. */
let served: { id: string; name: string } | null
/**
 * Read when a snapshot is asked for, so a test may replace it before it opens the panel.
 */
let execution: LocalExecutionSnapshot

const session = () => ({ user: { id: 'ada' }, selectedWorkspace: served })
/**
 * Changes `served` as well as answering. The refresh after the switch calls `session.get`, and
 * would otherwise bring the old workspace back.
 */
const select = vi.fn(async (id: string) => {
  served = { id, name: 'Studio' }
  return session()
})
/**
 * Leaves the execution active with no interrupted run, which is what the next snapshot then
 * reports.
 */
const resumeRun = vi.fn(async () => {
  execution = { ...execution, active: true, executions: [] }
  return execution
})
/**
 * Holds just the calls that these tests reach, hence the cast. The rejecting `projects.list` gives
 * a catalogue refresh one failure while everything beside it succeeds.
 */
const desktop = {
  session: { get: async () => session() },
  workspaces: { select },
  codexRuntime: {
    snapshot: async () => DEFAULT_CODEX_RUNTIME_SNAPSHOT,
    models: async () => DEFAULT_CODEX_MODEL_CATALOG,
    plugins: async () => DEFAULT_CODEX_PLUGIN_CATALOG,
  },
  localExecution: { snapshot: async () => execution, resumeRun },
  tools: { list: async () => [] },
  repos: { list: async () => [] },
  projects: { list: () => Promise.reject(new Error('ECONNREFUSED')) },
  localRunners: {
    locations: async () => [],
    models: async () => DEFAULT_RUNNER_MODEL_CATALOG,
    getSharedModels: async () => [],
    ensureConnections: async () => ({ attempts: [] }),
  },
} as unknown as QuillonBridge

/**
 * The tab is controlled from outside, so this wrapper keeps it; without that, clicking a tab would
 * change nothing.
 */
function Panel({ own = desktop }) {
  const [tab, setTab] = useState<LocalRunnersTabId>('execution')
  const does = { onTabChange: setTab, onClose() {}, async onRefresh() {} }
  return <LocalRunnersPanel desktop={own} appWorkspace={SHOWN} tab={tab} {...does} />
}
const open = () => render(<Panel />)

beforeEach(() => {
  // Recorded calls are cleared so that "exactly once" counts within one test. The silenced
  // `console.warn` doubles as the sign that a load has failed.
  vi.clearAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  served = { id: 'v', name: 'Workshop' }
  execution = DEFAULT_LOCAL_EXECUTION_SNAPSHOT
})

it('takes the workspace of the page only when it serves none, and offers to switch otherwise', async () => {
  open()
  fireEvent.click(await screen.findByRole('button', { name: 'Switch to “Studio”' }))
  expect(select).toHaveBeenCalledExactlyOnceWith('w')
  await waitFor(() => expect(screen.queryByText('This computer works for “Workshop”.')).toBeNull())
})

it('resumes an interrupted run, which lets agents work here again', async () => {
  execution = {
    ...execution,
    executions: [{ id: 'r', missionRunId: 'run', status: 'interrupted', cardTitle: 'Mend the door' }],
  }
  open()
  fireEvent.click(await screen.findByRole('tab', { name: /^History/ }))
  fireEvent.click(await screen.findByRole('button', { name: 'Let agents work here and resume' }))
  // The run is resumed by its `missionRunId`, 'run', and not by the id 'r' of the execution.
  expect(resumeRun).toHaveBeenCalledExactlyOnceWith('run')
  fireEvent.click(screen.getByRole('tab', { name: /^Missions/ }))
  await screen.findByRole('button', { name: 'Pause' })
})

it('says what could not be read to whoever asked for it, and to nobody else', async () => {
  open()
  await screen.findByText('This computer works for “Workshop”.')
  // Waits for the failure to have happened. Without this line the missing alert would prove
  // nothing, as the projects might not have been asked for yet.
  await waitFor(() => expect(console.warn).toHaveBeenCalled())
  expect(screen.queryByRole('alert')).toBeNull()
  // The button goes through `reload`, which asks for errors to be reported, so the same failure
  // now becomes an alert.
  fireEvent.click(screen.getByRole('button', { name: 'Refresh the state of this computer' }))
  expect((await screen.findByRole('alert')).textContent).toContain('could not be read')
})

it('tells what a model server lacks, and speaks of no coding app only where there is none', async () => {
  const entry = { models: [], actions: [], capabilities: {} }
  const missing = { ...entry, provider: 'codex', state: 'missing', lastError: 'Codex was not found.' }
  const lmStudio = { ...entry, provider: 'lmstudio', state: 'needs_setup', lastError: 'LM Studio has no model.' }
  // `models` reads this variable when called, so assigning it between the two renders changes what
  // the second panel finds.
  let providers = [missing, lmStudio]
  const localRunners = {
    ...desktop.localRunners,
    locations: async () => [{ provider: 'codex', state: 'missing', commands: [], searched: [] }],
    models: async () => ({ models: [], providers, error: 'All of it.' }),
  }
  const own = { ...desktop, localRunners } as unknown as QuillonBridge
  const { unmount } = render(<Panel own={own} />)
  await screen.findByText(lmStudio.lastError)
  unmount()
  providers = [missing]
  render(<Panel own={own} />)
  await screen.findByText(/^No coding app found here/)
})

it('offers no project of the workspace that the page showed before', async () => {
  const project = { id: 'p', name: 'Shop' }
  const list = async () => [project]
  const panel = createRunnerPanel({ ...desktop, projects: { list } } as QuillonBridge, SHOWN, async () => {})
  await panel.refresh()
  expect(panel.state.get().projects).toEqual([project])
  // Deliberately not awaited. Everything up to its first await has already run, so this refresh
  // holds on to workspace 'w' while the panel moves to 'v'.
  const late = panel.refresh()
  panel.enterWorkspace({ id: 'v', name: 'Workshop' })
  // Entering the workspace empties the list at once; the check after `late` shows that the old
  // answer does not fill it again.
  expect(panel.state.get().projects).toEqual([])
  await late
  expect(panel.state.get().projects).toEqual([])
})

it('has a folder that was moved work for its project again, and no other one', async () => {
  // Two projects are needed: with a single one, addRepository links the new folder to it without
  // asking whether a folder was moved.
  const [shop, site] = [
    { id: 'p', name: 'Shop' },
    { id: 'q', name: 'Site' },
  ]
  const link = { workspaceId: 'w', projectId: shop.id, projectName: shop.name }
  const git = { githubFullNames: ['acme/shop'] }
  // The only folder of the shop, gone from the disk but still linked, which makes the shop a
  // candidate for a moved folder.
  const lost = { id: 'old', name: 'shop', git, exists: false, projectLinks: [link] }
  const listed: object[] = [lost]
  // The disk with the shop may only be unplugged.
  const added = vi.fn(async () => ({ id: 'new', name: 'notes', git: { githubFullNames: [] as string[] } }))
  const linkProject = vi.fn(async () => [lost, { ...lost, id: 'new', exists: true }])
  const panel = createRunnerPanel(
    {
      ...desktop,
      projects: { list: async () => [shop, site] },
      repos: { list: async () => listed, add: added, linkProject },
      localRunners: { ...desktop.localRunners, sync: async () => {} },
    } as unknown as QuillonBridge,
    SHOWN,
    async () => {},
  )
  await panel.refresh()
  await panel.addRepository()
  // 'notes' shares neither the name 'shop' nor a remote with the lost folder, so nothing is
  // linked.
  expect(linkProject).not.toHaveBeenCalled()
  // The name differs here too, but the remote 'acme/shop' is shared, and one match is enough.
  added.mockResolvedValue({ id: 'new', name: 'new-shop', git })
  await panel.addRepository()
  expect(linkProject).toHaveBeenCalledExactlyOnceWith('new', link)
  // Now the shop has a folder that exists, so a further folder like it no longer counts as moved
  // and the number of links stays at one.
  listed.push({ ...lost, id: 'new', exists: true })
  await panel.refresh()
  await panel.addRepository()
  expect(linkProject).toHaveBeenCalledOnce()
})
