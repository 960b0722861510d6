import { createContext, use } from 'react'
import type { usePluginPanel } from './panel.ts'
import type { PluginsData } from './plugins.ts'

/** What every part of the screen knows. It belongs to one workspace. */
export interface PluginsPageState {
  orgSlug: string
  wsSlug: string
  plugins: PluginsData
  panel: ReturnType<typeof usePluginPanel>
}

export const PluginsPageContext = createContext<PluginsPageState | null>(null)

export function usePluginsPage(): PluginsPageState {
  const page = use(PluginsPageContext)
  if (!page) throw new Error('usePluginsPage must be used within the plugins page')
  return page
}
