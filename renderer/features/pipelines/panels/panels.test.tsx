/*
 * Tests the panels of the pipeline editor through what people see and do: controls are found by
 * role and visible words, then clicked or typed into. `open` renders `Panel`, which plays the
 * editor: it keeps steps and start settings in React state and hands them to `PipelinePanel` as
 * its host. With each render it also copies them into `held`, where the tests read what an edit
 * led to, mostly through `stored`.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { describe, expect, it } from 'vitest'
import {
  DEFAULT_PIPELINE_DEFINITION,
  type AgentExecutionStep,
  type PipelineStartConfig,
  type PipelineStep,
} from '../../../api/pipeline-steps.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { PanelStackProvider } from '../../../contexts/panel-stack.tsx'
import { i18nReady, loadTexts } from '../../../core/i18n.ts'
import { deletePipelineSteps } from '../model/edits.ts'
import type { Steps } from '../model/links.ts'
import type { Integrations, PanelHost } from './host.ts'
import { PipelinePanel } from './PipelinePanel.tsx'

// The texts have to be there before anything is drawn, since the tests look for controls by their
// words.
await i18nReady
await loadTexts('pipelines')

/**
 * An integration that has answered and has nothing to tell. It isn't loading, so panels don't stop
 * at a message that they are still checking.
 */
const nothing = { value: null, isLoading: false, error: null }
const integrations: Integrations = {
  discord: nothing,
  email: nothing,
  x: nothing,
  conversations: { ...nothing, value: [] },
}

/** What the editor holds after all that was done in the panel. */
const held: { steps: Steps; startConfig: PipelineStartConfig } = { steps: [], startConfig: DEFAULT_PIPELINE_DEFINITION }

/**
 * What a test may vary; the rest of the host is fixed in `Panel`.
 */
interface Setup {
  steps?: PipelineStep[]
  inputs?: PipelineStartConfig['inputs']
  type?: string
  id?: string
  canEdit?: boolean
  x?: Integrations['x']
}

/**
 * What isn't named here ends up in `setup` and is spread over the integrations. That is right for
 * `x`; another field added to `Setup` has to be taken out by name, or it would land there too.
 */
function Panel({ steps: first = [], inputs = [], type = 'pipeline_step', id = '0', canEdit = true, ...setup }: Setup) {
  const [steps, setSteps] = useState<Steps>(first)
  const [startConfig, setStart] = useState<PipelineStartConfig>({ ...DEFAULT_PIPELINE_DEFINITION, inputs })
  // Changes the shared object in place during rendering, so after an awaited action the tests see
  // the state of the latest render. The next test's first render overwrites both fields.
  Object.assign(held, { steps, startConfig })
  const host: PanelHost = {
    orgSlug: 'acme',
    wsSlug: 'studio',
    steps,
    startConfig,
    stepDisplayOrder: new Map(steps.map((_, index) => [index, index + 1])),
    canEdit,
    agents: [{ id: 'quill', name: 'Quill' }],
    members: [
      { id: 'ada', name: 'Ada', email: 'ada@acme.example' },
      { id: 'leo', name: 'Leo', email: 'leo@acme.example' },
    ],
    integrations: { ...integrations, ...setup },
    // A state setter that gets a function passes it the newest steps, as `Edit` demands. `act` and
    // `within` are ignored, so these tests say nothing about undoing.
    onChange: (change) => setSteps(change),
    onStartConfigChange: (change) => setStart(change),
    // The index is applied to the newest steps. Called twice with 0, it would delete the first
    // step and then the one that moved up into its place.
    onDeleteStep: (index) => setSteps((newest) => deletePipelineSteps(newest, new Set([index]))),
    onConfigureStart() {},
    onShowStep() {},
    onHighlightNode() {},
    draftSaving: false,
    draftSaveError: false,
    hasUnsavedChanges: false,
    onRetryDraftSave() {},
  }
  return <PipelinePanel entry={{ type, id }} host={host} />
}

/**
 * Each call gets its own `QueryClient`, so no cached answer passes from one test to the next. The
 * user it returns has to be awaited at every action.
 */
