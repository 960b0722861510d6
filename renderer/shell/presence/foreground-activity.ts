import { useEffect } from 'react'
import { fetchPellDesktopPending, postPellPresence } from '../../api/pell-follow-up.ts'
import { getQuillonBridge } from '../../core/bridge.ts'

const PING_PAUSE_MS = 60_000
const CHECK_MS = 30_000
/** The badge of the inbox uses the same notifications every 30 s, and they allow one question in ten seconds. */
const BESIDE_THE_BADGE_MS = 15_000
/** The main process takes no longer list. */
const MOST_AT_ONCE = 100

const ACTIVITY = ['pointerdown', 'keydown', 'focus'] as const

/** Tells the assistant that somebody is at work, at most once a minute. */
function reportPresence(orgSlug: string, wsSlug: string, signal: AbortSignal) {
  let isBusy = false
  let lastAt = -Infinity
  const ping = async ({ isTrusted }: Event) => {
    const isWorking = isTrusted && !document.hidden && document.hasFocus()
    if (!isWorking || isBusy || Date.now() - lastAt < PING_PAUSE_MS) return
    isBusy = true
    try {
      await postPellPresence(orgSlug, wsSlug)
      lastAt = Date.now()
    } catch (error) {
      console.warn('Pell foreground activity could not be recorded', error)
    }
    isBusy = false
  }
  for (const event of ACTIVITY)
    window.addEventListener(event, (happened) => void ping(happened), { passive: true, signal })
}

/** Has the desktop show what the assistant would like to say. */
function announcePending(orgSlug: string, wsSlug: string, signal: AbortSignal) {
  const desktop = getQuillonBridge()?.delegation
  if (!desktop) return () => {}
  let isBusy = false
  const check = async () => {
    if (isBusy) return
    isBusy = true
    try {
      const { workspaceId, items } = await fetchPellDesktopPending(orgSlug, wsSlug)
      const itemIds = items.slice(0, MOST_AT_ONCE).map(({ id }) => id)
      if (itemIds.length && !signal.aborted) await desktop.notify({ workspaceId, itemIds })
    } catch (error) {
      console.warn('Pell Desktop notifications could not be checked', error)
    }
    isBusy = false
  }
  let timer = setTimeout(() => {
    timer = setInterval(() => void check(), CHECK_MS)
  }, BESIDE_THE_BADGE_MS)
  return () => clearInterval(timer)
}

/** Lets the assistant know when the person is here, and the person what it has to say. */
export function useForegroundActivity(orgSlug: string, wsSlug: string, enabled: boolean) {
  useEffect(() => {
    if (!enabled || !orgSlug || !wsSlug) return
    const here = new AbortController()
    reportPresence(orgSlug, wsSlug, here.signal)
    const stop = announcePending(orgSlug, wsSlug, here.signal)
    return () => {
      here.abort()
      stop()
    }
  }, [orgSlug, wsSlug, enabled])
}
