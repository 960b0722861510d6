import { useId, useState, type FormEvent } from 'react'
import type { RoadmapPhase } from '../../../api/roadmap.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'

interface Props {
  phase: RoadmapPhase
  isSaving: boolean
  /** Says whether it was saved. */
  onSave(fields: Pick<RoadmapPhase, 'name' | 'description'>): Promise<boolean>
  onClose(): void
}

/** The name and the description of a phase. What is typed stays when it can't be saved. */
export function PhaseNameForm({ phase, isSaving, onSave, onClose }: Props) {
  const t = useText()
  const id = useId()
  const [name, setName] = useState(phase.name)
  const [description, setDescription] = useState(phase.description)
  const save = async (event: FormEvent) => {
    event.preventDefault()
    if (await onSave({ name: name.trim(), description: description.trim() })) onClose()
  }
  return (
    <form className="grid gap-3 px-4 py-3" onSubmit={(event) => void save(event)}>
      <Input
        id={`${id}-name`}
        autoFocus
        label={t('roadmap.phaseName')}
        value={name}
        onChange={({ target }) => setName(target.value)}
        onKeyDown={(event) => {
          if (event.key !== 'Escape') return
          event.stopPropagation()
          onClose()
        }}
      />
      <Textarea
        id={`${id}-description`}
        rows={2}
        label={t('roadmapView.phaseDescription')}
        value={description}
        onChange={({ target }) => setDescription(target.value)}
      />
      <div className="flex justify-end gap-2">
        <Button variant="ghost" size="sm" onClick={onClose}>
          {t('common.cancel')}
        </Button>
        <Button type="submit" size="sm" disabled={isSaving || !name.trim()}>
          {t('common.save')}
        </Button>
      </div>
    </form>
  )
}
