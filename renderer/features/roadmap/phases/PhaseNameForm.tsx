/*
 * Edits the name and description of a phase in a draft keyed by project and phase, and merges it
 * with the stored words on saving. The merge runs inside the callback given to onSave. When it
 * throws, the person is asked which words stay: their own go through save again with isSure set,
 * the others end the draft.
 */
import { useId, type FormEvent } from 'react'
import type { RoadmapPhase } from '../../../api/roadmap.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { askWhichStays } from '../../../ui/compare/which-stays.ts'
import type { OvertakenError } from '../../../ui/forms/overtaken.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { Input } from '../../../ui/Input.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useProjectData } from '../../projects/public.ts'

type Words = Pick<RoadmapPhase, 'name' | 'description'>
/**
 * Cuts a phase down to the two edited fields, so that the rest, such as its deliverables, stays
 * out of draft and merge.
 */
const wordsOf = ({ name, description }: Words): Words => ({ name, description })

export interface PhaseNameFormProps {
  phase: RoadmapPhase
  isSaving: boolean
  /** Says whether it was saved. `rename` gets the phase as the cloud has it, and may leave it so. */
  onSave(rename: (newest: RoadmapPhase) => Words | null): Promise<boolean>
  onClose(): void
}

/** The name and the description of a phase. What is typed stays when it can't be saved. */
export function PhaseNameForm({ phase, isSaving, onSave, onClose }: PhaseNameFormProps) {
  const t = useText()
  const id = useId()
  const { projectId } = useProjectData()
  const { form, begun, change, taken, giveUp } = useFormDraft(`roadmap-phase.${projectId}.${phase.id}`, wordsOf(phase))
  const { name, description } = form
  const leave = () => {
    giveUp(isSaving)
    onClose()
  }
  const save = async (isSure = false) => {
    // Carries the conflict out of the callback, which can only answer with words or null. A null
    // alone looks like nothing to change, so this is checked before isSaved.
    let contested: OvertakenError | undefined
    const isSaved = await onSave((newest) => {
      try {
        const fields = mergeRecord(form, [begun], wordsOf(newest), isSure)
        // Trimmed after the merge, so that it applies to whichever words came out of it: " Launch
        // " is stored as "Launch".
        return { name: fields.name.trim(), description: fields.description.trim() }
      } catch (failure) {
        contested = failure as OvertakenError
        return null
      }
    })
    if (contested) {
      const { texts } = contested
      return askWhichStays({ texts, onChoose: (keepsMine) => void (keepsMine ? save(true) : leave()) })
    }
    // The form stays open with its draft, ready for another try.
    if (!isSaved) return
    taken()
    onClose()
  }
  const submit = (event: FormEvent) => {
    // Otherwise the browser would submit the form itself and load a page.
    event.preventDefault()
    void save()
  }
  return (
    <form className="grid gap-3 px-4 py-3" onSubmit={submit}>
      <Input
        id={`${id}-name`}
        autoFocus
        label={t('roadmap.phaseName')}
        value={name}
        onChange={({ target }) => change({ name: target.value })}
        onKeyDown={(event) => {
          // Escape closes this form alone and is kept from handlers further up. Unlike Cancel, it
          // doesn't give up the draft.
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
