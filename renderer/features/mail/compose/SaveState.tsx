import { Check, CloudAlert } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { DraftState } from '../drafts/session.ts'

const SYNCED: Record<DraftState['syncStatus'], TextKey> = {
  local: 'mail.draftSaved',
  synced: 'mail.draftSyncedOutlook',
  error: 'mail.draftSyncError',
  offline: 'mail.draftSyncError',
  conflict: 'mail.draftConflict',
}
const STATES = { saving: 'mail.draftSaving', unsaved: 'mail.draftUnsaved', error: 'mail.draftSaveFailed' } as const

/** Says whether a draft is safe, and how its copy in the mailbox stands. */
export function SaveState({ saveState, syncStatus, isLocked }: DraftState) {
  const t = useText()
  if (isLocked) return null
  const isSaved = saveState === 'saved'
  const hasFailed = saveState === 'error'
  const isFine = syncStatus === 'local' || syncStatus === 'synced'
  const tone = hasFailed ? 'text-error' : isSaved && !isFine ? 'text-warning' : 'text-muted'
  return (
    <div className={`flex min-w-0 items-center gap-1.5 text-xs ${tone}`}>
      {saveState === 'saving' && <Spinner size={12} />}
      {isSaved && <Check size={12} aria-hidden className={`shrink-0 ${isFine ? 'text-success' : ''}`} />}
      {hasFailed && <CloudAlert size={12} aria-hidden className="shrink-0" />}
      <span aria-hidden className="truncate @max-lg:hidden">
        {t(isSaved ? SYNCED[syncStatus] : STATES[saveState])}
      </span>
      {/* Whoever writes and listens hears of a change for the worse or the better, not of every pause. */}
      <span role="status" className="sr-only">
        {t(hasFailed ? STATES.error : SYNCED[syncStatus])}
      </span>
    </div>
  )
}
