import { lazy, type ReactNode } from 'react'
import { usePlatform } from '../contexts/platform.tsx'
import { DesktopAppShell } from './DesktopAppShell.tsx'
import { useOwnPresence } from './presence/own-presence.ts'
import { ReferenceMenuProvider } from './references/ReferenceMenuProvider.tsx'

/** Computers never load it. */
const MobileAppShell = lazy(() => import('./mobile/MobileAppShell.tsx'))

/** The frame around every signed-in screen. */
export function AppShellChooser({ children }: { children: ReactNode }) {
  useOwnPresence()
  const Frame = usePlatform()?.isMobile ? MobileAppShell : DesktopAppShell
  return (
    <ReferenceMenuProvider>
      <Frame>{children}</Frame>
    </ReferenceMenuProvider>
  )
}
