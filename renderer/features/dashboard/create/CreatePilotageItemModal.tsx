import { useId, useRef, useState, type FormEvent } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'

export type PilotageItemKind = 'mission' | 'decision'
export type PilotageItemDraft =
  | { kind: 'mission'; objective: string }
  | { kind: 'decision'; title: string; impact: string }

const LONGEST_TITLE = 200
const LONGEST_TEXT = 2000

interface Props {
  /** What is being written; nothing, and the dialog is closed. */
  kind: PilotageItemKind | null
  onClose(): void
  /** Rejects when it was not saved: the dialog then says why and keeps the text. */
  onCreate(draft: PilotageItemDraft): Promise<unknown>
}

/** Writes a new mission or decision of the cockpit. */
export function CreatePilotageItemModal({ kind, onClose, onCreate }: Props) {
  const t = useText()
  const formId = useId()
  const isSent = useRef(false)
  /** The dialog keeps its look while it leaves. */
  const [look, setLook] = useState<PilotageItemKind>('mission')
  const [name, setName] = useState('')
  const [impact, setImpact] = useState('')
  const [error, setError] = useState('')
  const [isSubmitting, setSubmitting] = useState(false)
  if (kind && kind !== look) setLook(kind)

  const isDecision = (kind ?? look) === 'decision'
  const typed = name.trim()
  const end = () => {
    setName('')
    setImpact('')
    setError('')
    onClose()
  }
  const submit = async (event: FormEvent) => {
    event.preventDefault()
    if (!kind || !typed || isSent.current) return
    isSent.current = true
    setSubmitting(true)
    setError('')
    try {
      await onCreate(kind === 'decision' ? { kind, title: typed, impact: impact.trim() } : { kind, objective: typed })
      end()
    } catch (failure) {
      const fallback = isDecision ? 'api.pilotage.createDecisionFailed' : 'api.pilotage.createMissionFailed'
      setError(safeErrorMessage(failure, t(fallback)))
    }
    isSent.current = false
    setSubmitting(false)
  }
  return (
    <Modal
      isOpen={kind !== null}
      size="sm"
      onClose={() => {
        if (!isSubmitting) end()
      }}
      title={t(isDecision ? 'cockpit.decisions.new' : 'cockpit.missions.new')}
      footer={
        <div className="flex justify-end gap-2">
          <Button variant="ghost" disabled={isSubmitting} onClick={end}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" form={formId} disabled={!typed || isSubmitting} aria-busy={isSubmitting}>
            {isSubmitting && <Spinner />}
            {t(isSubmitting ? 'common.creating' : 'common.create')}
          </Button>
        </div>
      }
    >
      <form id={formId} className="grid gap-3" onSubmit={(event) => void submit(event)}>
        {isDecision ? (
          <>
            <Input
              autoFocus
              label={t('cockpit.create.field.decision')}
              placeholder={t('cockpit.create.placeholder.decision')}
              maxLength={LONGEST_TITLE}
              disabled={isSubmitting}
              value={name}
              onChange={({ target }) => setName(target.value)}
            />
            <Textarea
              label={t('cockpit.create.field.impact')}
              placeholder={t('cockpit.create.placeholder.impact')}
              rows={3}
              maxLength={LONGEST_TEXT}
              disabled={isSubmitting}
              value={impact}
              onChange={({ target }) => setImpact(target.value)}
            />
          </>
        ) : (
          <Textarea
            autoFocus
            label={t('cockpit.create.field.objective')}
            placeholder={t('cockpit.create.placeholder.mission')}
            rows={3}
            maxLength={LONGEST_TEXT}
            disabled={isSubmitting}
            value={name}
            onChange={({ target }) => setName(target.value)}
          />
        )}
        <p className="text-xs text-muted">
          {t(isDecision ? 'cockpit.create.tip.decision' : 'cockpit.create.tip.mission')}
        </p>
        {error && (
          <p role="alert" className="text-error">
            {error}
          </p>
        )}
      </form>
    </Modal>
  )
}
