import type { ReactNode } from 'react'
import { DesktopAppShell } from './DesktopAppShell.tsx'
import { useOwnPresence } from './presence/own-presence.ts'
import { ReferenceMenuProvider } from './references/ReferenceMenuProvider.tsx'

/** The frame around every signed-in screen. */
export function AppShellChooser({ children }: { children: ReactNode }) {
  useOwnPresence()
  return (
    <ReferenceMenuProvider>
      <DesktopAppShell>{children}</DesktopAppShell>
    </ReferenceMenuProvider>
  )
}
