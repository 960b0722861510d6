/*
 * Lists the phases and turns small edits into change functions for onSave, worked out from the
 * phases it passes in and not from those on screen. It remembers which phases are open, which
 * deliverable is being named and which one waits for a confirmed removal. Adding stores a
 * deliverable under a default name first, then picks its id out of the saved list so that its row
 * shows a title field. The rename that follows leaves its promise in a ref for the next add to
 * wait for.
 */
import { useRef, useState } from 'react'
import type {
  PhaseTracking,
  ProjectRoadmap,
  RoadmapPhase,
  RoadmapProgress,
  RoadmapProgressCard,
} from '../../../api/roadmap.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { expectField, expectNothing, isStillExpected } from '../../../ui/behaviour/expect-field.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { addDeliverable, removeDeliverable, updateDeliverable, updatePhase } from '../../../ui/roadmap/phase-edits.ts'
import type { PhasesChange } from '../data/useRoadmap.ts'
import { phaseStateOf } from '../logic/phase-state.ts'
import { RoadmapPhaseItem } from './RoadmapPhaseItem.tsx'

interface Props {
  roadmap: ProjectRoadmap
  tracking: PhaseTracking | undefined
  progress: RoadmapProgress | undefined
  /** The card whose link is being saved. */
  busyCardId: string | null
  isSaving: boolean
  openCard(cardId: string): void
  onMove(card: RoadmapProgressCard, deliverableId: string | null, from: string): void
  /**
   * The change may get a newer list than `roadmap`, so it has to find things by id and not by
   * position.
   */
  onSave(change: PhasesChange): Promise<boolean>
}

/** The phases in their order. Small changes are saved at once, for everybody. */
export function PhaseList({ roadmap, tracking, progress, isSaving, onSave, ...cards }: Props) {
  const t = useText()
  const can = useProjectAbilities()
  const { phases } = roadmap
  // Counts for the first render alone: the first phase starts open, and phases that arrive later
  // start closed.
  const [opened, setOpened] = useState<ReadonlySet<string>>(new Set(phases.slice(0, 1).map(({ id }) => id)))
  const [doomed, setDoomed] = useState<{ phaseId: string; id: string; title: string } | null>(null)
  const [addedId, setAddedId] = useState<string | null>(null)
  // The save of the last typed title. It is null until there was one, and an add during some other
  // save then gives up.
  const naming = useRef<Promise<boolean>>(null)
  /** Somebody else may have removed the phase: then nothing is stored, and its person has to know. */
  const saveIn = ({ id, name }: RoadmapPhase, change: PhasesChange) =>
    onSave((now) => {
      // A null from here would pass for nothing to change, so a missing phase has to throw.
      if (now.some((phase) => phase.id === id)) return change(now)
      throw new UserFacingError(t('roadmapView.goneMeanwhile', { name }))
    })
  const add = async (phase: RoadmapPhase) => {
    // Announced before anything is awaited. The early returns take it back, and isStillExpected
    // decides at the end whether the field may still appear.
    expectField()
    // The press has ended the name of the last one. Where that couldn't be stored, its words still stand there.
    if (isSaving && !(await naming.current)) return expectNothing()
    // Captured from inside the change, because onSave only answers true or false and the new id is
    // needed afterwards.
    let next: RoadmapPhase[] = []
    // A second save has to wait for the first.
    const isSaved = await saveIn(
      phase,
      (now) => (next = addDeliverable(now, phase.id, t('roadmapView.newDeliverable'))),
    )
    if (!isSaved) return expectNothing()
    // The last deliverable of the phase is taken for the added one: with a and b stored and c
    // added, addedId becomes c. If none is found it is null, and no field shows.
    if (isStillExpected()) setAddedId(next.find(({ id }) => id === phase.id)?.deliverables.at(-1)?.id ?? null)
  }
  const toggle = (id: string) => {
    // React needs a new set to notice the change. delete answers false for an id that wasn't in
    // it, and that is the case for opening.
    const next = new Set(opened)
    if (!next.delete(id)) next.add(id)
    setOpened(next)
  }
  return (
    <>
      <ol className="grid">
        {phases.map((phase, index) => {
          // With executedPhases [0, 1] and currentPhaseIndex 1, index 2 is next and index 3
          // locked. An undefined state doesn't lock, so editing is then up to the abilities alone.
          const state = phaseStateOf(tracking, index)
          return (
            <RoadmapPhaseItem
              key={phase.id}
              phase={phase}
              index={index}
              state={state}
              isSaving={isSaving}
              roadmap={roadmap}
              {...cards}
              isLast={index === phases.length - 1}
              canEdit={can.editProject && state !== 'locked'}
              canLink={can.editCard && state !== 'locked'}
              progress={progress?.phases.find(({ phaseId }) => phaseId === phase.id)}
              isOpen={opened.has(phase.id)}
              onToggle={() => toggle(phase.id)}
              onRename={(rename) =>
                saveIn(phase, (now) => {
                  // saveIn has made sure that the phase is in this list, so the find can't miss.
                  const fields = rename(now.find(({ id }) => id === phase.id)!)
                  return fields ? updatePhase(now, phase.id, fields) : null
                })
              }
              onAdd={() => void add(phase)}
              addedId={addedId}
              onRenameAdded={(title) =>
                (naming.current = saveIn(phase, (now) => updateDeliverable(now, phase.id, addedId ?? '', { title })))
              }
              onNamed={() => setAddedId(null)}
              onRemove={({ id, title }) => setDoomed({ phaseId: phase.id, id, title })}
            />
          )
        })}
      </ol>
      <ConfirmDialog
        isOpen={doomed !== null}
        danger
        title={t('roadmapView.removeDeliverable')}
        message={t('roadmapView.removeQuestion', { title: doomed?.title ?? '' })}
        confirmLabel={t('common.remove')}
        onCancel={() => setDoomed(null)}
        onConfirm={() => {
          // The question closes before the save begins; doomed keeps its value within this render,
          // so the removal still knows its target.
          setDoomed(null)
          if (doomed) void onSave((now) => removeDeliverable(now, doomed.phaseId, doomed.id))
        }}
      />
    </>
  )
}
