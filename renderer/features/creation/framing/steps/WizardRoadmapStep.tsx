/*
 * Lets the person edit the proposed phases, have them written again with feedback, or make the
 * board of them. The phases belong to the parent and edits go up through `onChange`; this step
 * keeps the feedback text, whether its panel is open and whether leaving is being confirmed. The
 * regenerate button works in two steps: the first click opens the panel, the second sends the
 * text. Going back asks first when the roadmap has been edited.
 */
import { RefreshCw, Rocket, X } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import type { RoadmapPhase } from '../../../../api/roadmap.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { countDeliverables } from '../../../../ui/roadmap/phase-edits.ts'
import { RoadmapPhaseEditor } from '../../../../ui/roadmap/RoadmapPhaseEditor.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { StepFrame } from '../StepFrame.tsx'
import { Unfold } from '../Unfold.tsx'

interface Props {
  phases: readonly RoadmapPhase[]
  /** The person has changed what the AI proposed. */
  isEdited: boolean
  onChange(phases: readonly RoadmapPhase[]): void
  /**
   * Can't be reached while loading or with no phases, since its button is disabled then.
   */
  onValidate(): unknown
  /** Says whether there is a new one. */
  onRegenerate(feedback: string): Promise<boolean>
  onBack(): unknown
  onSkip(): void
  loading: boolean
}

/** The proposed roadmap, to be corrected before the board is made of it. */
export function WizardRoadmapStep({ phases, isEdited, onChange, loading, ...ways }: Props) {
  const t = useText()
  // Also swaps the look of the two main buttons: while the panel is open, confirming is primary
  // and making the board secondary.
  const [isAsking, setAsking] = useState(false)
  const [isLeaving, setLeaving] = useState(false)
  const [feedback, setFeedback] = useState('')
  const field = useRef<HTMLTextAreaElement>(null)
  const asks = useRef<HTMLButtonElement>(null)
  // The focus moves after the panel has been drawn open. On the first run `isAsking` is false, so
  // opening the step leaves the focus alone.
  useEffect(() => {
    if (isAsking) field.current?.focus()
  }, [isAsking])
  // Closes the panel but keeps the words. The focus goes back to the button that opened it, so the
  // keyboard isn't left in a folded field.
  const fold = () => {
    setAsking(false)
    asks.current?.focus()
  }
  // The cross also throws the words away, unlike Escape, which just folds.
  const close = () => {
    fold()
    setFeedback('')
  }
  // Runs for both clicks of the same button. Blank feedback is allowed and is sent as an empty
  // string.
  const regenerate = async () => {
    if (!isAsking) return setAsking(true)
    // Folds before the waiting starts; the text stays in state until the parent reports a new
    // roadmap. After false, opening the panel again shows it unchanged.
    fold()
    // When it fails, the words are there for another try.
    if (await ways.onRegenerate(feedback.trim())) setFeedback('')
  }
  return (
    <StepFrame
      badges={
        <>
          <Badge>{t('wizard.phaseCount', { count: phases.length })}</Badge>
          <Badge>{t('roadmap.deliverableCount', { count: countDeliverables(phases) })}</Badge>
        </>
      }
      title={t('wizard.roadmapTitle')}
      description={t('wizard.roadmapDescription')}
      ways={
        <>
          <Button
            variant="ghost"
            className="-ml-4"
            disabled={loading}
            onClick={() => (isEdited ? setLeaving(true) : ways.onBack())}
          >
            {t('common.back')}
          </Button>
          <Button variant="ghost" disabled={loading} onClick={ways.onSkip}>
            {t('wizard.skipToManual')}
          </Button>
        </>
      }
      panel={
        <Unfold isOpen={isAsking}>
          <div className="mb-3 grid gap-2 rounded-lg border border-ai/24 bg-ai/8 p-3.5">
            <div className="flex items-center justify-between gap-3">
              <label htmlFor="roadmap-feedback" className="font-semibold">
                {t('wizard.feedbackQuestion')}
              </label>
              <IconButton size="sm" icon={<X />} label={t('wizard.closeFeedback')} tooltip={false} onClick={close} />
            </div>
            <textarea
              ref={field}
              id="roadmap-feedback"
              rows={3}
              placeholder={t('wizard.feedbackPlaceholder')}
              value={feedback}
              onChange={({ target }) => setFeedback(target.value)}
              onKeyDown={({ key }) => {
                if (key === 'Escape') fold()
              }}
              className="quillon-input min-h-20 resize-y"
            />
            <p className="text-xs leading-4 text-muted">{t('wizard.feedbackHint')}</p>
          </div>
        </Unfold>
      }
      actions={
        <>
          <Button
            ref={asks}
            variant={isAsking ? 'primary' : 'secondary'}
            disabled={loading}
            onClick={() => void regenerate()}
          >
            <RefreshCw size={16} aria-hidden className={loading ? 'animate-spin' : ''} />
            {t(isAsking ? 'common.confirm' : 'wizard.regenerate')}
          </Button>
          <Button
            variant={isAsking ? 'secondary' : 'primary'}
            disabled={loading || !phases.length}
            onClick={ways.onValidate}
          >
            {loading ? <Spinner size={16} /> : <Rocket size={16} aria-hidden />}
            {t(loading ? 'wizard.creatingInProgress' : 'wizard.createProjectBoard')}
          </Button>
        </>
      }
    >
      <RoadmapPhaseEditor phases={phases} onChange={onChange} disabled={loading} />
      <ConfirmDialog
        isOpen={isLeaving}
        title={t('wizard.leaveRoadmapTitle')}
        message={t('wizard.leaveRoadmapMessage')}
        confirmLabel={t('wizard.leaveRoadmapConfirm')}
        cancelLabel={t('wizard.leaveRoadmapCancel')}
        onCancel={() => setLeaving(false)}
        onConfirm={() => {
          // The dialog is closed before the parent is asked to go back, so it doesn't stay open if
          // this step remains.
          setLeaving(false)
          ways.onBack()
        }}
      />
    </StepFrame>
  )
}
