import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { DesktopSession } from '../../../../shared/bridge/session.ts'

/**
 * A computer that serves no workspace yet serves the one that the person opened. One that serves another keeps it, since
 * its missions must not stop because somebody looks elsewhere, unless they have left that one or it is gone.
 */
export async function handOverWorkspace(desktop: QuillonBridge, workspaceId: string): Promise<DesktopSession> {
  const session = await desktop.session.get()
  const { user, selectedWorkspace: served } = session
  if (!user || served?.id === workspaceId) return session
  const theirs = served && (await desktop.workspaces.list().catch(() => [served]))
  return theirs?.some(({ id }) => id === served?.id) ? session : desktop.workspaces.select(workspaceId)
}
