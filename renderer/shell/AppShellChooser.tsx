import type { ReactNode } from 'react'
import { DesktopAppShell } from './DesktopAppShell.tsx'

/** The frame around every signed-in screen. */
export const AppShellChooser = ({ children }: { children: ReactNode }) => <DesktopAppShell>{children}</DesktopAppShell>