function open(setup: Setup) {
  render(
    <QueryClientProvider client={new QueryClient()}>
      <NotificationProvider>
        <PanelStackProvider>
          <Panel {...setup} />
        </PanelStackProvider>
      </NotificationProvider>
    </QueryClientProvider>,
  )
  return userEvent.setup()
}
type User = ReturnType<typeof open>

/**
 * The options are drawn only after the click, so the second lookup waits for them with
 * `findByRole`.
 */
async function choose(user: User, label: RegExp, option: RegExp) {
  await user.click(screen.getByRole('button', { name: label }))
  await user.click(await screen.findByRole('option', { name: option }))
}
/** What a select says. */
const shown = (label: RegExp) => screen.getByRole('button', { name: label }).textContent
const showTab = (user: User, name: RegExp) => user.click(screen.getByRole('tab', { name }))
/**
 * Going through JSON drops keys whose value is undefined. A field that an edit has set to
 * undefined is then truly absent, which `not.toHaveProperty` relies on. The index is that of the
 * step in `held`.
 */
const stored = <Step extends PipelineStep>(index = 0) => JSON.parse(JSON.stringify(held.steps[index])) as Step

describe('a step of an agent', () => {
  it('forgets the agent with the mode that named it', async () => {
    const user = open({ steps: [{ type: 'agent_execution', agentId: 'quill' }] })
    expect(shown(/^Agent/)).toBe('Quill')
    await choose(user, /Who does it/, /The agent of the card/)
    // `toEqual` compares the whole step, so an `agentId` left over from the old mode would fail
    // here.
    expect(stored()).toEqual({ type: 'agent_execution', agentMode: 'assigned_agent' })
  })

  it('shows a template as long as its words stand as they were', async () => {
    const user = open({ steps: [{ type: 'agent_execution', objective: '' }] })
    await choose(user, /Template/, /Write a summary/)
    expect(shown(/Template/)).toBe('Write a summary')
    // One added space is enough to make the words somebody's own.
    await user.type(screen.getByRole('textbox', { name: 'Objective' }), ' ')
    expect(shown(/Template/)).toBe('Own words')
  })

  // user-event reads '{' as the start of a key name, and '{{' types a single brace. So '{{"a": 1}'
  // arrives as '{"a": 1}', and four braces arrive as two. A text that doesn't fit its type yet,
  // such as 'a lot' for a number or JSON without its end, is stored as the text itself.
  it.each([
    ['number', '1.5', 1.5],
    ['number', '1.50', 1.5],
    ['number', 'a lot', 'a lot'],
    ['json', '{{"a": 1}', { a: 1 }],
    ['json', '{{"a": ', '{"a": '],
    ['boolean', '{{{{inputs.sure}}', '{{inputs.sure}}'],
  ] as const)('keeps the %s default %s as it is typed', async (type, typed, value) => {
    const variable = { id: 'v', name: 'score', type, description: '' }
    const user = open({ steps: [{ type: 'agent_execution', outputVariables: [variable] }] })
    await showTab(user, /Variables/)
    const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Default' })
    await user.type(field, typed)
    // Undoes the doubled braces to get what was really typed. The field must still say '1.50'
    // although 1.5 is stored.
    expect(field.value).toBe(typed.replaceAll('{{', '{'))
    expect(stored<AgentExecutionStep>().outputVariables?.[0]?.defaultValue).toEqual(value)
  })

  it('says what is wrong with the names of its variables', async () => {
    // Each name stands for one case, in the order of `words` below: a reserved name, two that are
    // the same once spaces are trimmed, one that belongs to a readonly input, and one whose input
    // is a number while the variable is text. The last is empty and must not be taken for a
    // duplicate or a reserved name.
    const names = ['card', 'a', ' a', 'tone', 'size', '']
    const outputVariables = names.map((name, at) => ({ id: `${at}`, name, type: 'text', description: '' }) as const)
    const input = { description: '', required: true, mutability: 'readonly' } as const
    const user = open({
      steps: [{ type: 'agent_execution', outputVariables }],
      inputs: [
        { ...input, id: 't', key: 'tone', name: 'Tone', type: 'text' },
        { ...input, id: 's', key: 'size', name: 'Size', type: 'number', mutability: 'mutable' },
      ],
    })
    await showTab(user, /Variables/)
    const said = screen.getAllByRole('listitem').map((row) => row.textContent)
    const words = [/such as card/, /same name/, /same name/, /steps can’t change/, /another type: Number/]
    // Rows and patterns are matched by position, so a change to `names` needs the same change in
    // `words`.
    words.forEach((word, at) => expect(said[at]).toMatch(word))
    expect(said[5]).not.toMatch(/same name|Names such/)
    await user.click(screen.getByRole('button', { name: 'Add' }))
    // Six variables are there already, so the new one is the seventh.
    expect(stored<AgentExecutionStep>().outputVariables?.at(-1)?.name).toBe('variable7')
  })
})

