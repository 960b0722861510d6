/*
 * Leads through rounds of AI questions about the open card. With no round yet, the step asks for
 * the first one on mount. Each request sends the rounds and answers so far, reads the stream to
 * its end and hands the result to the flow through `take`, and the flow's structure then brings
 * the next round back in. Answers stay local per round until they are sent, stored on leaving, or
 * passed to `rescue` when a round from elsewhere replaces theirs. One request runs at a time, and
 * its abort controller decides whether a late result still counts.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { streamCardStructureRefine } from '../../../api/card-structure.ts'
import type { ReadinessAssessment, RefinementRound, RefiningAnswers } from '../../../api/refining.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { RefiningQuestionCard } from '../../../ui/refining/RefiningQuestionCard.tsx'
import { RefiningReadiness } from '../../../ui/refining/RefiningReadiness.tsx'
import { useRescue } from '../../../ui/forms/useRescue.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useCardDetail } from '../../cards/public.ts'
import { readToEnd, type CardStructureFlow } from './flow.ts'
import { StepFrame } from './StepFrame.tsx'

/**
 * The starting value, and the fallback when a result names neither a recommended nor a maximum
 * number of rounds.
 */
const USUAL_ROUNDS = 4

/**
 * The flags of one request. A failure keeps its wish, so a retry repeats the same request,
 * including the step that follows it.
 */
interface Wish {
  forceGenerate?: boolean
  continueRefining?: boolean
  /** The proposal follows at once. */
  generateAfter?: boolean
}

interface Result {
  status: 'refining' | 'ready_for_proposal'
  refinementRounds: RefinementRound[]
  currentReadiness: ReadinessAssessment | null
  recommendedRounds?: number
  maxRounds?: number
}

/** An end that says nothing is none. */
function resultOf({ result }: { result?: Result }): Result {
  // A stream can end without a `complete` event or without rounds in it. Throwing here lands in
  // the catch of `request`, so the failure pane shows instead of a step without data.
  if (!Array.isArray(result?.refinementRounds)) throw new UserFacingError(text('wizard.aiStreamInterrupted'))
  return result
}

/** What is answered in the last round, until the next one comes. */
function useAnswers(last: RefinementRound | undefined, count: number) {
  // Every change of the card brings new objects: what counts is what they say.
  const round = JSON.stringify([count, last?.questions])
  // A round starts with the answers stored in it, so coming back to this step shows what `leave`
  // has handed over.
  const fresh = { round, answers: last?.answers ?? {}, isChanged: false, commented: [] as readonly string[] }
  const [state, setState] = useState(fresh)
  const now = state.round === round ? state : fresh
  // Setting state while rendering makes React render again at once. The next pass finds equal
  // round keys, so this does not loop, and `now` keeps the old round's answers from showing under
  // the new questions.
  if (now !== state) setState(now)
  return {
    ...now,
    set: (id: string, value: RefiningAnswers[string]) =>
      setState((before) => ({ ...before, answers: { ...before.answers, [id]: value }, isChanged: true })),
    toggleComment: (id: string) =>
      setState((before) => {
        const isOpen = before.commented.includes(id)
        const commented = isOpen ? before.commented.filter((other) => other !== id) : [...before.commented, id]
        return { ...before, commented }
      }),
    // Only the mark goes. The answers stay visible until a new round replaces them.
    markSent: () => setState((before) => ({ ...before, isChanged: false })),
  }
}

/** Answers as one can read them elsewhere: each below its question. */
const wordsOf = (round: RefinementRound | undefined, answers: RefiningAnswers) =>
  (round?.questions ?? [])
    .flatMap(({ id, question }) => {
      // An answer may be one value or a list, and its comment is stored under the id with
      // `_comment`. `flat` joins them: ['a', 'b'] with the comment 'c' reads "a, b, c". Without an
      // answer the empty array below drops the question altogether.
      const said = [answers[id], answers[`${id}_comment`]].flat().filter((one) => one !== undefined && one !== null)
      return said.length ? `${question}\n${said.join(', ')}` : []
    })
    .join('\n\n')

