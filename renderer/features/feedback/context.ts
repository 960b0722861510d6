import { useLocation } from 'react-router'
import type { FeedbackContext } from '../../api/feedback-talk.ts'
import { usePlatform } from '../../contexts/platform.tsx'
import { textFor, useLanguage } from '../../core/i18n.ts'

/** The program's version, written into the page when it is built. */
declare const __QUILLON_VERSION__: string

/** What is sent along with a comment that is begun now: the screen, but not what stands on it. */
export function useContextNow(): FeedbackContext {
  const { pathname } = useLocation()
  const kind = usePlatform()?.kind ?? 'web'
  const locale = useLanguage()
  return { path: pathname, platform: kind === 'web' ? 'cloud' : kind, version: __QUILLON_VERSION__, locale }
}

export const environmentOf = ({ platform, version }: FeedbackContext) =>
  [textFor(`feedback.platform.${platform}`, platform), version].filter(Boolean).join(' · ')
