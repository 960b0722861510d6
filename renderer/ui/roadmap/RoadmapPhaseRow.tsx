import { ChevronRight, Plus, Trash2 } from 'lucide-react'
import { useId, useRef } from 'react'
import type { RoadmapPhase } from '../../api/roadmap.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { type Hue, hueStyle } from '../format/hues.ts'
import { IconButton } from '../IconButton.tsx'
import { LongRows } from '../LongRows.tsx'
import { addDeliverable, removeDeliverable, updateDeliverable, updatePhase } from './phase-edits.ts'
import { RoadmapDeliverableRow } from './RoadmapDeliverableRow.tsx'
import { RoadmapPhaseMover } from './RoadmapPhaseMover.tsx'
import { RoadmapPhaseName } from './RoadmapPhaseName.tsx'

const ACCENTS: readonly Hue[] = ['blue', 'violet', 'cyan', 'pink', 'amber', 'emerald']

interface Props {
  phase: RoadmapPhase
  /** From 0. */
  index: number
  isLast: boolean
  isOpen: boolean
  isNew: boolean
  disabled: boolean
  onToggle(): void
  onMove(by: -1 | 1): void
  onRemove(): void
  onEdit(change: (phases: readonly RoadmapPhase[]) => RoadmapPhase[]): void
}

export function RoadmapPhaseRow({ phase, index, isLast, isOpen, isNew, disabled, ...acts }: Props) {
  const { onToggle, onMove, onRemove, onEdit } = acts
  const t = useText()
  const contentId = useId()
  const addButton = useRef<HTMLButtonElement>(null)
  const { id, name, description, deliverables } = phase
  return (
    <li
      style={hueStyle(ACCENTS[index % ACCENTS.length] ?? 'blue')}
      className="min-w-0 rounded-lg border border-l-2 border-line border-l-(--hue) bg-surface"
    >
      <div className="flex min-h-12 flex-wrap items-center gap-x-2 gap-y-1 px-2.5 py-2">
        <RoadmapPhaseMover name={name} isFirst={index === 0} isLast={isLast} disabled={disabled} onMove={onMove} />
        <IconButton
          size="sm"
          icon={<ChevronRight className={`transition-transform ${isOpen ? 'rotate-90' : ''}`} />}
          label={t('roadmap.deliverablesOf', { name })}
          tooltip={false}
          aria-expanded={isOpen}
          aria-controls={isOpen ? contentId : undefined}
          onClick={onToggle}
        />
        <span aria-hidden className="text-xs font-semibold text-(--hue) tabular-nums">
          {String(index + 1).padStart(2, '0')}
        </span>
        <div className="flex min-w-0 flex-1 basis-48">
          <RoadmapPhaseName
            phase={phase}
            isNew={isNew}
            disabled={disabled}
            onRename={(next) => onEdit((phases) => updatePhase(phases, id, { name: next }))}
          />
        </div>
        <span className="text-xs text-muted tabular-nums">
          {t('roadmap.deliverableCount', { count: deliverables.length })}
        </span>
        <IconButton
          size="sm"
          icon={<Trash2 />}
          label={t('roadmap.removePhase', { name })}
          tooltip={t('common.remove')}
          disabled={disabled}
          onClick={onRemove}
        />
      </div>
      {isOpen && (
        <div id={contentId} className="border-t border-line px-2.5 py-2">
          {description && <p className="px-2 pb-2 leading-5 wrap-anywhere text-muted">{description}</p>}
          <ul>
            <LongRows items={deliverables} idOf={(deliverable) => deliverable.id} rowHeight={32}>
              {(deliverable) => (
                <RoadmapDeliverableRow
                  deliverable={deliverable}
                  disabled={disabled}
                  onUpdate={(fields) => onEdit((phases) => updateDeliverable(phases, id, deliverable.id, fields))}
                  onUpdateAndAdd={(fields) =>
                    onEdit((phases) => addDeliverable(updateDeliverable(phases, id, deliverable.id, fields), id))
                  }
                  onRemove={() => {
                    addButton.current?.focus()
                    onEdit((phases) => removeDeliverable(phases, id, deliverable.id))
                  }}
                />
              )}
            </LongRows>
          </ul>
          <Button
            ref={addButton}
            variant="ghost"
            size="sm"
            about={name}
            disabled={disabled}
            onClick={() => onEdit((phases) => addDeliverable(phases, id))}
          >
            <Plus size={14} aria-hidden />
            {t('roadmap.addDeliverable')}
          </Button>
        </div>
      )}
    </li>
  )
}
