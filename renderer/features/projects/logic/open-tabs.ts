const keyOf = (projectId: string) => `quillon-open-tabs-${projectId}`

/** The views that somebody keeps open as tabs, in their order. */
export function readOpenTabs(projectId: string): string[] {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(keyOf(projectId)) ?? '[]')
    return Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : []
  } catch {
    return []
  }
}

export function writeOpenTabs(projectId: string, viewIds: readonly string[]) {
  try {
    localStorage.setItem(keyOf(projectId), JSON.stringify(viewIds))
  } catch {
    // they are forgotten at the end
  }
}

export function addOpenTab(projectId: string, viewId: string): string[] {
  const open = readOpenTabs(projectId)
  if (open.includes(viewId)) return open
  writeOpenTabs(projectId, [...open, viewId])
  return [...open, viewId]
}

export function removeOpenTab(projectId: string, viewId: string): string[] {
  const left = readOpenTabs(projectId).filter((id) => id !== viewId)
  writeOpenTabs(projectId, left)
  return left
}
