import { Suspense, type ReactNode } from 'react'
import { lend } from '../../../core/lend.ts'
import { useStore } from '../../../core/store.ts'
import { needsFollowing, sends } from './sends.ts'

const SendNews = lend('mail', () => import('./SendNews.tsx'))

/** Follows what was sent, whatever screen its writer is on. The code for that loads with the first mail. */
export function SendsProvider({ children }: { children: ReactNode }) {
  const isNeeded = useStore(sends).some(needsFollowing)
  return (
    <>
      {children}
      {isNeeded && (
        <Suspense>
          <SendNews />
        </Suspense>
      )}
    </>
  )
}
