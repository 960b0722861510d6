import { useId, type FormEvent } from 'react'
import type { RoadmapPhase } from '../../../api/roadmap.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { Input } from '../../../ui/Input.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useProjectData } from '../../projects/public.ts'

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
  const { projectId } = useProjectData()
  const { form, change, taken, giveUp } = useFormDraft(`roadmap-phase.${projectId}.${phase.id}`, {
    name: phase.name,
    description: phase.description,
  })
  const { name, description } = form
  const save = async (event: FormEvent) => {
    event.preventDefault()
    if (!(await onSave({ name: name.trim(), description: description.trim() }))) return
    taken()
    onClose()
  }
  const leave = () => {
    giveUp(isSaving)
    onClose()
  }
  return (
    <form className="grid gap-3 px-4 py-3" onSubmit={(event) => void save(event)}>
      <Input
        id={`${id}-name`}
        autoFocus
        label={t('roadmap.phaseName')}
        value={name}
        onChange={({ target }) => change({ name: target.value })}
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
        onChange={({ target }) => change({ description: target.value })}
      />
      <div className="flex justify-end gap-2">
        <Button variant="ghost" size="sm" onClick={leave}>
          {t('common.cancel')}
        </Button>
        <Button type="submit" size="sm" disabled={!name.trim()} aria-busy={isSaving}>
          {t('common.save')}
        </Button>
      </div>
    </form>
  )
}
