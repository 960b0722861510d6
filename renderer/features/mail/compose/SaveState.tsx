import { Check, CloudAlert } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { DraftState } from './session.ts'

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
  const isFine = syncStatus === 'local' || syncStatus === 'synced'
  const tone = saveState === 'error' ? 'text-error' : isSaved && !isFine ? 'text-warning' : 'text-muted'
  return (
    <p role="status" className={`flex min-w-0 items-center gap-1.5 text-xs ${tone}`}>
      {saveState === 'saving' && <Spinner size={12} />}
      {isSaved && <Check size={12} aria-hidden className={`shrink-0 ${isFine ? 'text-success' : ''}`} />}
      {saveState === 'error' && <CloudAlert size={12} aria-hidden className="shrink-0" />}
      <span className="truncate @max-lg:sr-only">{t(isSaved ? SYNCED[syncStatus] : STATES[saveState])}</span>
    </p>
  )
}
