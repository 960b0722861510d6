/*
 * Watches the focus until it lands in a field that takes dictation, then loads and mounts the
 * dictation button and stops watching. A change of organization or workspace mounts a new button.
 */
import { lazy, Suspense, useEffect, useState } from 'react'
import { resolveDictationTarget } from './target.ts'

const DictationButton = lazy(() => import('./DictationButton.tsx'))

const isDictationSupported = () =>
  typeof MediaRecorder !== 'undefined' && Boolean((navigator as Partial<Navigator>).mediaDevices?.getUserMedia)
const canBeDictated = (element: EventTarget | null) =>
  isDictationSupported() && resolveDictationTarget(element as Element | null) !== null

/** Offers a microphone in every plain text field of the program. Nothing of it loads before somebody is in one. */
export function VoiceDictationHost({ orgSlug, wsSlug }: { orgSlug: string; wsSlug: string }) {
  // A field may have the focus before this mounts, and no focusin would tell of it.
  const [isWanted, setWanted] = useState(() => canBeDictated(document.activeElement))
  useEffect(() => {
    if (isWanted) return
    const look = ({ target }: FocusEvent) => setWanted(canBeDictated(target))
    // Captured at the document, so that an element further down can't keep the event from it.
    document.addEventListener('focusin', look, true)
    return () => document.removeEventListener('focusin', look, true)
  }, [isWanted])
  return (
    isWanted && (
      <Suspense>
        <DictationButton key={`${orgSlug}/${wsSlug}`} orgSlug={orgSlug} wsSlug={wsSlug} />
      </Suspense>
    )
  )
}
