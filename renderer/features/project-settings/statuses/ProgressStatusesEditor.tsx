import { RotateCcw } from 'lucide-react'
import { useRef, useState } from 'react'
import { normalizeProgressStatuses } from '../../../api/progress-status-rules.ts'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import { useText } from '../../../core/i18n.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { dropForm } from '../../../ui/forms/kept-form.ts'
import { StatusDraft } from './StatusDraft.tsx'
import { StatusLines } from './StatusLines.tsx'

interface Props {
  /** As last loaded or saved. */
  statuses: readonly ProgressStatus[]
  variant: 'workspace' | 'project'
  /** The workspace or the project that has the list. */
  owner: string
  /** The project uses the workspace's list. */
  inherited?: boolean
  /** Gets the whole list. What it rejects with is shown. */
  onSave(statuses: ProgressStatus[]): Promise<unknown>
  /** Reads the whole list anew, for everybody who shows it. */
  onRead(): Promise<readonly ProgressStatus[]>
  /** Gives a project the workspace's list again, and says itself when that fails. */
  onReset?(): Promise<unknown>
  /** How many columns stand for a status; undefined where nobody knows. */
  columnsOf?(statusId: string): number | undefined
  readOnly?: boolean
}

/** One list of progress statuses. It saves itself. */
export default function ProgressStatusesEditor({ statuses, variant, owner, onSave, onRead, onReset, ...rest }: Props) {
  const { inherited = false, readOnly = false, columnsOf = () => undefined } = rest
  const t = useText()
  const [isAsking, setAsking] = useState(false)
  const [isResetting, setResetting] = useState(false)
  /** A draft that was thrown away is not taken up again: the next one begins with what the owner hands over. */
  const [draft, setDraft] = useState(0)
  const name = `statuses:${owner}`
  const saving = useRef<Promise<unknown>>(undefined)
  const save = (list: ProgressStatus[]) => {
    const sent = onSave(list)
    saving.current = sent.catch(() => undefined)
    return sent
  }
  const reset = () => {
    setAsking(false)
    if (!onReset) return
    setResetting(true)
    // A save that arrived after it would undo it.
    void Promise.resolve(saving.current)
      .then(onReset)
      .catch(warnOnFailure('resetting the progress statuses'))
      .then(() => {
        setResetting(false)
        dropForm(name)
        setDraft((now) => now + 1)
      })
  }
  const isProject = variant === 'project'
  const title = t(isProject ? 'progressStatuses.projectTitle' : 'progressStatuses.workspaceTitle')
  return (
    <section aria-label={title} className="grid gap-4">
      <header className="flex flex-wrap items-start justify-between gap-x-4 gap-y-2">
        <div className="min-w-50 flex-1">
          {/* The panel of a project has this title already. */}
          <h3 className={isProject ? 'sr-only' : 'font-semibold'}>{title}</h3>
          <p className="leading-4.5 text-muted">{t('progressStatuses.subtitle')}</p>
        </div>
        {isProject && (
          <div className="flex items-center gap-2">
            <Badge variant={inherited ? 'success' : 'accent'}>
              {t(inherited ? 'progressStatuses.inherited' : 'progressStatuses.custom')}
            </Badge>
            {!readOnly && (
              <Button variant="secondary" size="sm" disabled={inherited || isResetting} onClick={() => setAsking(true)}>
                <RotateCcw size={12} aria-hidden />
                {t(isResetting ? 'common.processing' : 'progressStatuses.reset')}
              </Button>
            )}
          </div>
        )}
      </header>
      {readOnly ? (
        <>
          <StatusLines label={title} statuses={normalizeProgressStatuses(statuses)} />
          <p className="text-xs text-muted">
            {t(isProject ? 'progressStatuses.readOnlyProject' : 'progressStatuses.readOnly')}
          </p>
        </>
      ) : (
        <StatusDraft
          key={draft}
          name={name}
          statuses={statuses}
          isDropped={isResetting}
          onSave={save}
          onRead={onRead}
          columnsOf={columnsOf}
        />
      )}
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('progressStatuses.resetTitle')}
        message={t('progressStatuses.resetMessage', { count: statuses.length })}
        confirmLabel={t('progressStatuses.resetConfirm')}
        onConfirm={reset}
        onCancel={() => setAsking(false)}
      />
    </section>
  )
}
