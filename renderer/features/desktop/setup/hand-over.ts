import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { DesktopSession } from '../../../../shared/bridge/session.ts'

/**
 * A computer that serves no workspace yet serves the one that the person opened. One that serves another keeps it: its
 * missions must not stop because somebody looks elsewhere.
 */
export async function handOverWorkspace(desktop: QuillonBridge, workspaceId: string): Promise<DesktopSession> {
  const session = await desktop.session.get()
  return session.user && !session.selectedWorkspace ? desktop.workspaces.select(workspaceId) : session
}
