import { useOpened } from '../../../contexts/url-state.ts'

/** The one panel or dialog that the address of the home names beside its stack of panels. */
export const useDashboardPanel = () => useOpened('dashboardPanel', ['projectName', 'projectDescription'])

/** What the address wants a reason for. */
export function blockedTargetOf(panel: string | null): { kind: 'mission' | 'todo'; id: string } | null {
  const [name, kind, id] = panel?.split(':') ?? []
  return name === 'blocked' && (kind === 'mission' || kind === 'todo') && id ? { kind, id } : null
}
