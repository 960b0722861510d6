import { Suspense, type ReactNode } from 'react'
import { useOptionalAppChat } from '../../contexts/app-chat.ts'
import { ChatDock } from '../chat/ChatDock.tsx'
import { RouteErrorBoundary } from '../ErrorBoundary.tsx'
import { FullScreenLoader } from '../FullScreenLoader.tsx'
import { InsideFrame } from '../MainRegion.tsx'
import { Slot } from '../Slot.tsx'
import { EmailBanner } from './EmailBanner.tsx'
import { CONTENT_ID } from './SkipLink.tsx'
import { SupportBanner } from './SupportBanner.tsx'

/** A screen of the frame. One that crashes or is still loading leaves the frame as it is. */
export const Screen = ({ children }: { children: ReactNode }) => (
  <InsideFrame>
    <RouteErrorBoundary>
      <Suspense fallback={<FullScreenLoader />}>{children}</Suspense>
    </RouteErrorBoundary>
  </InsideFrame>
)

/** The screen below its banners, and the chat beside or below it. */
export function MainArea({ isNarrow, children }: { isNarrow: boolean; children: ReactNode }) {
  const chat = useOptionalAppChat()
  const isCovered = Boolean(chat?.open && chat.fullscreen)
  const isBeside = chat?.open && !isCovered && !isNarrow && chat.preferredPosition === 'right'
  return (
    <div className={`relative flex min-h-0 flex-1 ${isBeside ? '' : 'flex-col'}`}>
      <main
        id={CONTENT_ID}
        tabIndex={-1}
        // Out of sight it keeps its size, and with it the place to which somebody scrolled.
        className={`flex min-h-0 min-w-0 flex-col overflow-auto outline-none ${isCovered ? 'invisible absolute inset-0' : 'flex-1'}`}
      >
        <Slot name="banner" />
        <EmailBanner />
        <SupportBanner />
        <div className="flex min-h-0 flex-1 flex-col">
          <Screen>{children}</Screen>
        </div>
      </main>
      <ChatDock isNarrow={isNarrow} />
    </div>
  )
}
