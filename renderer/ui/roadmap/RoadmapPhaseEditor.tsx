import { Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import type { RoadmapPhase } from '../../api/roadmap.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { movePhase, newPhase, removePhase } from './phase-edits.ts'
import { RoadmapPhaseRow } from './RoadmapPhaseRow.tsx'

interface Props {
  phases: readonly RoadmapPhase[]
  /** Gets the whole new list after every edit. Save it through `phasesToSave`. */
  onChange(phases: RoadmapPhase[]): void
  disabled?: boolean
  /** A phase with a made-up name, to be typed over. */
  newId?: string | undefined
}

/** Edits the phases and deliverables of a roadmap. Its host keeps and saves them. */
export function RoadmapPhaseEditor({ phases, onChange, disabled = false, newId }: Props) {
  const t = useText()
  const addButton = useRef<HTMLButtonElement>(null)
  const [folded, setFolded] = useState<ReadonlySet<string>>(new Set())

  const [addedId, setAddedId] = useState(newId)
  const add = () => {
    const added = newPhase(phases, t('roadmap.newPhase'))
    setAddedId(added.id)
    onChange([...phases, added])
  }
  const toggle = (id: string) => {
    const next = new Set(folded)
    if (!next.delete(id)) next.add(id)
    setFolded(next)
  }
  return (
    <div className="grid justify-items-start gap-3">
      <ol className="grid w-full gap-3 empty:hidden">
        {phases.map((phase, index) => (
          <RoadmapPhaseRow
            key={phase.id}
            phase={phase}
            index={index}
            isLast={index === phases.length - 1}
            isNew={phase.id === addedId}
            isOpen={!folded.has(phase.id)}
            disabled={disabled}
            onToggle={() => toggle(phase.id)}
            onMove={(by) => onChange(movePhase(phases, phase.id, by))}
            onRemove={() => {
              addButton.current?.focus()
              onChange(removePhase(phases, phase.id))
            }}
            onEdit={(change) => onChange(change(phases))}
          />
        ))}
      </ol>
      <Button ref={addButton} variant="secondary" size="sm" disabled={disabled} onClick={add}>
        <Plus size={14} aria-hidden />
        {t('roadmap.addPhase')}
      </Button>
    </div>
  )
}
