/*
 * Drives the tool-access editor and its dialog through the rendered page, with the two API modules
 * replaced by fakes in memory. The fakes write what they are sent into the shared cloud object,
 * and tests use the same object to make a save fail or a new profile appear. Timers are fake, so a
 * test has to call pass before it looks at the outcome of a load, a save or a delay. Most elements
 * are found by their translated labels, not by test ids.
 */
import { act, fireEvent, render, screen, within } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Agent } from '../../../api/agents.ts'
import type { ToolAccessProfile, ToolCatalog, ToolCatalogTool } from '../../../api/tool-access.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { loadTexts, text } from '../../../core/i18n.ts'
import { createSafeToolAccessPolicy } from '../../../../shared/tool-access/policy.ts'
import { applySimpleAccessPreset } from '../../../../shared/tool-access/presets.ts'
import { EditorDialog } from './EditorDialog.tsx'
import { ToolAccessEditor, type ToolAccessEditorProps } from './ToolAccessEditor.tsx'

// Has to finish before the first test, since helpers such as preset build their queries from the
// loaded texts.
await loadTexts('tool-access')

/**
 * Each tool belongs to the capability board and is an act tool, so one level picked for that
 * capability concerns all four.
 */
const tool = (id: string): ToolCatalogTool => ({
  id,
  name: id,
  description: id,
  capabilityId: 'board',
  category: 'write',
  riskLevel: 'sensitive',
  accessLevel: 'act',
  fidelity: 'exact',
  securitySignature: id,
  supportsApprovalReplay: true,
  availability: { role: true, plugin: true, provider: true, machine: true },
})
const catalog: ToolCatalog = {
  baselineRevision: 'r1',
  tools: ['one', 'two', 'three', 'four'].map(tool),
  capabilities: [{ id: 'board', group: 'workspace', name: 'Board', readCount: 0, actionCount: 4 }],
  reviewRequired: [],
  approvalChannel: 'inbox',
  context: {},
}
const safe = createSafeToolAccessPolicy(catalog)
/**
 * Shared by all tests and handed out by the fake API as it is. A test that changes a field must
 * put it back, as beforeEach resets only cloud.
 */
const trusted: ToolAccessProfile = {
  id: 'p',
  name: 'Trusted',
  description: '',
  revision: 3,
  linkedAgentCount: 1,
  policy: applySimpleAccessPreset(safe, catalog, 'all'),
}
const agent = {
  id: 'a',
  userId: 'u',
  slug: 'scout',
  name: 'Scout',
  status: 'active',
  isSystem: false,
  autonomyMode: 'supervised',
} as Agent

/**
 * Vitest moves vi.mock calls above the imports, so state that the mocks share with the tests is
 * made with vi.hoisted to exist early enough.
 */
const cloud = vi.hoisted(() => ({
  impacts: 0,
  sent: [] as object[],
  refusal: undefined as Error | undefined,
  isNewThere: false,
}))
// The fakes read catalog only when they are called, not when this factory runs, which may be
// before that constant has its value.
vi.mock('../../../api/tool-access.ts', () => ({
  getToolAccessCatalog: async () => catalog,
  listToolAccessProfiles: async () => ({
    profiles: cloud.isNewThere ? [trusted, { ...trusted, id: 'new' }] : [trusted],
  }),
  // Counts its calls, so that a test can tell how many previews a row of changes has caused.
  getToolAccessProfileImpact: async () => {
    cloud.impacts++
    return { linkedAgentCount: 1, summary: { allow: 1, ask: 0, deny: 3 }, agents: [], runners: [] }
  },
  updateToolAccessProfile: async (_org: string, _ws: string, _id: string, changes: object) => {
    // Recorded before the possible throw, so a refused save can still be checked in cloud.sent.
    cloud.sent.push(changes)
    if (cloud.refusal) throw cloud.refusal
    return { ...trusted, ...changes, revision: 4 }
  },
}))
vi.mock('../../../api/agents.ts', () => ({
  listAgents: async () => [],
  updateAgent: async (_org: string, _ws: string, _id: string, changes: object) => {
    cloud.sent.push(changes)
    return { ...agent, ...changes }
  },
}))

beforeEach(() => {
  sessionStorage.clear()
  vi.useFakeTimers()
  // Assigned into the same object because the mocks hold on to it; sent gets a new array, so
  // nothing recorded by an earlier test remains.
  Object.assign(cloud, { impacts: 0, sent: [], refusal: undefined, isNewThere: false })
  Element.prototype.scrollTo = () => {}
})
afterEach(() => void vi.useRealTimers())

/**
 * Moves the fake clock inside act, so React has applied the updates by the time it resolves. With
 * 0 it runs only what is due now and lets settled promises go on.
 */
const pass = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms))
/**
 * The given props come last and so override the defaults, such as the modal presentation. The
 * returned unmount lets a test leave the editor and open it again.
 */
