import { Check, Pencil, X } from 'lucide-react'
import { useState, type KeyboardEvent } from 'react'
import type { RoadmapPhase } from '../../api/roadmap.ts'
import { useText } from '../../core/i18n.ts'
import { typeOver } from '../behaviour/text-entry.ts'
import { IconButton } from '../IconButton.tsx'
import { Tag } from '../layout/Tag.tsx'

interface Props {
  phase: RoadmapPhase
  /** Its name is made up, and to be typed over. */
  isNew: boolean
  disabled: boolean
  onRename(name: string): void
}

function NameField({ phase, isNew, onRename, onDone }: Omit<Props, 'disabled'> & { onDone(isByKey: boolean): void }) {
  const t = useText()
  const [text, setText] = useState(phase.name)
  const commit = (isByKey: boolean) => {
    const name = text.trim()
    if (name && name !== phase.name) onRename(name)
    onDone(isByKey)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Enter') {
      // It would press the button that takes the field's place, and open the name again.
      event.preventDefault()
      commit(true)
    }
    if (event.key !== 'Escape') return
    event.stopPropagation()
    onDone(true)
  }
  return (
    <div
      className="flex min-w-0 flex-1 items-center gap-1"
      // Whoever goes on to "save" has a name there that is to be saved.
      onBlur={({ currentTarget, relatedTarget }) => {
        if (!currentTarget.contains(relatedTarget)) commit(false)
      }}
    >
      <input
        ref={isNew ? typeOver : undefined}
        autoFocus
        aria-label={t('roadmap.phaseName')}
        value={text}
        onChange={({ target }) => setText(target.value)}
        onKeyDown={onKeyDown}
        className="quillon-input quillon-input-compact h-7! min-w-0 flex-1 font-semibold"
      />
      <IconButton size="sm" icon={<Check />} label={t('common.confirm')} onClick={() => commit(true)} />
      <IconButton size="sm" icon={<X />} label={t('common.cancel')} onClick={() => onDone(true)} />
    </div>
  )
}

/** The name of a phase and how long it takes, with the way to another name. */
export function RoadmapPhaseName({ phase, isNew, disabled, onRename }: Props) {
  const t = useText()
  const [look, setLook] = useState<'read' | 'edit' | 'read-by-key'>(isNew ? 'edit' : 'read')
  if (look === 'edit')
    return (
      <NameField
        phase={phase}
        isNew={isNew}
        onRename={onRename}
        onDone={(isByKey) => setLook(isByKey ? 'read-by-key' : 'read')}
      />
    )
  return (
    <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-1.5">
      <h3 className="min-w-0 leading-5 font-semibold wrap-anywhere">{phase.name}</h3>
      <IconButton
        size="sm"
        icon={<Pencil />}
        label={t('roadmap.renamePhase', { name: phase.name })}
        tooltip={t('roadmap.rename')}
        autoFocus={look === 'read-by-key'}
        disabled={disabled}
        onClick={() => setLook('edit')}
      />
      {phase.estimatedDuration && <Tag>{phase.estimatedDuration}</Tag>}
    </div>
  )
}
