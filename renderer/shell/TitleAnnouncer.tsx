import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'
import { useLocation } from 'react-router'
import { buildDocumentTitle, getDocumentTitleParts, subscribeDocumentTitleParts } from '../core/page-title.ts'
import { goToScreen, leaveOldScreen } from './frame/screen-focus.ts'

const SETTLED_AFTER_MS = 400

/** Names the window after the screen, tells screen readers where they are, and brings the keyboard there. */
export function TitleAnnouncer() {
  const { pathname } = useLocation()
  const names = useSyncExternalStore(subscribeDocumentTitleParts, getDocumentTitleParts)
  const title = buildDocumentTitle(pathname, names)
  const [firstPath] = useState(pathname)
  const [moved, setMoved] = useState(false)
  const [said, setSaid] = useState({ title: '', count: 0 })
  if (!moved && pathname !== firstPath) setMoved(true)

  useEffect(() => {
    document.title = title
  }, [title])
  const announce = useEffectEvent(() => setSaid(({ count }) => ({ title, count: count + 1 })))
  useEffect(() => {
    if (!moved) return
    leaveOldScreen()
    const timer = setTimeout(() => {
      announce()
      goToScreen()
    }, SETTLED_AFTER_MS)
    return () => clearTimeout(timer)
  }, [pathname, moved])

  return (
    <p className="sr-only" aria-live="assertive" aria-atomic>
      {/* A new element is read again, even when it says the same. */}
      <span key={said.count}>{said.title}</span>
    </p>
  )
}
