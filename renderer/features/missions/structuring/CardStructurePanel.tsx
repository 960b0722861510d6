/*
 * Shows the proposal AI made for the card and writes the chosen parts into it. `useGeneration`
 * supplies progress, error and the call for a new proposal, while the proposal itself lives in the
 * flow's structure and edits go back there through `take`. What the person leaves out is kept
 * locally, and the payload for `apply` is worked out from both on every render. If the description
 * on the card turns out to differ, a choice between the two texts has to be settled before the
 * normal apply button works again.
 */
import { Check, RefreshCw } from 'lucide-react'
import { useRef, useState } from 'react'
import type { StructureDocumentSelection } from '../../../api/card-structure.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { TextChoice } from '../../../ui/compare/TextChoice.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { stepsToReplace, useCardDetail } from '../../cards/public.ts'
import type { CardStructureFlow } from './flow.ts'
import { GenerationProgress } from './GenerationProgress.tsx'
import { buildStructurePayload, NOTHING_LEFT_OUT } from './proposal.ts'
import { ProposalParts, SubtaskEditor } from './ProposalParts.tsx'
import { normalizeStructureDocumentSelection } from './sources.ts'
import { StepFrame } from './StepFrame.tsx'
import { StructureSourcesPicker } from './StructureSourcesPicker.tsx'
import { useGeneration } from './use-generation.ts'
import { useSourcesPreview } from './use-sources-preview.ts'

/**
 * Taken from the flow's structure, where the proposal may still be missing. The panel uses it only
 * after the check for `!proposal`.
 */
type Proposal = NonNullable<CardStructureFlow['structure']['proposal']>

/** The documents behind this proposal, and those for the next one. */
function Sources({ flow, isChanged, onChange }: { flow: CardStructureFlow; isChanged: boolean; onChange(): void }) {
  const { structure, take } = flow
  const selection = normalizeStructureDocumentSelection(structure.documentSelection)
  const sources = useSourcesPreview({ ...structure, documentSelection: selection })
  return (
    <StructureSourcesPicker
      variant={isChanged ? 'next' : 'result'}
      selection={selection}
      sources={sources}
      onSelectionChange={(next: StructureDocumentSelection) => {
        // The selection is stored in the flow, but no new proposal is asked for here. `onChange`
        // only lets the picker show that the documents are now meant for the next one.
        take({ type: 'selected', selection: next })
        onChange()
      }}
    />
  )
}