it('lets people take out an approver who has left', async () => {
  // The members of the host are ada and leo, which makes zoe the one who has left.
  const user = open({ steps: [{ type: 'approval_gate', approverIds: ['zoe', 'ada'] }] })
  await user.click(screen.getByRole('button', { name: /No longer a member/ }))
  expect(stored()).toMatchObject({ approverIds: ['ada'] })
})

it('makes another action of a step, whose name follows unless somebody chose it', async () => {
  const user = open({ steps: [{ type: 'action', label: '', targetColumnIntent: 'done', order: 3 }] })
  await choose(user, /What happens/, /Add a label/)
  // The whole step is compared: `targetColumnIntent` and `order` belonged to the old action and
  // have to be gone. The empty `label` has taken the name of the new action.
  expect(stored()).toEqual({ type: 'action', label: 'Add a label', actionType: 'add_label', createIfMissing: false })
  await user.type(screen.getByRole('textbox', { name: 'Label' }), 'Hello world')
  expect(stored()).toMatchObject({ labelName: 'Hello world' })
})

describe('a condition', () => {
  it('begins with what is compared, and turns simple once it is one of the ready-made ones', async () => {
    const user = open({
      steps: [{ type: 'condition', conditionSource: 'legacy', field: '', operator: 'eq', value: '' }],
    })
    expect(screen.getByText('Choose what is compared')).toBeTruthy()
    await choose(user, /Result/, /Confidence/)
    // Picking the field also fills in the value 'high', and that completes a ready-made condition.
    // The simple select can then name it.
    expect(stored()).toMatchObject({ field: 'summary.confidence', operator: 'eq', value: 'high' })
    expect(shown(/Choose a condition/)).toBe('The agent is sure')
  })

  it('turns simple each time that it becomes a ready-made one', async () => {
    const user = open({
      steps: [{ type: 'condition', field: 'summary.confidence', operator: 'eq', value: 'high' }],
    })
    await user.click(screen.getByRole('button', { name: /Expert/ }))
    // Leaves the ready-made condition and comes back to it. The patterns are anchored because /is/
    // alone would match 'is not' as well.
    await choose(user, /Comparison/, /^is not$/)
    await choose(user, /Comparison/, /^is$/)
    expect(shown(/Choose a condition/)).toBe('The agent is sure')
  })

  it('compares days with days', async () => {
    const input = { id: 'd', key: 'day', name: 'Day', description: '', required: true } as const
    const user = open({
      steps: [{ type: 'condition' }],
      inputs: [{ ...input, type: 'date', mutability: 'readonly' }],
    })
    await choose(user, /Look at/, /A variable/)
    // The pipeline has one input, so choosing variables as the source picks it at once, in both
    // fields.
    expect(stored()).toMatchObject({ conditionVariable: 'inputs.day', field: 'inputs.day' })
    await user.click(screen.getByRole('button', { name: /Comparison/ }))
    // Waits until the options are drawn. Only then does the missing 'contains' below prove
    // anything, as an unopened list would lack it too.
    expect((await screen.findAllByRole('option')).map(({ textContent }) => textContent)).toContain('is before')
    expect(screen.queryByRole('option', { name: 'contains' })).toBeNull()
  })
})

