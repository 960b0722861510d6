/*
 * Holds the state of the workflow wizard and makes its calls to the cloud. A start asks for
 * questions first and, if some remain after filtering, waits for a second start that sends the
 * answers; without questions it goes straight on to the design. The goal lives in a session draft,
 * the other inputs and the run in component state. Calls that begin work pass through one guard,
 * so two designs never overlap within one mounted hook. Changed wishes discard a finished run but
 * leave one that is under way alone.
 */
import { useEffect, useRef, useState } from 'react'
import {
  generatePipelineAiDraft,
  generatePipelineDraftQuestions,
  type AiWizardQuestion,
  type AiWorkflowDraftRequest,
  type AiWorkflowDraftResult,
} from '../../../api/pipelines.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import type { AvailabilitySelection, Directory } from '../availability/summary.ts'
import { autoLayoutPipelineSteps } from '../model/layout.ts'
import { parsePipelineSteps } from '../model/parse.ts'
import type { PipelineEditorState } from '../state/content.ts'
import { questionsToAsk } from './questions.ts'
import { AI_WIZARD_PROGRESS_KEYS, type Complexity, type RecipeId } from './recipes.ts'

/**
 * With three progress texts the second appears after 900 ms and the third after 1800 ms. It is a
 * pace for the display and says nothing about the real state of the call.
 */
const PROGRESS_MS = 900

export type AiWizardPhase = 'idle' | 'questions_loading' | 'questions' | 'generating' | 'preview' | 'error'

/** How one question was answered. */
export interface WizardAnswer {
  text: string
  optionId?: string
  /** The project or the board that was picked. */
  targetId?: string
  isCustom?: boolean
}

interface Inputs extends AvailabilitySelection {
  goal: string
  recipeId: RecipeId
  complexity: Complexity
}

export interface WizardSubject {
  mode: 'create' | 'improve'
  pipelineId?: string | undefined
  /** What is open in the editor, to be improved. */
  current?: PipelineEditorState
}

/**
 * All that belongs to one passage through the wizard. Answers are keyed by question id, and result
 * is set once the phase becomes preview.
 */
interface Run {
  phase: AiWizardPhase
  /** As it stood in its field when the design began. */
  goal: string
  questions: readonly AiWizardQuestion[]
  answers: Readonly<Record<string, WizardAnswer>>
  result: AiWorkflowDraftResult | null
  error: string
  progress: number
}
const NEW_RUN: Run = { phase: 'idle', goal: '', questions: [], answers: {}, result: null, error: '', progress: 0 }
/**
 * The phases a changed wish resets. Idle has nothing to throw away, and the two busy phases must
 * go on because their call is still out.
 */
const ENDED: ReadonlySet<AiWizardPhase> = new Set(['questions', 'preview', 'error'])

/**
 * The whole workspace needs no ids. Otherwise the list that belongs to the mode must hold at least
 * one: mode "projects" with scopeIds filled but projectIds empty is not placed.
 */
const isPlaced = ({ mode, projectIds, scopeIds }: AvailabilitySelection) =>
  mode === 'workspace' || (mode === 'projects' ? projectIds : scopeIds).length > 0

/**
 * Throws on anything but an array. It is called inside the try of generate, so such a result ends
 * in the error phase and not in a preview.
 */
function stepsOf({ steps }: AiWorkflowDraftResult) {
  if (!Array.isArray(steps)) throw new Error('No steps.')
  return [...autoLayoutPipelineSteps(parsePipelineSteps(steps))]
}

