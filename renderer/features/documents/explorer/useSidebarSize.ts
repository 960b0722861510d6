import { useState } from 'react'
import { clampSidebarWidth, SIDEBAR_DEFAULT_WIDTH_PX, type SidebarSize } from './logic/width.ts'

const WIDTH = 'quillon.docExplorer.sidebarWidthPx'

/** Storage can be switched off or full: then nothing is kept, and all goes on. */
const read = (key: string) => {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}
const keep = (key: string, value: string) => {
  try {
    localStorage.setItem(key, value)
  } catch {
    // see above
  }
}

const storedWidth = () => {
  const width = Number.parseInt(read(WIDTH) ?? '', 10)
  return Number.isNaN(width) ? SIDEBAR_DEFAULT_WIDTH_PX : clampSidebarWidth(width)
}

/** How wide the list is, for all projects, and whether it is folded, for this one. `place` names the project. */
export function useSidebarSize(place: string) {
  const collapsedKey = `quillon:documents:sidebarCollapsed:${place}`
  const [size, setSize] = useState<SidebarSize>(() => ({
    width: storedWidth(),
    isCollapsed: ['1', 'true'].includes(read(collapsedKey) ?? ''),
  }))
  const change = (next: SidebarSize) => {
    setSize(next)
    keep(WIDTH, String(next.width))
    keep(collapsedKey, next.isCollapsed ? '1' : '0')
  }
  return [size, change] as const
}

export const VIEW_MODES = ['list', 'grid', 'icons'] as const
export type ExplorerViewMode = (typeof VIEW_MODES)[number]

export function useViewMode(place: string) {
  const key = `quillon:documents:view:${place}`
  const [mode, setMode] = useState(() => VIEW_MODES.find((known) => known === read(key)) ?? 'list')
  const change = (next: ExplorerViewMode) => {
    setMode(next)
    keep(key, next)
  }
  return [mode, change] as const
}