it('keeps a thread of several lines while it is written', async () => {
  // Type and id have to name the same channel, or `channelPanelStepIndex` finds no step.
  const user = open({ steps: [{ type: 'notification', xMode: 'thread' }], type: 'pipeline_x_notification', id: 'x:0' })
  const field = screen.getByRole<HTMLTextAreaElement>('textbox', { name: /Thread/ })
  await user.type(field, 'Hello world {Enter}{Enter}Second post')
  // The field keeps the space at the end and the empty line, while the stored list has trimmed the
  // one and dropped the other. Drawing the field from the stored list would lose both.
  expect(field.value).toBe('Hello world \n\nSecond post')
  expect(stored()).toMatchObject({ xThreadItems: ['Hello world', 'Second post'] })
})

it('posts on X only from an account that somebody agreed to, where there are several', async () => {
  const accounts = ['acme', 'ada'].map((username) => ({ accountId: `x-${username}`, username, needsAttention: false }))
  // Two accounts, no active one and no id in the step: `xAccountOf` finds nothing, so the first
  // account is only proposed.
  const status = { installed: true, enabled: true, configured: true, activeAccountId: null, accounts }
  const user = open({
    steps: [{ type: 'notification', channels: ['x'] }],
    type: 'pipeline_x_notification',
    id: 'x:0',
    x: { ...nothing, value: status as unknown as NonNullable<Integrations['x']['value']> },
  })
  expect(shown(/Account/)).toBe('@acme')
  // Showing the proposal must not store it. The id appears in the step only after the button is
  // pressed.
  expect(stored()).not.toHaveProperty('xAccountId')
  await user.click(screen.getByRole('button', { name: 'Use @acme' }))
  expect(stored()).toMatchObject({ xAccountId: 'x-acme' })
  expect(screen.getByText('Posts as @acme')).toBeTruthy()
})

it('deletes one step a double click', async () => {
  const user = open({
    steps: [
      { type: 'loop', label: 'a' },
      { type: 'loop', label: 'b' },
    ],
  })
  await showTab(user, /Advanced/)
  // The first click deletes 'a', and 'b' moves up to index 0 under the same pointer. The second
  // click must not reach it.
  await user.dblClick(screen.getByRole('button', { name: 'Delete' }))
  expect(held.steps.map(({ label }) => label)).toEqual(['b'])
})

it('shows what leads to a step and where it goes on', async () => {
  // Steps 0 and 1 lead to step 2, and step 2 leads back to 0. The targets 9 and 7 name no step, as
  // there are only three.
  const steps: PipelineStep[] = [
    { type: 'action', label: 'First', nextSteps: [2], _isStartTarget: true },
    { type: 'condition', label: 'Fine?', onTrue: 2, onFalse: 9 },
    { type: 'loop', label: 'Again', onLoopSteps: [0, 7], incomingMode: 'first_n' },
  ]
  const user = open({ steps, id: '2' })
  await showTab(user, /Flow\s*3/)
  // The host numbers steps from 1, so the step at index 0 is shown as 1.
  expect(screen.getByRole('button', { name: /1\s*First/ })).toBeTruthy()
  expect(screen.getByText('Not linked')).toBeTruthy()
  const limit = screen.getByRole('textbox', { name: 'How many' })
  await user.clear(limit)
  // {Tab} takes the focus out of the field before the stored limit is read.
  await user.type(limit, '2{Tab}')
  expect(stored(2)).toMatchObject({ incomingLimit: 2 })
})

