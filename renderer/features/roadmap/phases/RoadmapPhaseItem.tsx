/*
 * Draws one phase on the line of the roadmap: its marker, a header that folds it and, when open,
 * its deliverables. Its only own state is whether the name form stands in place of the header;
 * what is open, what is being named and the saving belong to the owner, reached through callbacks.
 * Progress is matched to deliverables by id, so one without an entry still gets its row.
 */
import { Lock, PencilLine, Plus } from 'lucide-react'
import { useId, useState } from 'react'
import type {
  ProjectRoadmap,
  RoadmapDeliverable,
  RoadmapPhase,
  RoadmapProgress,
  RoadmapProgressCard,
} from '../../../api/roadmap.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { LongRows } from '../../../ui/LongRows.tsx'
import { RoadmapStageBar } from '../../../ui/roadmap/RoadmapStages.tsx'
import { Ring } from '../../projects/public.ts'
import type { PhaseState } from '../logic/phase-state.ts'
import { DeliverableItem } from './DeliverableItem.tsx'
import { PhaseMarker } from './PhaseMarker.tsx'
import { PhaseNameForm, type PhaseNameFormProps } from './PhaseNameForm.tsx'

/**
 * One phase's share of the progress, with an entry for its deliverables inside.
 */
type Progress = RoadmapProgress['phases'][number]

interface Props {
  phase: RoadmapPhase
  /** From 0. */
  index: number
  /**
   * The last phase draws no connecting line and leaves no gap below.
   */
  isLast: boolean
  /**
   * Undefined shows no badge and gives the marker its plain number, unless all is accepted.
   */
  state: PhaseState | undefined
  /** Undefined until it is read. */
  progress: Progress | undefined
  roadmap: ProjectRoadmap
  busyCardId: string | null
  isSaving: boolean
  /**
   * Covers the name, adding and removing. Linking cards goes by canLink, so a person may have one
   * without the other.
   */
  canEdit: boolean
  canLink: boolean
  isOpen: boolean
  onToggle(): void
  /**
   * Takes a function and not the new words, since these are worked out from the phase as it is
   * stored when the save runs.
   */
  onRename: PhaseNameFormProps['onSave']
  onAdd(): void
  /** The deliverable whose name is to be typed over. */
  addedId: string | null
  /**
   * Gets no id: the owner applies the title to the deliverable that addedId names.
   */
  onRenameAdded(title: string): Promise<boolean>
  /**
   * The owner sets addedId back to null, and the row shows plain text again.
   */
  onNamed(): void
  /**
   * Only asks for it; the owner puts a question before anything is removed.
   */
  onRemove(deliverable: RoadmapDeliverable): void
  openCard(cardId: string): void
  onMove(card: RoadmapProgressCard, deliverableId: string | null, from: string): void
}

/**
 * Looked up by PhaseState, so a new state without an entry here fails the type check where the
 * badge is drawn.
 */
const BADGES = {
  executed: { variant: 'ai', label: 'roadmapView.phaseGenerated' },
  next: { variant: 'accent', label: 'roadmapView.phaseNext' },
  locked: { variant: 'default', label: 'roadmapView.phaseLocked' },
} as const

/** How much of a phase is accepted, and where the rest of its cards stand. */
function PhaseProgress({ acceptedPercent, done, total, counts }: Progress) {
  // The percentage may be null by its type, hence the 0 for the ring. The header below shows this
  // part only for a number, and 0 is one: an untouched phase with a percentage of 0 gets its ring
  // too.
  return (
    <div className="flex shrink-0 items-center gap-3">
      <span className="grid w-16 gap-1 text-right text-xs leading-4 text-muted tabular-nums">
        {phrase(done, '/', total)}
        <RoadmapStageBar counts={counts} className="h-1" />
      </span>
      <span className="relative grid size-9 place-items-center text-2xs font-medium tabular-nums">
        <Ring share={acceptedPercent ?? 0} className="absolute inset-0" />
        {acceptedPercent}
      </span>
    </div>
  )
}