async function open(props: Partial<ToolAccessEditorProps>) {
  const { unmount } = render(
    <NotificationProvider>
      <ToolAccessEditor orgSlug="acme" wsSlug="main" canManage presentation="modal" {...props} />
    </NotificationProvider>,
  )
  await pass()
  return unmount
}
const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name })
/**
 * Matches only the start of the button's name, as more text may follow the title.
 */
const preset = (name: 'none' | 'read') => button(new RegExp(`^${text(`agent.toolAccess.simplePreset.${name}`)}`))

it('previews a profile once for several quick changes, and keeps the draft of a refused save', async () => {
  await open({ profileManager: true, presentation: 'page' })
  // The count is taken after this wait, so previews asked for on opening stay out of the
  // comparison.
  await pass(300)
  const before = cloud.impacts
  const group = screen.getByRole('group', { name: text('agent.toolAccess.capabilityPresentation.work.title') })
  const levels = within(group).getAllByRole('button')
  // Five picks, 100 ms apart, ending on the first level. Save is still disabled 100 ms after the
  // last one, and 300 ms later exactly one more preview has been asked for.
  for (const at of [0, 1, 2, 1, 0]) {
    fireEvent.click(levels[at]!)
    await pass(100)
  }
  const save = button(text('agent.toolAccess.saveProfile'))
  expect(save.disabled).toBe(true)
  await pass(300)
  expect(cloud.impacts).toBe(before + 1)
  cloud.refusal = new Error('TOOL_ACCESS_PROFILE_REVISION_CONFLICT')
  fireEvent.click(save)
  await pass()
  expect(screen.getByRole('alert').textContent).toBe(text('api.toolAccess.revisionConflict'))
  // The revision is the one the profile was loaded with, and board is none because the last pick
  // was the first level. The checks around it show that the refusal leaves both the pick and the
  // unsaved mark in place.
  expect(cloud.sent).toMatchObject([{ expectedRevision: 3, policy: { capabilityLevels: { board: 'none' } } }])
  expect(levels[0]!.getAttribute('aria-pressed')).toBe('true')
  screen.getByText(text('agent.toolAccess.dirty'))
})

it('has the unsaved draft of a profile again when people come back, unless it was thrown away or saved since', async () => {
  const page = { profileManager: true, presentation: 'page' } as const
  const isPressed = () => preset('read').getAttribute('aria-pressed')
  const leave = await open(page)
  fireEvent.click(preset('read'))
  // Unmounts without saving; the next opening must show the same pressed preset and the unsaved
  // mark.
  leave()
  const leaveAgain = await open(page)
  expect(isPressed()).toBe('true')
  screen.getByText(text('agent.toolAccess.dirty'))
  fireEvent.click(button(text('agent.toolAccess.refresh')))
  fireEvent.click(button(text('agent.toolAccess.discardConfirm')))
  await pass()
  expect(isPressed()).toBe('false')

  fireEvent.click(preset('read'))
  leaveAgain()
  // A higher revision stands for a save made while the editor was closed, after which the old
  // draft must not come back. It is lowered again once the editor has loaded, because other tests
  // rely on 3.
  trusted.revision++
  await open(page)
  trusted.revision--
  expect(isPressed()).toBe('false')
})

it('an exception decides about single tools only, and can be dropped', async () => {
  // The profile's policy with its decisions replaced by a single deny for two. While it stands,
  // the presets are disabled.
  const exception = { ...trusted.policy, decisions: { two: 'deny' as const } }
  const onDirtyChange = vi.fn<(isDirty: boolean) => void>()
  await open({ agent: { ...agent, toolAccessProfileId: 'p', toolAccessPolicy: exception }, onDirtyChange })
  expect(preset('read').disabled).toBe(true)
  fireEvent.click(button(text('agent.toolAccess.useProfileBase')))
  // Closing now would leave the exception in place.
  expect(onDirtyChange).toHaveBeenLastCalledWith(true)
  fireEvent.click(button(text('common.save')))
  await pass()
  // The null has to be sent: it is what removes the agent's own policy, while the profile id stays
  // the same.
  expect(cloud.sent).toEqual([{ toolAccessProfileId: 'p', toolAccessPolicy: null }])
})

it('keeps the typed name of a new profile from one view to the next', async () => {
  await open({ agent })
  // Looked up anew on each call, since the other view may render a different input element.
  const field = () => screen.getByRole<HTMLInputElement>('textbox', { name: text('agent.toolAccess.profileName') })
  fireEvent.change(field(), { target: { value: 'Night shift' } })
  fireEvent.click(screen.getByRole('tab', { name: text('agent.toolAccess.viewMode.expert') }))
  expect(field().value).toBe('Night shift')
})

it('starts from the tools of an agent that has only a plain list', async () => {
  await open({ agent: { ...agent, tools: ['one', 'three'] } })
  // Saved without any edit, so the allow for one and three can come only from the agent's plain
  // list.
  fireEvent.click(button(text('common.save')))
  await pass()
  expect(cloud.sent).toMatchObject([
    { toolAccessPolicy: { mode: 'custom', decisions: { one: 'allow', three: 'allow' } } },
  ])
})

