/** What a run changed in its folder: two looks at `git status`, compared. */
import { createHash } from 'node:crypto'
import { createReadStream } from 'node:fs'
import { lstat, readlink } from 'node:fs/promises'
import path from 'node:path'
import { CommandFailure } from '../../../programs/run-command.ts'
import { queryGitChanges } from '../../../programs/git.ts'

const MAX_ENTRIES = 500
const MAX_LINES = 200
const MAX_SUMMARY_CHARS = 8_000
const FILES_READ_AT_ONCE = 16
/** Of a larger file, such as a disk image that an agent made, the time of its last change says as much. */
const MAX_READ_BYTES = 1024 ** 2

interface SnapshotEntry {
  /** Git's two letters. */
  status: string
  displayPath: string
  /** Missing when the path can't be read, as for a deleted file. */
  fingerprint?: string
}

/** `no-repository` has no changes; `unknown` may have any. */
export type RepositorySnapshot =
  | { state: 'read'; entries: Map<string, SnapshotEntry> }
  | { state: 'no-repository' }
  | { state: 'unknown' }

/** The same as it stands in a file, for a run that goes on after its program has ended. */
export type StoredSnapshot =
  | Exclude<RepositorySnapshot, { state: 'read' }>
  | { state: 'read'; entries: [string, SnapshotEntry][] }

export const storeSnapshot = (snapshot: RepositorySnapshot): StoredSnapshot =>
  snapshot.state === 'read' ? { ...snapshot, entries: [...snapshot.entries] } : snapshot

export const restoreSnapshot = (stored: StoredSnapshot): RepositorySnapshot =>
  stored.state === 'read' ? { ...stored, entries: new Map(stored.entries) } : stored

export interface RepositoryChangeSummary {
  filesChanged: string[]
  diffSummary: string
}

const NO_CHANGES: RepositoryChangeSummary = { filesChanged: [], diffSummary: '' }

async function fingerprintRepositoryPath(folder: string, name: string): Promise<string | undefined> {
  const file = path.resolve(folder, name)
  const relative = path.relative(folder, file)
  if (relative.startsWith('..') || path.isAbsolute(relative)) return undefined
  try {
    const stat = await lstat(file)
    const hash = createHash('sha256').update(`${stat.mode}:${stat.size}:`)
    if (stat.isSymbolicLink()) hash.update(await readlink(file))
    else if (stat.size > MAX_READ_BYTES) hash.update(`${stat.mtimeMs}`)
    else if (stat.isFile()) for await (const chunk of createReadStream(file)) hash.update(chunk as Buffer)
    return hash.digest('hex')
  } catch {
    return undefined
  }
}

function parseStatus(output: string) {
  const pieces = output.split('\0').filter((piece) => piece !== '')
  const entries: { name: string; entry: SnapshotEntry }[] = []
  for (let i = 0; i < pieces.length && entries.length < MAX_ENTRIES; i++) {
    const piece = pieces[i]!
    if (piece.length < 4) continue
    const status = piece.slice(0, 2)
    const name = piece.slice(3)
    // The previous name follows in a piece of its own.
    const displayPath = /[RC]/.test(status) ? `${pieces[++i] ?? name} -> ${name}` : name
    entries.push({ name, entry: { status, displayPath } })
  }
  return entries
}

async function listChanges(folder: string) {
  try {
    return parseStatus(await queryGitChanges(folder, 'status', '--porcelain=v1', '-z', '--untracked-files=all'))
  } catch (error) {
    if (!(error instanceof CommandFailure)) throw error
    if (typeof error.code === 'number') return 'no-repository'
    // Of an endless list a snapshot holds only the beginning, which may be there.
    const beginning = parseStatus(error.stdout.slice(0, error.stdout.lastIndexOf('\0') + 1))
    return beginning.length === MAX_ENTRIES ? beginning : 'unknown'
  }
}

/** A look that the signal ends fails with the signal's reason. */
export async function snapshotRepositoryState(folder: string, signal?: AbortSignal): Promise<RepositorySnapshot> {
  const found = await listChanges(folder)
  if (typeof found === 'string') return { state: found }
  const waiting = [...found]
  const read = async () => {
    for (let next = waiting.pop(); next; next = waiting.pop()) {
      signal?.throwIfAborted()
      const fingerprint = await fingerprintRepositoryPath(folder, next.name)
      if (fingerprint) next.entry.fingerprint = fingerprint
    }
  }
  await Promise.all(Array.from({ length: FILES_READ_AT_ONCE }, read))
  return { state: 'read', entries: new Map(found.map(({ name, entry }) => [name, entry])) }
}

/** In the order in which git's letters count: a conflict of two deletions is a deletion. */
const CHANGE_WORDS = [
  ['R', 'renamed'],
  ['D', 'deleted'],
  ['A', 'created'],
  ['M', 'modified'],
  ['C', 'copied'],
  ['U', 'conflict'],
] as const

/** A line of `git status --short` in words. */
export function formatGitStatusLine(statusLine: string): string {
  const line = statusLine.replace(/\r?\n$/, '')
  if (!line.trim()) return ''
  if (line.startsWith('?? ')) return `created ${line.slice(3).trim()}`
  const name = line.slice(3).trim()
  if (!name) return line.trim()
  const word = CHANGE_WORDS.find(([letter]) => line.slice(0, 2).includes(letter))?.[1]
  return word ? `${word} ${name}` : name
}

export function summarizeRepositoryChangesFromSnapshots(
  baseline: RepositorySnapshot,
  current: RepositorySnapshot,
): RepositoryChangeSummary {
  // Where git gave no answer, silence: a guess would read as deletions, and as proof of work.
  if (baseline.state === 'unknown' || current.state !== 'read') return NO_CHANGES
  const before = baseline.state === 'read' ? baseline.entries : new Map<string, SnapshotEntry>()
  const changed = [...current.entries].map(([name, entry]) => {
    const known = before.get(name)
    if (known?.status === entry.status && known.fingerprint === entry.fingerprint) return ''
    if (known && entry.status === '??') return `modified ${entry.displayPath}`
    return formatGitStatusLine(`${entry.status} ${entry.displayPath}`)
  })
  const gone = [...before]
    .filter(([name]) => !current.entries.has(name))
    .map(([, entry]) => `${entry.status === '??' ? 'deleted' : 'restored'} ${entry.displayPath}`)
  const filesChanged = [...changed, ...gone].filter((line) => line !== '').slice(0, MAX_LINES)
  return { filesChanged, diffSummary: filesChanged.join('\n').slice(0, MAX_SUMMARY_CHARS) }
}

/** What happened in the folder since the baseline. */
export const summarizeRepositoryChanges = async (folder: string, baseline: RepositorySnapshot) =>
  summarizeRepositoryChangesFromSnapshots(baseline, await snapshotRepositoryState(folder))

/** The folder's present uncommitted state; empty where git has nothing to say. */
export async function summarizeRepositoryState(folder: string): Promise<RepositoryChangeSummary> {
  const [status, diff] = await Promise.all([
    queryGitChanges(folder, 'status', '--short').catch(() => ''),
    queryGitChanges(folder, 'diff', '--stat').catch(() => ''),
  ])
  const lines = status.split(/\r?\n/).filter((line) => line.trim() !== '')
  return {
    filesChanged: lines.slice(0, MAX_LINES).map(formatGitStatusLine),
    diffSummary: diff.slice(0, MAX_SUMMARY_CHARS),
  }
}
