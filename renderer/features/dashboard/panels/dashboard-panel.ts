import { useLocation } from 'react-router'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'

const PARAMETER = 'dashboardPanel'
/** What a panel to create a project starts with. It goes with the panel. */
const BESIDE = ['projectName', 'projectDescription']

/** The one panel or dialog that the address of the home names beside its stack of panels. */
export function useDashboardPanel() {
  const update = useUpdateSearchParams()
  return {
    value: new URLSearchParams(useLocation().search).get(PARAMETER),
    open: (panel: string) => update((query) => query.set(PARAMETER, panel)),
    /** Closes this panel alone: what a late answer finds open by then is not its own. */
    close(panel: string) {
      update(
        (query) => {
          if (query.get(PARAMETER) === panel) for (const name of [PARAMETER, ...BESIDE]) query.delete(name)
        },
        { replace: true },
      )
    },
  }
}

/** What the address wants a reason for. */
export function blockedTargetOf(panel: string | null): { kind: 'mission' | 'todo'; id: string } | null {
  const [name, kind, id] = panel?.split(':') ?? []
  return name === 'blocked' && (kind === 'mission' || kind === 'todo') && id ? { kind, id } : null
}
