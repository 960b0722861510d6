/*
 * Lets somebody edit a whole roadmap draft and keeps no state of its own. Each change goes up
 * through `onChange` and comes back as a new `draft`, so the owner decides where it is kept and
 * when it ends. Saving hands over the draft with its phases run through `phasesToSave`, and the
 * fields are locked until `isSaving` falls.
 */
import type { RoadmapPhase } from '../../api/roadmap.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { ScreenHeader } from '../../ui/layout/ScreenHeader.tsx'
import { ScrollArea } from '../../ui/layout/ScrollArea.tsx'
import { countDeliverables, phasesToSave } from '../../ui/roadmap/phase-edits.ts'
import { RoadmapPhaseEditor } from '../../ui/roadmap/RoadmapPhaseEditor.tsx'
import { Spinner } from '../../ui/Spinner.tsx'
import type { RoadmapEditDraft } from './data/edit-draft.ts'

interface Props {
  draft: RoadmapEditDraft
  error: string | null
  isSaving: boolean
  /** How many cards belong to a deliverable that would go. */
  lostCards: number
  /**
   * Hands over phases alone; the mode and the revision stay with whoever holds the draft.
   */
  onChange(phases: RoadmapPhase[]): void
  onCancel(): void
  onSave(draft: RoadmapEditDraft): unknown
}

/** The whole roadmap, until somebody saves it or gives the changes up. */
export function RoadmapEditor({ draft, error, isSaving, lostCards, onChange, onCancel, onSave }: Props) {
  const t = useText()
  const { mode, phases } = draft
  /** One that somebody has begun to write by hand, and not touched yet. */
  const [first] = phases
  // Recognised by the translated default name, so renaming the phase or adding a second one ends
  // it. Until then the phase's id goes to the phase editor as `newId`.
  const isUntouched = mode === 'create' && phases.length === 1 && first?.name === t('roadmapView.firstPhase')
  // Counts the draft as it stands on screen, before `phasesToSave` has gone over it.
  const counts = [
    t('wizard.phaseCount', { count: phases.length }),
    t('roadmap.deliverableCount', { count: countDeliverables(phases) }),
  ]
  // A draft without phases cannot be saved from here, though it can be cancelled. The strip for
  // messages vanishes with its padding when neither callout is there.
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <ScreenHeader
        level={2}
        title={t(mode === 'create' ? 'roadmapView.newRoadmap' : 'roadmapView.editRoadmap')}
        detail={counts.join(' · ')}
      >
        <Button variant="secondary" disabled={isSaving} onClick={onCancel}>
          {t('common.cancel')}
        </Button>
        <Button
          disabled={isSaving || !phases.length}
          onClick={() => void onSave({ ...draft, phases: phasesToSave(phases) })}
        >
          {isSaving && <Spinner />}
          {t(isSaving ? 'common.saving' : 'common.save')}
        </Button>
      </ScreenHeader>
      {/* Here it is seen however far somebody has scrolled: saving once more is meant. */}
      <div className="mx-auto grid w-full max-w-220 gap-4 px-6 pt-4 pb-2 empty:hidden">
        {error && (
          <Callout tone="error" role="alert">
            {error}
          </Callout>
        )}
        {lostCards > 0 && <Callout tone="warning">{t('roadmapView.lostCards', { count: lostCards })}</Callout>}
      </div>
      <ScrollArea place="roadmap editor">
        <div className="mx-auto max-w-220 p-6">
          <RoadmapPhaseEditor
            phases={phases}
            onChange={onChange}
            disabled={isSaving}
            newId={isUntouched ? first?.id : undefined}
          />
        </div>
      </ScrollArea>
    </div>
  )
}
