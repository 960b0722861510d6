/*
 * Decides what a person can do at the foot of an open item and builds the controls for it. The
 * exported hook looks at the item's recovery, system code and kind, in that order, and at the
 * permissions, then gives a footer, a link or a value that React renders as nothing. The footers
 * work on the draft and the sending function that replyTo returns for the open item. Their buttons
 * share one pending decision, so while one is on its way the others wait.
 */
import { useState } from 'react'
import { DelegationRequestError } from '../../../api/delegation.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { replyTo, type OpenItem } from '../data/reply.ts'
import { answerDelegationItem, decideMilestone } from '../logic/answer.ts'
import { wordsOf } from '../logic/item-words.ts'
import { delegationSourcePath } from '../logic/source-path.ts'
import { DecisionButton } from './DecisionButton.tsx'
import { DraftStatus, ReplyField } from './ReplyField.tsx'

/** Sends the answer, or once more the one that the cloud has kept. */
function useAnswer(open: OpenItem) {
  // Shared by the answer footer and the resume footer, so a first answer and a repeated one go out
  // under the same decision name and fail in the same way.
  const { item, place, onKept } = open
  const { draft, write, send } = replyTo(open)
  const answer = () =>
    void send({
      name: 'answer',
      send: () => answerDelegationItem(place, item, draft),
      success: item.kind === 'project_question' ? 'delegation.pilotContinues' : 'delegation.replySaved',
      onFailed(error) {
        // A request can fail after the decision itself was saved. The words are then handed on as
        // kept: those of an earlier recovery if it has an answer, else the draft just sent. A
        // correction is left out, because its recovery is not an answer.
        if (error instanceof DelegationRequestError && error.decisionSaved && item.recovery?.type !== 'correction')
          onKept(item.recovery?.answer ?? draft)
      },
    })
  return { draft, write, answer }
}

function AnswerFooter(open: OpenItem) {
  const t = useText()
  const { item, drafts, decisions } = open
  const { draft, write, answer } = useAnswer(open)
  const { choices } = wordsOf(item, t)
  // Holds the last text that was not one of the choices. It lives in this component, so it is gone
  // once the footer is unmounted.
  const [written, setWritten] = useState('')
  /** Takes the place of what was written, which comes back with a second press. */
  const choose = (choice: string) => {
    // With choices A and B and the draft "maybe", pressing A stores "maybe" and writes A. Pressing
    // B then stores nothing, since A is a choice, and writes B. Pressing B again finds it equal to
    // the draft and writes "maybe" back.
    if (!choices?.includes(draft)) setWritten(draft)
    write(choice === draft ? written : choice)
  }
  return (
    <div className="grid gap-3">
      {choices && (
        <div className="flex flex-wrap gap-1.5">
          {choices.map((choice) => (
            <button
              key={choice}
              type="button"
              aria-pressed={choice === draft}
              disabled={decisions.pending !== undefined}
              onClick={() => choose(choice)}
              onKeyDown={(event) => {
                // As in the field, so that nobody has to go there for it.
                if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey) || choice !== draft) return
                // Without this the same key could also press the button, and a press on the chosen
                // answer takes it back.
                event.preventDefault()
                answer()
              }}
              className="rounded-lg border border-line-strong px-3 py-1.5 text-left text-xs leading-4 transition hover:bg-hover disabled:opacity-40 aria-pressed:border-accent aria-pressed:bg-accent/15 aria-pressed:text-accent-text"
            >
              {choice}
            </button>
          ))}
        </div>
      )}
      <ReplyField label={t('delegation.yourAnswer')} value={draft} onChange={write} onSubmit={answer} />
      <div className="flex flex-wrap items-center gap-3">
        <DraftStatus draft={draft} isKept={drafts.isKept} />
        <DecisionButton name="answer" decisions={decisions} disabled={!draft.trim()} onClick={answer}>
          {t('delegation.answerAndContinue')}
        </DecisionButton>
      </div>
    </div>
  )
}

function MilestoneFooter(open: OpenItem) {
  const t = useText()
  const { item, place, drafts, decisions } = open
  const { draft, write, send } = replyTo(open)
  // The names match those of the two buttons below, which is how the right one shows that it is
  // busy.
  const decide = (approved: boolean) =>
    void send({
      name: approved ? 'approve' : 'correct',
      // An approval goes out with an empty note, so a correction that was begun in the field is
      // not sent along with it.
      send: () => decideMilestone(place, item, approved, approved ? '' : draft),
      success: approved ? 'delegation.pilotContinues' : 'delegation.actionSaved',
    })
  // Submitting from the field asks for a correction; approving takes a press on its own button.
  return (
    <div className="grid gap-3">
      <ReplyField label={t('delegation.correction')} value={draft} onChange={write} onSubmit={() => decide(false)} />
      <div className="flex flex-wrap items-center gap-2">
        <DraftStatus draft={draft} isKept={drafts.isKept} />
        <DecisionButton
          name="correct"
          decisions={decisions}
          variant="secondary"
          disabled={!draft.trim()}
          onClick={() => decide(false)}
        >
          {t('delegation.requestCorrection')}
        </DecisionButton>
        <DecisionButton name="approve" decisions={decisions} onClick={() => decide(true)}>
          {t('delegation.approveMilestone')}
        </DecisionButton>
      </div>
    </div>
  )
}

function ResumeFooter(open: OpenItem) {
  const t = useText()
  // There is no field here and the button does not wait for a draft: the words to resume with may
  // already be saved with the item.
  const { answer } = useAnswer(open)
  return (
    <div className="flex justify-end">
      <DecisionButton name="answer" decisions={open.decisions} onClick={answer}>
        {t('delegation.retryResume')}
      </DecisionButton>
    </div>
  )
}

/**
 * Items of these kinds get a link to their source instead of controls to decide them here.
 */
const INSPECTED_ELSEWHERE = new Set(['pipeline_approval', 'document_review', 'human_contribution'])

/** What the person can do about an item: nothing when others have to. */
export function useActionFooter(open: OpenItem) {
  // The hooks stand before the first return, so they run in the same order whichever footer is
  // chosen.
  const t = useText()
  const { canAll } = usePermissions()
  const { item, place } = open
  const mayWork = canAll('task.update', 'ai.use')
  const maySteer = canAll('project.update', 'ai.use')
  const { kind, cardId, systemCode, recovery } = item
  // Comes first, so that a saved decision can be resumed whatever the kind or system code. Without
  // the permission the result is false, and the frame then draws no bar unless it has an error to
  // show.
  if (recovery) return mayWork && <ResumeFooter {...open} />
  // The detail view offers the hint and the link to the card in its body instead.
  if (systemCode === 'no_available_agent') return null
  if (INSPECTED_ELSEWHERE.has(kind))
    return (
      <div className="flex justify-end">
        <ButtonLink to={delegationSourcePath(place.wsBase, item)}>
          {t(kind === 'human_contribution' ? 'delegation.openContribution' : 'delegation.inspectBeforeReview')}
        </ButtonLink>
      </div>
    )
  if (kind === 'milestone') return maySteer && <MilestoneFooter {...open} />
  // A question about a project needs the right to update the project. The remaining kinds need the
  // right to update tasks and also a card: with the right but no cardId there is no answer field.
  const mayAnswer = kind === 'project_question' ? maySteer : mayWork && Boolean(cardId)
  return mayAnswer && <AnswerFooter {...open} />
}
