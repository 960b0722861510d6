const KEY = 'quillon.createProject.lastParentDirectory'

/** Where the last repository was made on this computer; empty before the first. */
export function readLastParentDirectory(): string {
  try {
    return localStorage.getItem(KEY) ?? ''
  } catch {
    return ''
  }
}

export function rememberLastParentDirectory(path: string) {
  try {
    localStorage.setItem(KEY, path)
  } catch {
    // It is proposed again next time.
  }
}
