/*
 * Draws one dialog for writing either a mission or a decision, and hands the trimmed text to
 * `onCreate` as a `PilotageItemDraft`. What is typed lives in a draft keyed by kind and place, so
 * a mission and a decision begun in the same place don't share their text. Submitting awaits
 * `onCreate` first and calls `taken` only once that has resolved, so a rejection never reaches it.
 */
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { FormDialog } from '../../../ui/forms/FormDialog.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'

export type PilotageItemKind = 'mission' | 'decision'
export type PilotageItemDraft =
  | { kind: 'mission'; objective: string }
  | { kind: 'decision'; title: string; impact: string }

const LONGEST_TITLE = 200
const LONGEST_TEXT = 2000

interface Props {
  /** Names the place for which it is written. */
  place: string
  /** What is being written; nothing, and the dialog is closed. */
  kind: PilotageItemKind | null
  onClose(): void
  /** Rejects when it was not saved: the dialog then says why and keeps the text. */
  onCreate(draft: PilotageItemDraft): Promise<unknown>
}

/** Writes a new mission or decision of the cockpit. */
export function CreatePilotageItemModal({ place, kind, onClose, onCreate }: Props) {
  const t = useText()
  /** The dialog keeps its look while it leaves. */
  const [look, setLook] = useState<PilotageItemKind>('mission')
  // Setting state while drawing makes React draw again at once, and the comparison keeps that from
  // looping. A `kind` of null changes nothing here, so a closing dialog keeps its last title,
  // fields and draft key.
  if (kind && kind !== look) setLook(kind)

  const isDecision = (kind ?? look) === 'decision'
  const title = t(isDecision ? 'cockpit.decisions.new' : 'cockpit.missions.new')
  const fallback = isDecision ? 'api.pilotage.createDecisionFailed' : 'api.pilotage.createMissionFailed'
  const { isBusy, error, submit } = useSubmission(kind !== null, fallback, title, { announces: true })
  // Both kinds share one shape: `name` holds a mission's objective or a decision's title, and
  // `impact` stays empty for a mission.
  const { form, change, taken, giveUp } = useFormDraft(`cockpit-${kind ?? look}.${place}`, { name: '', impact: '' })
  const { name, impact } = form
  // Spaces alone count as nothing typed: "  " becomes "", which leaves `canSubmit` false. The
  // untrimmed text stays in the field.
  const typed = name.trim()
  const create = () =>
    submit(async () => {
      await onCreate(
        isDecision ? { kind: 'decision', title: typed, impact: impact.trim() } : { kind: 'mission', objective: typed },
      )
      taken()
    }, onClose)
  return (
    <FormDialog
      isOpen={kind !== null}
      size="sm"
      title={title}
      submitLabel={t('common.create')}
      busyLabel={t('common.creating')}
      isBusy={isBusy}
      canSubmit={typed !== ''}
      error={error}
      onSubmit={() => void create()}
      onClose={() => {
        // Must know whether a submission is still under way, since the dialog can be closed before
        // the answer comes.
        giveUp(isBusy)
        onClose()
      }}
    >
      {isDecision ? (
        <>
          <Input
            autoFocus
            label={t('cockpit.create.field.decision')}
            placeholder={t('cockpit.create.placeholder.decision')}
            maxLength={LONGEST_TITLE}
            value={name}
            onChange={({ target }) => change({ name: target.value })}
          />
          <Textarea
            label={t('cockpit.create.field.impact')}
            placeholder={t('cockpit.create.placeholder.impact')}
            rows={3}
            maxLength={LONGEST_TEXT}
            value={impact}
            onChange={({ target }) => change({ impact: target.value })}
          />
        </>
      ) : (
        <Textarea
          autoFocus
          label={t('cockpit.create.field.objective')}
          placeholder={t('cockpit.create.placeholder.mission')}
          rows={3}
          maxLength={LONGEST_TEXT}
          value={name}
          onChange={({ target }) => change({ name: target.value })}
        />
      )}
      <p className="text-xs text-muted">
        {t(isDecision ? 'cockpit.create.tip.decision' : 'cockpit.create.tip.mission')}
      </p>
    </FormDialog>
  )
}
