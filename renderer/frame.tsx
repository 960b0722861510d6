import type { ComponentType } from 'react'
import { Outlet } from 'react-router'
import { AdminProvider } from './contexts/admin-tab.tsx'
import { OrgWorkspaceProvider } from './contexts/org-workspace.tsx'
import type { Guard } from './core/addresses.ts'
import { WorkspaceLayout } from './features/workspace/WorkspaceLayout.tsx'
import { AppShellChooser } from './shell/AppShellChooser.tsx'
import { RouteErrorBoundary } from './shell/ErrorBoundary.tsx'

const Framed = () => (
  <AppShellChooser>
    <RouteErrorBoundary>
      <Outlet />
    </RouteErrorBoundary>
  </AppShellChooser>
)

const FRAMES = {
  framed: Framed,
  workspace: () => (
    <OrgWorkspaceProvider>
      <WorkspaceLayout />
    </OrgWorkspaceProvider>
  ),
  admin: () => (
    <AdminProvider>
      <Framed />
    </AdminProvider>
  ),
} satisfies Partial<Record<Guard, ComponentType>>

/** What stands around a screen: it loads by itself, since nobody needs it before they have signed in. */
export default function Frame({ guard }: { guard: keyof typeof FRAMES }) {
  const Around = FRAMES[guard]
  return <Around />
}
