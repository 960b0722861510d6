import { useLayoutEffect } from 'react'
import { Outlet, useLocation } from 'react-router'
import type { Workspace } from '../../api/workspaces.ts'
import { OnboardingContext } from '../../contexts/onboarding.ts'
import { useOrgWorkspace } from '../../contexts/org-workspace.tsx'
import { useUpdateSearchParams } from '../../contexts/url-state.ts'
import { setTelemetryWorkspace } from '../../core/telemetry.ts'
import { AppShellChooser } from '../../shell/AppShellChooser.tsx'
import { VoiceDictationHost } from '../../shell/dictation/VoiceDictationHost.tsx'
import { RouteErrorBoundary } from '../../shell/ErrorBoundary.tsx'
import { FullScreenLoader } from '../../shell/FullScreenLoader.tsx'
import { isFilled, Slot } from '../../shell/Slot.tsx'
import { NoWorkspace } from './NoWorkspace.tsx'
import { SavedBriefBanner } from './SavedBriefBanner.tsx'
import { useOnboardingGate } from './useOnboardingGate.ts'

declare module '../../core/features.ts' {
  interface Slots {
    /** Works in the background of the open workspace, whatever is on the screen. */
    workspace: object
    /** The set-up of a new workspace, in place of the whole frame; it ends itself with `useOnboarding`. */
    onboarding: object
    /** The set-up of working on this computer, over the screen. */
    localSetup: { onClose(): void }
  }
}

function OpenWorkspace({ orgSlug, workspace }: { orgSlug: string; workspace: Workspace }) {
  const setup = new URLSearchParams(useLocation().search).get('setup')
  const updateSearchParams = useUpdateSearchParams()
  const { isShown, ...onboarding } = useOnboardingGate(orgSlug, workspace)
  useLayoutEffect(() => {
    setTelemetryWorkspace(workspace.id)
    return () => setTelemetryWorkspace(undefined)
  }, [workspace.id])

  return (
    <OnboardingContext value={onboarding}>
      <Slot name="workspace" />
      {isShown && isFilled('onboarding') ? (
        <>
          <Slot name="onboarding" fallback={<FullScreenLoader />} />
          <VoiceDictationHost orgSlug={orgSlug} wsSlug={workspace.slug} />
        </>
      ) : (
        <AppShellChooser>
          <SavedBriefBanner orgSlug={orgSlug} workspace={workspace} />
          {setup === 'local' && workspace.myPermissions.includes('ai.use') && (
            <Slot
              name="localSetup"
              key={workspace.id}
              onClose={() => updateSearchParams((query) => query.delete('setup'), { replace: true })}
            />
          )}
          <RouteErrorBoundary>
            <Outlet />
          </RouteErrorBoundary>
        </AppShellChooser>
      )}
    </OnboardingContext>
  )
}

/** Stands above every workspace screen: it shows the screen in the frame as soon as there is a workspace to show. */
export function WorkspaceLayout() {
  const { loading, unreachable, currentOrg, currentWorkspace, retry } = useOrgWorkspace()
  // What says so stays while it is tried again by itself.
  if (loading && !unreachable) return <FullScreenLoader late="loader.workspace" onRetry={retry} />
  if (!currentOrg || !currentWorkspace) return <NoWorkspace />
  return <OpenWorkspace orgSlug={currentOrg.slug} workspace={currentWorkspace} />
}
