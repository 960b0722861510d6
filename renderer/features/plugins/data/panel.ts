import { useOpened, useUpdateSearchParams } from '../../../contexts/url-state.ts'
import type { PluginPanel, ServiceSlug } from '../logic/catalog.ts'

const PARAMETER = 'pluginPanel'

/** Which modal, drawer or panel is open: one at a time. */
export function usePluginPanel() {
  const { value, open, close } = useOpened(PARAMETER)
  const update = useUpdateSearchParams()
  return {
    value,
    open: (panel: PluginPanel) => open(panel),
    close: (panel: string) => close(panel),
    /** After a sign-in elsewhere. What people have opened meanwhile stays, with all that they typed there. */
    bringBack: (panel: ServiceSlug) =>
      update(
        (query) => {
          if (!query.has(PARAMETER)) query.set(PARAMETER, panel)
        },
        { replace: true },
      ),
  }
}
