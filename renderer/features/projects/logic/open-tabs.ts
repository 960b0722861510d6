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
    const next = JSON.stringify(viewIds)
    if (next !== localStorage.getItem(keyOf(projectId))) localStorage.setItem(keyOf(projectId), next)
  } catch {
    // they are forgotten at the end
  }
}