/** What AI proposes for the card. People choose what is written into it. */
export function CardStructurePanel({ flow }: { flow: CardStructureFlow }) {
  const t = useText()
  const { card } = useCardDetail()
  const { structure, take, back, apply } = flow
  // Records what is left out, not what is taken, so a new proposal starts with everything chosen.
  const [leftOut, setLeftOut] = useState(NOTHING_LEFT_OUT)
  const [hasNewSources, setNewSources] = useState(false)
  // The key holds the card's id, so feedback typed for one card does not turn up at another.
  const [feedback, setFeedback, feedbackTaken] = useSessionDraft(`structure-feedback:${card.id}`)
  // An id and not the subtask itself, so the editor reads the current text from the proposal after
  // each edit.
  const [editedId, setEditedId] = useState<string | null>(null)
  const [isApplying, setApplying] = useState(false)
  // A ref changes at once, while `isApplying` shows only with the next render. Two quick clicks
  // could both get past the state.
  const isBusy = useRef(false)
  // The callback clears what refers to the previous proposal, whose ids mean nothing in the next
  // one.
  const { isGenerating, step, error, generate } = useGeneration(flow, () => {
    setLeftOut(NOTHING_LEFT_OUT)
    setNewSources(false)
    setEditedId(null)
  })
  const { proposal } = structure

  const backButton = (
    <Button variant="ghost" size="sm" className="mr-auto" onClick={back}>
      {t('cardModal.structureBack')}
    </Button>
  )
  if (isGenerating)
    return (
      <StepFrame footer={backButton}>
        <GenerationProgress step={step} />
      </StepFrame>
    )
  // Also covers a panel without any proposal. Generating from here passes neither feedback nor a
  // proposal to build on.
  if (error || !proposal)
    return (
      <StepFrame footer={backButton}>
        <PaneFailed title={t('api.cards.structureError')} description={error} />
        <Button variant="secondary" size="sm" className="justify-self-center" onClick={() => void generate()}>
          <RefreshCw size={14} aria-hidden />
          {t('cardModal.structureRegenerate')}
        </Button>
      </StepFrame>
    )

  // Undefined when nothing is edited or the id is not in the proposal, and then the list of parts
  // shows.
  const edited = proposal.subtasks.find(({ id }) => id === editedId)
  // Hands over the whole proposal with the one subtask replaced. The others stay the same objects.
  const edit = (changes: Partial<Proposal['subtasks'][number]>) =>
    take({
      type: 'proposed',
      proposal: {
        ...proposal,
        subtasks: proposal.subtasks.map((subtask) => (subtask.id === editedId ? { ...subtask, ...changes } : subtask)),
      },
    })
  const ask = async () => {
    // After a failure the words are there for the next attempt.
    if (await generate(feedback.trim(), proposal)) feedbackTaken(feedback)
  }
  // Holds just the parts to be written. Without a single key there is nothing to apply, and the
  // button below is disabled.
  const chosen = buildStructurePayload(proposal, leftOut)
  const replaced = stepsToReplace(card, chosen.checklist ?? [])
  // `replacedSteps` is there only if the new checklist replaces steps of the card, and it lists
  // those the person does not keep. If a, b and c are replaced and b is kept, it holds a and c.
  // With no replaced steps the spread of 0 adds nothing.
  const payload = {
    ...chosen,
    ...(replaced.length && {
      replacedSteps: replaced.flatMap(({ id }) => (leftOut.keptSteps.includes(id) ? [] : id)),
    }),
  }
  const write = async () => {
    if (isBusy.current) return
    isBusy.current = true
    setApplying(true)
    await apply(payload)
    isBusy.current = false
    setApplying(false)
  }
  return (
    <StepFrame
      footer={
        <>
          {/* Below, where the button is that asked for it. */}
          {flow.otherDescription !== null && (
            <TextChoice
              title={t('cardModal.descriptionConflict.title')}
              texts={[{ mine: chosen.description ?? '', theirs: flow.otherDescription }]}
              isBusy={isApplying}
              onChoose={(keepsMine) => {
                // Keeping one's own text writes straight away. Choosing the other text writes
                // nothing yet: it leaves the description out, and the rest waits for the apply
                // button.
                if (keepsMine) return void write()
                flow.settleDescription()
                setLeftOut({ ...leftOut, description: true })
              }}
            >
              {t('cardModal.structureOtherDescription')}
            </TextChoice>
          )}
          <form
            className="flex items-center gap-2"
            onSubmit={(event) => {
              event.preventDefault()
              // Enter in a field without words asks for nothing. The button beside it calls `ask`
              // even then, which is why its label changes.
              if (feedback.trim()) void ask()
            }}
          >
            <input
              aria-label={t('cardModal.structureFeedbackPlaceholder')}
              placeholder={t('cardModal.structureFeedbackPlaceholder')}
              value={feedback}
              onChange={({ target }) => setFeedback(target.value)}
              className="quillon-input min-w-0 flex-1"
            />
            <Button variant="secondary" size="sm" disabled={isApplying} onClick={() => void ask()}>
              {t(feedback.trim() ? 'cardModal.structureSendFeedback' : 'cardModal.structureRegenerate')}
            </Button>
          </form>
          <div className="flex items-center gap-2">
            {backButton}
            <Button
              size="sm"
              disabled={isApplying || flow.otherDescription !== null || !Object.keys(chosen).length}
              onClick={() => void write()}
            >
              {isApplying ? <Spinner /> : <Check size={14} aria-hidden />}
              {t('cardModal.structureApply')}
            </Button>
          </div>
        </>
      }
    >
      {edited ? (
        <SubtaskEditor subtask={edited} onChange={edit} onClose={() => setEditedId(null)} />
      ) : (
        <>
          <Sources flow={flow} isChanged={hasNewSources} onChange={() => setNewSources(true)} />
          <ProposalParts
            proposal={proposal}
            leftOut={leftOut}
            onLeaveOut={setLeftOut}
            onEdit={setEditedId}
            replaced={replaced}
          />
        </>
      )}
    </StepFrame>
  )
}