describe('the start', () => {
  const user = { description: '', required: true } as const
  const role = { ...user, id: 'r', key: 'writer', name: 'Writer', type: 'agent', source: 'manual' } as const
  const size = { ...user, id: 's', key: 'size', name: 'Size', type: 'number', mutability: 'readonly' } as const
  // Spread into `open`, this shows the start with one question for an agent and one for a number,
  // in that order.
  const start = { type: 'pipeline_start', id: '__start__', inputs: [role, size] }

  it('takes the name of a new question as it is typed, and makes no second one at its spaces', async () => {
    const user = open({ type: 'pipeline_start' })
    for (const [button, name] of [
      ['Ask for an agent', 'Who writes it'],
      ['Ask for a value', 'Name of the shop'],
    ]) {
      await user.click(screen.getByRole('button', { name: button }))
      // Typed without clicking a field, so the new question has to take the focus by itself. If
      // the focus stayed on the button, the spaces in the name would press it and add more
      // questions.
      await user.keyboard(name!)
    }
    expect(held.startConfig.inputs.map(({ name }) => name)).toEqual(['Who writes it', 'Name of the shop'])
  })

  it('keeps a question that a step still uses, and says where', async () => {
    // The step refers to the question by its id 'r', not by its key or name.
    const steps: PipelineStep[] = [{ type: 'agent_execution', agentMode: 'context_input', contextInputId: 'r' }]
    const person = open({ ...start, steps })
    await person.click(screen.getByRole('button', { name: 'Delete “Writer”' }))
    expect(screen.getByRole('alert').textContent).toContain('still used 1 time')
    expect(screen.getByRole<HTMLButtonElement>('button', { name: /^Type/ }).disabled).toBe(true)
    await person.click(screen.getByRole('button', { name: 'Delete “Size”' }))
    // 'Writer' is still there after the refused deletion, while 'Size', which no step uses, is
    // gone.
    expect(held.startConfig.inputs).toEqual([role])
  })

  it('takes a number as people write it, and nothing of it into another type', async () => {
    const person = open(start)
    await person.click(screen.getByRole('button', { name: /^Size/ }))
    const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Default' })
    await person.type(field, '1.5')
    // The field holds text and the settings hold a number, so both are checked together.
    expect([field.value, held.startConfig.inputs[1]]).toEqual(['1.5', { ...size, defaultValue: 1.5 }])
    await person.type(field, ' or so')
    expect(screen.getByText('This is not a number yet.')).toBeTruthy()
    await choose(person, /^Type/, /Text/)
    // The default typed for the number must not follow into the text type: the question equals the
    // first one but for its type.
    expect(held.startConfig.inputs[1]).toEqual({ ...size, type: 'text' })
    await person.click(screen.getByRole('button', { name: 'Move up' }))
    expect(held.startConfig.inputs.map(({ id }) => id)).toEqual(['s', 'r'])
  })

  it('tells the agents what it asked for', async () => {
    const person = open(start)
    await showTab(person, /Instructions/)
    await person.type(screen.getByRole('textbox', { name: 'Shared instructions' }), 'For ')
    await person.click(screen.getByRole('button', { name: '{{inputs.size}}' }))
    // Typed wherever the focus is, so the click on the variable has to put it back into the text,
    // behind what was inserted.
    await person.keyboard('!')
    expect(held.startConfig.sharedAgentInstructions).toBe('For {{inputs.size}}!')
    await person.click(screen.getByRole('button', { name: 'How it reads' }))
    // In the readable version the placeholder is replaced by the name of the question.
    expect(screen.getByText('For Size!')).toBeTruthy()
  })
})

it.each<PipelineStep>([
  { type: 'agent_execution', objective: 'Read {{card.title}}', outputVariables: [] },
  { type: 'approval_gate', approverIds: ['ada'] },
  { type: 'condition', conditionSource: 'variable', conditionVariable: 'variables.a' },
  { type: 'notification', channels: ['email'], message: 'Done' },
  { type: 'action', actionType: 'assign_card', assigneeUserIds: ['leo'] },
  { type: 'loop' },
])('shows $type to whoever may only read, without a control that refuses', async (step) => {
  const user = open({ steps: [step], canEdit: false })
  // Goes through all tabs of the step, because a control that was forgotten may sit in any of
  // them.
  for (const tab of screen.getAllByRole('tab')) {
    await user.click(tab)
    // Looked up anew after each click, and limited to the panel, so that the tabs themselves
    // aren't counted among its buttons.
    const panel = within(screen.getByRole('tabpanel'))
    for (const role of ['textbox', 'checkbox', 'switch', 'slider'])
      expect(panel.queryAllByRole(role), `${tab.textContent}: ${role}`).toEqual([])
    // The label wins over the content, so a button with only an icon is reported by name if it
    // fails the check.
    const names = panel.queryAllByRole('button').map((button) => button.ariaLabel ?? button.textContent)
    // Copying a value and reading a channel's settings change nothing.
    expect(names.filter((name) => !/^\{\{|Set up/.test(name ?? ''))).toEqual([])
  }
})
