/** What a tool call is about, short enough for one line and free of what the reader need not see. */

const MAX_TARGET_CHARS = 160

export function shortenToolTarget(text: string): string {
  const line = text.replace(/\s+/g, ' ').trim()
  return line.length > MAX_TARGET_CHARS ? `${line.slice(0, MAX_TARGET_CHARS - 1)}…` : line
}

const rootOf = (repositoryPath = '') => repositoryPath.replace(/[\\/]+$/, '')

export function pathTarget(file: string | undefined, repositoryPath: string | undefined): string {
  return shortenToolTarget(repositoryRelativePath((file ?? '').trim(), rootOf(repositoryPath)))
}

/** A sibling folder whose name merely begins like the repository's is shown whole. */
function repositoryRelativePath(file: string, root: string): string {
  if (!root || !file.startsWith(root)) return file
  const rest = file.slice(root.length)
  if (!rest) return '.'
  return /^[\\/]/.test(rest) ? rest.slice(1) : file
}

/** The first line of a command, without the way into the repository that agents put before it. */
export function describeShellCommand(command: string, repositoryPath: string | undefined): string {
  const [line = ''] = command.trim().split(/\r?\n/)
  const root = rootOf(repositoryPath)
  if (!root) return shortenToolTarget(line)
  const literal = root.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
  const entry = new RegExp(`^cd\\s+(["']?)${literal}[\\\\/]?\\1\\s*&&\\s*`)
  return shortenToolTarget(line.replace(entry, '').replaceAll(`${root}/`, '').replaceAll(`${root}\\`, ''))
}

/** A web address without its query, fragment, user name and password. */
export function describeUrl(address: string): string {
  const text = address.trim()
  const url = URL.canParse(text) ? new URL(text) : undefined
  if (!url || url.origin === 'null') return shortenToolTarget(text.split(/[?#]/)[0]!)
  return shortenToolTarget(url.origin + (url.pathname === '/' ? '' : url.pathname))
}