/** Has the cloud's AI design a workflow: a few questions first, then the whole of it. */
export function useWizard(
  orgSlug: string,
  wsSlug: string,
  subject: WizardSubject,
  places: AvailabilitySelection,
  directory: Directory,
) {
  const t = useText()
  // A new workflow has no id yet, neither before it is designed nor while it is improved.
  const [goal, setGoal, goalTaken] = useSessionDraft(
    `workflow-goal.${orgSlug}/${wsSlug}/${subject.pipelineId ?? ''}.${subject.mode}`,
  )
  // The places are read on the first render only. Later changes by the caller have to come in
  // through follow.
  const [chosen, setInputs] = useState<Omit<Inputs, 'goal'>>({
    ...places,
    recipeId: 'default_mission',
    complexity: 'standard',
  })
  const inputs: Inputs = { ...chosen, goal }
  const [run, setRun] = useState(NEW_RUN)
  const timer = useRef<ReturnType<typeof setInterval>>(undefined)
  // A ref, because it changes at once. State would still read false for a second press that comes
  // before the next render.
  const isUnderWay = useRef(false)
  useEffect(() => () => clearInterval(timer.current), [])
  // Merges into the latest run and not the one of this render, so progress ticks and answers that
  // came in between are kept.
  const change = (more: Partial<Run>) => setRun((now) => ({ ...now, ...more }))
  const isBusy = run.phase === 'questions_loading' || run.phase === 'generating'
  const canGenerate = !isBusy && isPlaced(inputs)

  // Sends only the ids that fit the mode: with mode "projects" the scopeIds go out empty, whatever
  // is still stored. Arrays are copied, as the stored ones are not handed out.
  const request = (): AiWorkflowDraftRequest => {
    const { pipelineId, current } = subject
    return {
      prompt: inputs.goal.trim(),
      recipeId: inputs.recipeId,
      complexity: inputs.complexity,
      mode: subject.mode,
      ...(pipelineId && { pipelineId }),
      ...(current && {
        currentName: current.name,
        currentDescription: current.description,
        currentSteps: [...current.steps],
      }),
      availabilityMode: inputs.mode,
      projectIds: inputs.mode === 'projects' ? [...inputs.projectIds] : [],
      scopeIds: inputs.mode === 'scopes' ? [...inputs.scopeIds] : [],
    }
  }
  // Keeps the order of the questions and leaves out those without an answer or with blanks only. A
  // picked project or scope has no field of its own here; its id travels inside the text.
  const answersOf = ({ questions, answers }: Run) =>
    questions.flatMap(({ id, question }) => {
      const { text = '', optionId } = answers[id] ?? {}
      const answer = text.trim()
      return answer ? [{ questionId: id, question, answer, ...(optionId && { selectedOptionId: optionId }) }] : []
    })

  const generate = async (answers: NonNullable<AiWorkflowDraftRequest['answers']>) => {
    // This goal and the one in request() come from the same render, so the run remembers exactly
    // what was sent, even if the field changes meanwhile.
    change({ phase: 'generating', goal, result: null, error: '', progress: 0 })
    timer.current = setInterval(
      () => setRun((now) => ({ ...now, progress: Math.min(now.progress + 1, AI_WIZARD_PROGRESS_KEYS.length - 1) })),
      PROGRESS_MS,
    )
    try {
      const result = await generatePipelineAiDraft(orgSlug, wsSlug, { ...request(), answers })
      change({ phase: 'preview', result: { ...result, steps: stepsOf(result) } })
    } catch (error) {
      change({ phase: 'error', error: safeErrorMessage(error, t('pipelines.aiWizard.errors.generate')) })
    }
    // Reached after success and failure alike, since the catch does not throw again.
    clearInterval(timer.current)
  }
  const ask = async () => {
    change({ ...NEW_RUN, phase: 'questions_loading' })
    // Questions are a help and not a condition: if fetching them fails, the list counts as empty
    // and the design begins without answers.
    const questions = questionsToAsk(await generatePipelineDraftQuestions(orgSlug, wsSlug, request()).catch(() => []))
    if (questions.length) return change({ phase: 'questions', questions })
    await generate([])
  }
  /** One call at a time, however quickly somebody presses. */
  const once = async (work: () => Promise<void>) => {
    if (isUnderWay.current) return
    isUnderWay.current = true
    await work()
    isUnderWay.current = false
  }

  /** Other wishes make the questions and the result void. */
  const wish = ({ goal: written, ...more }: Partial<Inputs>) => {
    if (ENDED.has(run.phase)) setRun(NEW_RUN)
    // Compared with undefined so that emptying the field, which passes '', is stored as well.
    if (written !== undefined) setGoal(written)
    setInputs((now) => ({ ...now, ...more }))
  }
  return {
    inputs,
    run,
    isBusy,
    canGenerate,
    wish,
    /** Another one was typed while AI was at work. */
    hasOtherGoal: run.goal.trim() !== goal.trim(),
    /** The next workflow has another goal: what was typed for it meanwhile stays. */
    forgetGoal: () => goalTaken(run.goal),
    /** The caller's places have changed: they count, and nothing else is lost. */
    follow: (next: AvailabilitySelection) => setInputs((now) => ({ ...now, ...next })),
    // Keeps what is picked for the new mode, or else takes the first entry of the directory, and
    // empties the other list. Switching to "projects" with nothing picked and p1 and p2 at hand
    // gives ['p1']. An empty directory gives no ids, and canGenerate turns false.
    chooseMode(mode: AvailabilitySelection['mode']) {
      const first = (ids: readonly string[], all: readonly { id: string }[]) =>
        ids.length ? ids : all.slice(0, 1).map(({ id }) => id)
      wish({
        mode,
        projectIds: mode === 'projects' ? first(inputs.projectIds, directory.projects) : [],
        scopeIds: mode === 'scopes' ? first(inputs.scopeIds, directory.scopes) : [],
      })
    },
    answer: (questionId: string, answer: WizardAnswer) =>
      setRun((now) => ({ ...now, answers: { ...now.answers, [questionId]: answer } })),
    start: () =>
      void once(async () => {
        // From the questions phase a start sends the answers; from any other it begins anew,
        // provided nothing is busy and a place is chosen.
        if (run.phase === 'questions') await generate(answersOf(run))
        else if (canGenerate) await ask()
      }),
    // Designs once more with the questions and answers of the run, without fetching new questions.
    again: () => void once(async () => (isPlaced(inputs) ? generate(answersOf(run)) : undefined)),
  }
}
