/*
 * Shows agents as a column of buttons, with the one that selectedId names pressed. It holds no
 * state: a click hands the id to onSelect, and the mark moves once the parent passes a new
 * selectedId.
 */
import { Check, TriangleAlert } from 'lucide-react'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'

export interface AgentOption {
  id: string
  name: string
  status: 'active' | 'paused' | 'disabled'
}

const DOTS: Record<AgentOption['status'], string> = { active: 'bg-emerald', paused: 'bg-amber', disabled: 'bg-slate' }

interface Props {
  label: string
  agents: readonly AgentOption[]
  selectedId: string | undefined
  onSelect(agentId: string): void
  emptyLabel: string
  /** Absent where the list may lack some. */
  unknownLabel: string | undefined
}

/** One agent of all. A stored one that is gone stays until another is chosen. */
export function AgentPickerList({ label, agents, selectedId, onSelect, emptyLabel, unknownLabel }: Props) {
  // Returns before the check for a lost agent, so an empty list shows emptyLabel alone, even when
  // an id is stored.
  if (!agents.length)
    return (
      <p className="rounded-lg border border-dashed border-line-strong px-3 py-4 text-center text-muted">
        {emptyLabel}
      </p>
    )
  // Without unknownLabel there is no warning, which is how a caller with an unsure list keeps it
  // away. Nothing selected is not a loss either. With agents a and b, a stored c brings the
  // warning and leaves both buttons unpressed.
  const isGone = unknownLabel && selectedId !== undefined && !agents.some(({ id }) => id === selectedId)
  return (
    <div role="group" aria-label={label} className="grid max-h-61 gap-1 overflow-y-auto">
      {isGone && (
        <p role="status" className="flex items-center gap-2 py-1 text-xs text-warning">
          <TriangleAlert size={12} aria-hidden />
          {unknownLabel}
        </p>
      )}
      {agents.map(({ id, name, status }) => (
        <button
          key={id}
          type="button"
          aria-pressed={id === selectedId}
          onClick={() => onSelect(id)}
          className="flex h-9 items-center gap-2.5 rounded-lg px-2 text-left transition hover:bg-hover aria-pressed:bg-press"
        >
          <UserAvatar name={name} isAgent />
          <span className="min-w-0 flex-1 truncate">{name}</span>
          <i aria-hidden className={`size-1.5 rounded-full ${DOTS[status]}`} />
          {id === selectedId && <Check size={14} aria-hidden />}
        </button>
      ))}
    </div>
  )
}
