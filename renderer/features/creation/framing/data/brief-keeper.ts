import type { WizardFraming } from '../../../../api/project-drafts.ts'
import { registerSignOutReset } from '../../../../core/sign-out.ts'
import { EMPTY_BRIEF, newProjectBriefKey, readBrief, storeBrief } from '../logic/brief.ts'

const QUIET_MS = 700

interface Place {
  orgSlug: string
  wsSlug: string
  projectId: string | null
}

/** Stores a brief once the person pauses: with its documents it is too long to be written at each key. */
export function createBriefKeeper({ orgSlug, wsSlug, projectId }: Place) {
  const key = newProjectBriefKey(orgSlug, wsSlug, projectId)
  let waiting: WizardFraming | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  const flush = () => {
    clearTimeout(timer)
    if (waiting) storeBrief(key, waiting)
    waiting = null
  }
  return {
    read: () => readBrief(key),
    /** Null forgets it. */
    keep(brief: WizardFraming | null) {
      clearTimeout(timer)
      waiting = brief
      if (brief) timer = setTimeout(flush, QUIET_MS)
      else storeBrief(key, EMPTY_BRIEF)
    },
    /** Until the returned function is called, nothing is lost when the window closes. */
    guard() {
      window.addEventListener('pagehide', flush)
      // Leaving the page after a sign-out would store it for the next person.
      const unregister = registerSignOutReset(() => {
        waiting = null
      })
      return () => {
        unregister()
        window.removeEventListener('pagehide', flush)
        flush()
      }
    },
  }
}