/** AI asks in rounds what the card does not say yet. */
export function CardRefinementStep({ flow, isShown }: { flow: CardStructureFlow; isShown: boolean }) {
  const t = useText()
  const { card, project } = useCardDetail()
  const { structure, take, back } = flow
  const { refinementRounds: rounds, currentReadiness, context, documentSelection } = structure
  const last = rounds.at(-1)
  const answers = useAnswers(last, rounds.length)
  // Without a round the first request is about to start. Loading from the first render on keeps
  // the "no questions left" callout from showing before anything was asked.
  const [isLoading, setLoading] = useState(!last)
  const [failure, setFailure] = useState<{ message: string; wish: Wish } | null>(null)
  const [recommended, setRecommended] = useState(USUAL_ROUNDS)
  // The controller of the latest request, by which a finished one can tell whether it is still the
  // current one.
  const running = useRef<AbortController>(null)
  const rescue = useRescue()
  /** What this person has answered and not sent, as long as nobody else goes on with the questions. */
  const unsent = useRef<{ round: string; words: string }>({ round: answers.round, words: '' })
  // Runs after each change of round or answers. The ref still holds the words of the previous run:
  // if the round differs and words are left, the questions moved on without this person's answers,
  // and those words go to `rescue`.
  const overtake = useEffectEvent(() => {
    const { round, words } = unsent.current
    unsent.current = { round: answers.round, words: answers.isChanged ? wordsOf(last, answers.answers) : '' }
    if (round !== answers.round && words) void rescue(words)
  })
  useEffect(() => overtake(), [answers.round, answers.answers])

  const request = async (wish: Wish) => {
    // A new request replaces the running one, which then ends at one of the `aborted` checks below
    // without touching the state.
    running.current?.abort()
    const controller = new AbortController()
    running.current = controller
    setLoading(true)
    setFailure(null)
    // `generateAfter` is for this component alone and is not part of what is sent.
    const { generateAfter, ...asked } = wish
    const { orgSlug, wsSlug, projectId } = project
    const body = {
      context,
      documentSelection,
      refinementRounds: rounds,
      currentReadiness,
      ...(last && { answers: answers.answers }),
      ...asked,
    }
    const told: { result?: Result } = {}
    try {
      const events = streamCardStructureRefine(orgSlug, wsSlug, projectId, card.id, body, controller.signal)
      await readToEnd(events, ({ event, data }) => {
        if (event === 'complete') told.result = data as Result
      })
      // An aborted request must not store its rounds or end the loading state, which by now may
      // belong to its successor.
      if (controller.signal.aborted) return
      const { recommendedRounds, maxRounds, ...state } = resultOf(told)
      setRecommended(recommendedRounds ?? maxRounds ?? USUAL_ROUNDS)
      answers.markSent()
      // `markSent` changes neither round nor answers, so the effect above does not run for it. The
      // words are cleared by hand before `take` brings the next round, or answers just sent would
      // be rescued as lost.
      unsent.current.words = ''
      take({ type: 'refined', state })
      // Comes after `refined`, with the same state, so the closing round is handed over before the
      // proposal is asked for.
      if (generateAfter) take({ type: 'generateRefined', state })
    } catch (error) {
      if (controller.signal.aborted) return
      setFailure({ message: safeErrorMessage(error, ''), wish })
    }
    if (running.current === controller) running.current = null
    setLoading(false)
  }

  const begin = useEffectEvent(() => {
    if (!last) void request({})
  })
  // Stores changed answers when the step goes away. While it is hidden behind the result it stores
  // nothing, though a running request is still aborted.
  const leave = useEffectEvent(() => {
    running.current?.abort()
    if (isShown && last && answers.isChanged) take({ type: 'answered', answers: answers.answers })
  })
  // The timer lets a mount that is undone at once, as in React's strict mode, clear it before any
  // request starts. `pagehide` covers a closing window, where React runs no cleanup.
  useEffect(() => {
    const timer = setTimeout(() => begin())
    const end = () => leave()
    window.addEventListener('pagehide', end)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('pagehide', end)
      end()
    }
  }, [])

  if (isLoading)
    return (
      <StepFrame>
        <div role="status" className="grid place-items-center gap-2 py-16 text-center">
          <Spinner />
          <p className="font-semibold">{t('cardModal.structureRefineLoading')}</p>
          <p className="max-w-80 text-muted">{t('cardModal.structureRefineLoadingDescription')}</p>
        </div>
      </StepFrame>
    )
  const backButton = (
    <Button variant="ghost" size="sm" className="mr-auto" onClick={back}>
      {t('common.back')}
    </Button>
  )
  if (failure)
    return (
      <StepFrame footer={backButton}>
        <PaneFailed
          title={t('cardModal.structureRefineError')}
          description={failure.message}
          onRetry={() => request(failure.wish)}
        />
      </StepFrame>
    )

  const questions = last?.questions ?? []
  const isEnough = rounds.length >= recommended
  // Three ways lead to a proposal: AI calls the card ready, enough rounds are done (4 of 4
  // recommended, say), or the last round has no questions. The last way needs a round, since
  // before the first one there are no questions either.
  const canGenerate = currentReadiness?.readiness === 'ready' || isEnough || (last !== undefined && !questions.length)
  const generate = () => {
    // With questions open, AI first has to close the refinement, and the proposal follows its
    // result. Without questions the present rounds are enough and no further request is needed.
    if (questions.length) return void request({ forceGenerate: true, generateAfter: true })
    take({
      type: 'generateRefined',
      state: { status: 'ready_for_proposal', refinementRounds: rounds, currentReadiness },
    })
  }
  const goOn = () => void request({ continueRefining: true })
  return (
    <StepFrame
      footer={
        <div className="flex flex-wrap items-center gap-2">
          {backButton}
          {canGenerate ? (
            <>
              <Button variant="secondary" size="sm" onClick={goOn}>
                {t('cardModal.structureContinueRefining')}
              </Button>
              <Button size="sm" onClick={generate}>
                {t('cardModal.structureGeneratePlan')}
              </Button>
            </>
          ) : (
            <>
              {last && (
                <Button
                  variant="secondary"
                  size="sm"
                  onClick={() => void request({ forceGenerate: true, generateAfter: true })}
                >
                  {t('cardModal.structureGenerateNow')}
                </Button>
              )}
              <Button size="sm" onClick={goOn}>
                {t('cardModal.structureContinueRefining')}
              </Button>
            </>
          )}
        </div>
      }
    >
      <div>
        <div className="flex flex-wrap items-center gap-2">
          <h3 className="text-md font-semibold">{t('cardModal.structureRefineHeading')}</h3>
          <Badge>
            {isEnough
              ? t('cardModal.structureRoundRecommendation', { recommended })
              : t('cardModal.structureRoundInfo', { current: Math.max(1, rounds.length) })}
          </Badge>
        </div>
        <p className="text-muted">{t('cardModal.structureRefineDescription')}</p>
      </div>
      {currentReadiness && (
        <RefiningReadiness
          currentReadiness={currentReadiness}
          label={t('cardModal.structureClarity')}
          areaPrefix="cardModal.structureMissingArea"
        />
      )}
      {!questions.length && (
        <Callout tone="success">
          <p className="font-semibold">{t('cardModal.structureReadyTitle')}</p>
          <p>{t('cardModal.structureReadyDescription')}</p>
        </Callout>
      )}
      {questions.map((question, index) => {
        const comment = `${question.id}_comment`
        // Answers can also hold lists or other values, while the comment field takes text only.
        const said = answers.answers[comment]
        return (
          <RefiningQuestionCard
            key={question.id}
            index={index}
            question={question}
            value={answers.answers[question.id]}
            onChange={(value) => answers.set(question.id, value)}
            commentExpanded={answers.commented.includes(question.id)}
            onToggleComment={() => answers.toggleComment(question.id)}
            commentValue={typeof said === 'string' ? said : ''}
            onCommentChange={(value) => answers.set(comment, value)}
          />
        )
      })}
    </StepFrame>
  )
}
