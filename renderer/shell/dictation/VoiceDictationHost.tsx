import { lazy, Suspense } from 'react'

/** No screen waits for it. */
const DictationButton = lazy(() => import('./DictationButton.tsx'))

const isDictationSupported = () =>
  typeof MediaRecorder !== 'undefined' && Boolean((navigator as Partial<Navigator>).mediaDevices?.getUserMedia)

/** Offers a microphone in every plain text field of the program. */
export const VoiceDictationHost = ({ orgSlug, wsSlug }: { orgSlug: string; wsSlug: string }) =>
  isDictationSupported() && (
    <Suspense>
      <DictationButton key={`${orgSlug}/${wsSlug}`} orgSlug={orgSlug} wsSlug={wsSlug} />
    </Suspense>
  )
