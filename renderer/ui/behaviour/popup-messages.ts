import { useEffect, useEffectEvent, type RefObject } from 'react'
import { CLOUD_API_BASE_URL } from '../../core/cloud-address.ts'
import { isTrustedPopupMessage } from './popup-sign-in.ts'

/** How a sign-in in another window ended, as that window says it. */
export interface Completion {
  ok?: unknown
  error?: string | null
  errorCode?: string | null
  guildId?: string | null
  /** Some say everything in here. */
  payload?: { provider?: unknown; ok?: unknown; error?: unknown } | null
}

/** Hears the window that this page opened, and no other. It is closed and forgotten before the answer counts. */
export function usePopupCompletion(
  type: string,
  popupRef: RefObject<Window | null>,
  onComplete: (completion: Completion) => void,
) {
  const hear = useEffectEvent((event: MessageEvent) => {
    const said = event.data as (Completion & { type?: unknown }) | null
    if (said?.type !== type || !isTrustedPopupMessage(event, popupRef.current, CLOUD_API_BASE_URL)) return
    popupRef.current?.close()
    popupRef.current = null
    onComplete(said)
  })
  useEffect(() => {
    const listener = (event: MessageEvent) => hear(event)
    window.addEventListener('message', listener)
    return () => window.removeEventListener('message', listener)
  }, [])
}
