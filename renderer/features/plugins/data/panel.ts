import { useLocation } from 'react-router'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import type { PluginPanel, ServiceSlug } from '../logic/catalog.ts'

const PARAMETER = 'pluginPanel'

/** Which modal, drawer or panel is open: the address says it, so one at a time. */
export function usePluginPanel() {
  const value = new URLSearchParams(useLocation().search).get(PARAMETER)
  const update = useUpdateSearchParams()
  return {
    value,
    open: (panel: PluginPanel) => update((query) => query.set(PARAMETER, panel)),
    /** After a sign-in elsewhere. What people have opened meanwhile stays, with all that they typed there. */
    bringBack: (panel: ServiceSlug) =>
      update(
        (query) => {
          if (!query.has(PARAMETER)) query.set(PARAMETER, panel)
        },
        { replace: true },
      ),
    /** Closes this one, not what was opened in its place. */
    close: (panel: string) =>
      update(
        (query) => {
          if (query.get(PARAMETER) === panel) query.delete(PARAMETER)
        },
        { replace: true },
      ),
  }
}