it('takes keys for the tool that they moved to, not for one under a resting mouse or in another view', async () => {
  await open({ agent: { ...agent, toolAccessPolicy: trusted.policy }, initialViewMode: 'expert' })
  const list = screen.getByRole('list', { name: text('agent.toolAccess.exceptions') })
  // Nothing is laid out in a test DOM, so the list is given a box of 400 by 500 for code that
  // measures it.
  vi.spyOn(list, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 400, 500))
  // Items without an id are left out, so the rows match the four tools by index.
  const rows = within(list)
    .getAllByRole('listitem')
    .filter(({ id }) => id)
  const decisions = () => rows.map((row) => row.querySelector('[aria-pressed="true"]')?.textContent)
  fireEvent.keyDown(list, { key: 'ArrowDown' })
  fireEvent.keyDown(list, { key: 'ArrowDown' })
  // The list moved below the pointer.
  fireEvent.pointerMove(rows[0]!, { movementX: 0, movementY: 0 })
  // Two presses of the arrow lead from the first row to the third, so d must switch off index 2.
  // The pointer event on the first row had no movement and must not draw the key there.
  fireEvent.keyDown(list, { key: 'd' })
  const [allow, off] = [text('agent.toolAccess.decisionAllowShort'), text('agent.toolAccess.decisionDenyShort')]
  expect(decisions()).toEqual([allow, allow, off, allow])
  fireEvent.click(screen.getByRole('tab', { name: text('agent.toolAccess.viewMode.easy') }))
  fireEvent.keyDown(preset('none').closest('[data-tool-access]')!, { key: 'd' })
  fireEvent.click(screen.getByRole('tab', { name: text('agent.toolAccess.viewMode.expert') }))
  expect(decisions()).toEqual([allow, allow, off, allow])
})

it('stays open when what was saved in an earlier opening ends', async () => {
  let end = () => {}
  // The save stays pending until the test calls end, which leaves time to close the dialog and
  // open it again.
  const saveAgent = () => new Promise<Agent>((resolve) => (end = () => resolve(agent)))
  const onClose = vi.fn()
  const dialog = (isOpen: boolean) => (
    <NotificationProvider>
      <EditorDialog
        orgSlug="acme"
        wsSlug="main"
        canManage
        agent={agent}
        saveAgent={saveAgent}
        isOpen={isOpen}
        onClose={onClose}
      />
    </NotificationProvider>
  )
  const { rerender } = render(dialog(true))
  await pass()
  fireEvent.click(preset('none'))
  fireEvent.click(button(text('common.save')))
  rerender(dialog(false))
  await pass(500)
  rerender(dialog(true))
  await pass(500)
  fireEvent.click(preset('read'))
  // Ends the save of the first opening while the second already has a pick of its own. It may
  // neither close the dialog nor replace that pick.
  end()
  await pass()
  expect(onClose).not.toHaveBeenCalled()
  expect(preset('read').getAttribute('aria-pressed')).toBe('true')
})

it('allows nothing again that somebody else has forbidden since the editor opened', async () => {
  const sent: unknown[] = []
  const editor = (now: Agent) => (
    <NotificationProvider>
      <ToolAccessEditor
        orgSlug="acme"
        wsSlug="main"
        canManage
        presentation="modal"
        agent={now}
        saveAgent={async (changesOf) => {
          // saveAgent gets a function, not finished changes, so they are worked out from the agent
          // as it is when saving. After the rerender that agent holds the deny for two.
          sent.push(changesOf(now))
          // Only the answer gets lost.
          throw new Error('down')
        }}
      />
    </NotificationProvider>
  )
  const { rerender } = render(editor({ ...agent, toolAccessPolicy: trusted.policy }))
  await pass()
  // The record is read again with each return to the window, the draft isn't.
  rerender(editor({ ...agent, toolAccessPolicy: { ...trusted.policy, decisions: { two: 'deny' } } }))
  const saved = { toolAccessPolicy: { mode: 'all', decisions: { two: 'deny' } } }
  // The first press fails, so the second works the changes out again; both must still carry the
  // deny.
  for (const times of [1, 2]) {
    fireEvent.click(button(text('common.save')))
    // oxlint-disable-next-line no-await-in-loop -- one press after the other
    await pass()
    expect(sent).toMatchObject(Array(times).fill(saved))
  }
})

it('leaves an agent the profile that somebody has made and given to it since the editor opened', async () => {
  const saveAgent = vi.fn(async (changesOf: (newest: Agent) => object) => {
    // The editor was opened with the profile p, but the newest agent handed to changesOf already
    // has new, and that one must be kept.
    cloud.sent.push(changesOf({ ...agent, toolAccessProfileId: 'new' }))
    return agent
  })
  await open({ agent: { ...agent, toolAccessProfileId: 'p' }, saveAgent })
  // The editor has loaded its profiles by now, so only a list fetched from here on contains new.
  cloud.isNewThere = true
  fireEvent.click(button(text('common.save')))
  await pass()
  expect(cloud.sent).toEqual([{ toolAccessProfileId: 'new', toolAccessPolicy: null }])
})
