import type { DraftFraming } from '../../../../api/project-drafts.ts'
import { storeBrief } from '../logic/brief.ts'
import { writeLocalDraft } from '../../../../core/local-drafts.ts'

const QUIET_MS = 700

/** Stores a brief once the person pauses: with its documents it is too long to be written at each key. */
export function createBriefKeeper(key: string) {
  let waiting: DraftFraming | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  const flush = () => {
    clearTimeout(timer)
    if (waiting) storeBrief(key, waiting)
    waiting = null
  }
  return {
    keep(brief: DraftFraming | null) {
      clearTimeout(timer)
      waiting = brief
      if (brief) timer = setTimeout(flush, QUIET_MS)
      else writeLocalDraft('local', key, null)
    },
    /** Until the returned function is called, nothing is lost when the window closes. */
    guard() {
      window.addEventListener('pagehide', flush)
      return () => {
        window.removeEventListener('pagehide', flush)
        flush()
      }
    },
  }
}
