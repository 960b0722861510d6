/*
 * Checks the wizard's rules without a server: which questions are asked, how a result is laid over
 * an open workflow, and how the typed goal is kept. The first two are tested as plain functions.
 * The goal is tested through the hook, with both calls to the cloud replaced, so that a design can
 * be held open and resolved on demand.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import { generatePipelineAiDraft, type AiWizardQuestion, type AiWorkflowDraftResult } from '../../../api/pipelines.ts'
import { DEFAULT_PIPELINE_DEFINITION } from '../../../api/pipeline-steps.ts'
import type { PipelineEditorState } from '../state/content.ts'
import { questionsToAsk, wizardQuestionKind } from './questions.ts'
import { applyWizardResult } from './result.ts'
import { useWizard } from './useWizard.ts'

// The other exports stay real. Since the call for questions yields none, a start in these tests
// runs on into the design at once.
vi.mock(import('../../../api/pipelines.ts'), async (original) => ({
  ...(await original()),
  generatePipelineDraftQuestions: async () => [],
  generatePipelineAiDraft: vi.fn(),
}))

/**
 * The text serves as the id too. Both are searched by the filters, so no extra word from an id can
 * sway a match.
 */
const asked = (question: string, labels: string[] = []): AiWizardQuestion => ({
  id: question,
  question,
  options: labels.map((label) => ({ id: label, label })),
})

it('leaves out what the panel already knows, and asks four things at most', () => {
  // Each is caught by a different rule. The second needs the accents removed first, as "déclenche"
  // is matched as "declenche". The last one has a harmless question and is caught by its option
  // "Manual start".
  const routing = [
    asked('What triggers it?'),
    asked('Qu’est-ce qui déclenche le workflow ?'),
    asked('Which project is it for?'),
    asked('When?', ['Manual start', 'Never']),
  ]
  // Five questions that pass the filter, so the fifth shows the limit of four.
  const kept = ['Who approves?', 'In which tone?', 'Which column is last?', 'What if it fails?', 'Anything else?']
  expect(questionsToAsk([...routing, ...kept.map((each) => asked(each))]).map(({ question }) => question)).toEqual(
    kept.slice(0, 4),
  )
  expect(['For the project?', 'Quel tableau ?', 'Who?'].map((each) => wizardQuestionKind(asked(each)))).toEqual([
    'project',
    'scope',
    'choice',
  ])
})

it('leaves a workflow as it is where the AI says nothing, and the default one everywhere', () => {
  const current: PipelineEditorState = {
    name: 'Release',
    description: 'Weekly',
    steps: [],
    startConfig: DEFAULT_PIPELINE_DEFINITION,
    availabilityMode: 'projects',
    projectIds: ['p'],
    scopeIds: [],
  }
  // The name is a blank and not empty: it has to be trimmed before the current name can take over.
  const silent = { name: ' ', description: '', steps: [], startConfig: DEFAULT_PIPELINE_DEFINITION }
  const result = { ...silent, summary: { stepCount: 0, nodeTypes: [], actionTypes: [] }, warnings: [] }
  expect(applyWizardResult(result, current, false)).toEqual(current)
  // Names scopes but no projects. The project list must become empty, or the earlier 'p' would
  // stay beside the new mode.
  const narrow: AiWorkflowDraftResult = { ...result, availabilityMode: 'scopes', scopeIds: ['s'] }
  expect(applyWizardResult(narrow, current, false)).toMatchObject({ availabilityMode: 'scopes', projectIds: [] })
  // For the default workflow the same result must not touch the places at all.
  expect(applyWizardResult(narrow, current, true)).toMatchObject({ availabilityMode: 'projects', projectIds: ['p'] })
})

it('asks anew what shall be better about a workflow that was designed a moment ago', () => {
  const places = { mode: 'workspace', projectIds: [], scopeIds: [] } as const
  const wizard = (mode: 'create' | 'improve') =>
    renderHook(() => useWizard('acme', 'studio', { mode }, places, { projects: [], scopes: [] })).result
  // The later hooks mount anew and can know the goal only from the session draft. The mode is part
  // of its key, so "improve" starts empty.
  const first = wizard('create')
  act(() => first.current.wish({ goal: 'Review each release' }))
  expect([wizard('create').current.inputs.goal, wizard('improve').current.inputs.goal]).toEqual([
    'Review each release',
    '',
  ])
})

it('says that a proposal follows an earlier goal, and keeps the one that was typed meanwhile', async () => {
  // Keeps the design pending until the test resolves it, which leaves time to type another goal.
  const answer = deferred<AiWorkflowDraftResult>()
  vi.mocked(generatePipelineAiDraft).mockReturnValue(answer.promise)
  const places = { mode: 'workspace', projectIds: [], scopeIds: [] } as const
  // A different workspace slug gives a draft key of its own, apart from the goal left by the test
  // before.
  const { result } = renderHook(() => useWizard('acme', 'late', { mode: 'create' }, places, { projects: [], scopes: [] })) // prettier-ignore
  act(() => result.current.wish({ goal: 'Review each release' }))
  await act(async () => result.current.start())
  // The run is generating now, so this wish changes the field and leaves the run as it is.
  act(() => result.current.wish({ goal: 'Sort the bugs' }))
  await act(async () => answer.resolve({ steps: [] } as unknown as AiWorkflowDraftResult))
  expect(result.current).toMatchObject({ run: { phase: 'preview' }, hasOtherGoal: true })
  // Passes on the goal of the run, "Review each release". The field holds another one by now, so
  // it has to survive.
  act(() => result.current.forgetGoal())
  expect(result.current.inputs.goal).toBe('Sort the bugs')
})
