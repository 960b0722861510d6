import type { MeetingRecord } from '../../../api/meetings.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Props {
  speakers: MeetingRecord['speakers']
  /** The names that people gave them. An emptied one stays empty. */
  map: Readonly<Record<string, string>>
  canEdit: boolean
  isSaving: boolean
  failure: string | null
  onChange(map: Record<string, string>): void
  onSave(): void
  onClose(): void
}

/** Who spoke in a meeting. Two speakers with one name become one. */
export function Speakers({ speakers, map, canEdit, isSaving, failure, onChange, onSave, onClose }: Props) {
  const t = useText()
  return (
    <form
      className="grid w-80 max-w-[calc(100vw-3rem)] gap-3 p-1.5"
      onSubmit={(event) => {
        event.preventDefault()
        if (!isSaving) onSave()
      }}
    >
      <div>
        <h3 className="leading-5 font-semibold">{t('meetingDocumentActions.participants')}</h3>
        {canEdit && <p className="text-xs leading-4 text-muted">{t('meetingDocumentActions.mergeHint')}</p>}
      </div>
      <div className="grid max-h-80 gap-3 overflow-y-auto p-0.5">
        {speakers.map(({ id, label, segmentCount, displayName }) =>
          canEdit ? (
            <Input
              key={id}
              label={`${label} · ${t('meetingDocumentActions.segments', { count: segmentCount })}`}
              value={map[id] ?? displayName}
              onChange={({ target }) => onChange({ ...map, [id]: target.value })}
            />
          ) : (
            <p key={id}>
              {displayName}
              <span className="block text-xs text-muted">
                {t('meetingDocumentActions.segments', { count: segmentCount })}
              </span>
            </p>
          ),
        )}
      </div>
      {failure && (
        <p role="alert" className="text-xs leading-4 text-error">
          {failure}
        </p>
      )}
      <div className="flex justify-end gap-2">
        <Button variant="ghost" size="sm" onClick={onClose}>
          {t(canEdit ? 'common.cancel' : 'common.close')}
        </Button>
        {canEdit && (
          <Button type="submit" size="sm" disabled={isSaving}>
            {isSaving && <Spinner />}
            {t('common.save')}
          </Button>
        )}
      </div>
    </form>
  )
}