/** A phase on the line of a roadmap, with its deliverables when it is open. */
export function RoadmapPhaseItem({ phase, index, isLast, state, progress, isOpen, onToggle, ...props }: Props) {
  const { roadmap, busyCardId, isSaving, canEdit, canLink, onRename, onAdd, onRemove, openCard, onMove } = props
  // While addedId is set, the add button stays enabled even during a save. Pressing it takes the
  // focus from the title field, whose blur starts that very save; a disabled button would lose the
  // press, whereas onAdd waits for the name to be stored.
  const { addedId, onRenameAdded, onNamed } = props
  const t = useText()
  // The button names its content by this id only while the phase is open, as the element isn't in
  // the page otherwise.
  const contentId = useId()
  // While this is true the header and its fold button are gone, so the phase stays open or closed
  // as it was. The form sets it back after a save, Cancel or Escape.
  const [isRenaming, setRenaming] = useState(false)
  // Description and duration may be empty, and their elements are then left out. The accepted
  // count needs a total above 0, whereas the ring needs a percentage, so either can show without
  // the other.
  const { name, description, estimatedDuration, deliverables } = phase
  // The fold button's after layer is stretched over the whole header, so a press anywhere on it
  // toggles the phase. The rename button is therefore positioned as well: it lies above that layer
  // and gets its own presses. LongRows is given the same height of 72 that DeliverableItem
  // reserves for rows the browser hasn't rendered yet, so the two belong together when the row
  // layout changes.
  return (
    <li className={`relative flex gap-4 ${isLast ? '' : 'pb-3'}`}>
      {!isLast && <span aria-hidden className="absolute top-4 bottom-0 left-3.75 w-px bg-line-strong" />}
      <PhaseMarker index={index} state={state} percent={progress?.acceptedPercent ?? null} />
      <div
        className={`min-w-0 flex-1 rounded-lg border border-line bg-surface ${state === 'locked' ? 'text-muted' : ''}`}
      >
        {isRenaming ? (
          <PhaseNameForm phase={phase} isSaving={isSaving} onSave={onRename} onClose={() => setRenaming(false)} />
        ) : (
          <div className="group relative flex min-h-13 flex-wrap items-center gap-x-4 gap-y-2 px-4 py-2.5">
            <div className="min-w-[min(100%,14rem)] flex-1">
              <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
                <h3 className="min-w-0 font-semibold wrap-anywhere">
                  <button
                    type="button"
                    aria-expanded={isOpen}
                    aria-controls={isOpen ? contentId : undefined}
                    onClick={onToggle}
                    className="flex items-center gap-2 text-left after:absolute after:inset-0 after:rounded-lg after:transition hover:after:bg-hover"
                  >
                    <FoldMark isOpen={isOpen} />
                    {name}
                  </button>
                </h3>
                {state && (
                  <Badge variant={BADGES[state].variant}>
                    {state === 'locked' && <Lock aria-hidden />}
                    {t(BADGES[state].label)}
                  </Badge>
                )}
                {canEdit && (
                  <IconButton
                    size="sm"
                    icon={<PencilLine />}
                    label={t('roadmap.renamePhase', { name })}
                    tooltip={t('roadmap.rename')}
                    disabled={isSaving}
                    onClick={() => setRenaming(true)}
                    className="relative opacity-0 group-focus-within:opacity-100 group-hover:opacity-100"
                  />
                )}
              </div>
              {description && <p className="mt-0.5 line-clamp-2 pl-5.5 text-muted">{description}</p>}
              <p className="mt-0.5 flex flex-wrap gap-x-3 pl-5.5 text-xs leading-4 text-muted empty:hidden">
                {estimatedDuration && <span>{estimatedDuration}</span>}
                {progress && progress.total > 0 && (
                  <span className="tabular-nums">
                    {t('roadmapView.acceptedOfTotal', { accepted: progress.done, total: progress.total })}
                  </span>
                )}
              </p>
            </div>
            {typeof progress?.acceptedPercent === 'number' && <PhaseProgress {...progress} />}
          </div>
        )}
        {isOpen && (
          <div id={contentId} className="border-t border-line px-4 py-2.5">
            <div className="flex min-h-8 items-center justify-between gap-3">
              <h4 className="text-xs leading-4 font-semibold text-muted">
                {t('roadmapView.deliverables', { count: deliverables.length })}
              </h4>
              {canEdit && (
                <Button variant="ghost" size="sm" disabled={isSaving && addedId === null} onClick={onAdd}>
                  <Plus size={14} aria-hidden />
                  {t('common.add')}
                </Button>
              )}
            </div>
            {deliverables.length === 0 && <p className="text-muted">{t('roadmapView.noDeliverables')}</p>}
            <ul className="grid divide-y divide-line">
              <LongRows items={deliverables} idOf={({ id }) => id} rowHeight={72}>
                {(deliverable) => (
                  <DeliverableItem
                    deliverable={deliverable}
                    isNew={deliverable.id === addedId}
                    onRename={onRenameAdded}
                    onDone={onNamed}
                    roadmap={roadmap}
                    busyCardId={busyCardId}
                    isSaving={isSaving}
                    canEdit={canEdit}
                    canLink={canLink}
                    openCard={openCard}
                    onMove={onMove}
                    progress={progress?.deliverables.find(({ deliverableId }) => deliverableId === deliverable.id)}
                    isKnown={progress !== undefined}
                    onRemove={() => onRemove(deliverable)}
                  />
                )}
              </LongRows>
            </ul>
          </div>
        )}
      </div>
    </li>
  )
}
