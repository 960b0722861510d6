import { Suspense, type ReactNode } from 'react'
import { lend } from '../../../core/lend.ts'
import { useStore } from '../../../core/store.ts'
import { askedMeeting } from './asked.ts'

const MeetingDesk = lend('documents', () => import('./MeetingDesk.tsx'))

/** Keeps a recording alive whatever screen people go to. Its code loads with the first one. */
export function MeetingProvider({ children }: { children: ReactNode }) {
  const asked = useStore(askedMeeting)
  return (
    <div className={asked ? 'flex h-full flex-col' : 'contents'}>
      <div className={asked ? 'min-h-0 flex-1' : 'contents'}>{children}</div>
      {asked && (
        <Suspense>
          <MeetingDesk {...asked} />
        </Suspense>
      )}
    </div>
  )
}
