import { useState } from 'react'
import type { PanelStackEntry } from '../../core/panel-stack.ts'

type Entries = readonly PanelStackEntry[]

/** What has been opened above a panel. It goes with that panel: the next time it begins alone. */
export function usePanelsAbove(panel: string | null) {
  const [above, setAbove] = useState<{ panel: string | null; entries: Entries }>({ panel, entries: [] })
  if (above.panel !== panel) setAbove({ panel, entries: [] })
  return [above.entries, (entries: Entries) => setAbove({ panel, entries })] as const
}
