/** Chooses which of the many files that Claude keeps on this computer are worth reading for its models. */
import { readdir, stat } from 'node:fs/promises'
import path from 'node:path'
import type { Computer } from '../../../programs/computer.ts'

/** Only the end of a file is read. */
export const CLAUDE_SESSION_READ_BYTES = 64 * 1024
/**
 * Holds for each root separately, so a large one can't use up the visits of another.
 */
const CLAUDE_SESSION_SCAN_MAX_FOLDERS = 60
const DEEPEST_LEVEL = 5
/**
 * Tested on the name alone: an entry that matches is taken for a file, and one that doesn't may be
 * searched as a folder.
 */
const CANDIDATE = /\.(json|jsonl|js)$/i

export interface ScanBudget {
  files: number
  bytes: number
}

export interface CandidateFile {
  path: string
  /**
   * The bytes that reading the file will take, at most `CLAUDE_SESSION_READ_BYTES`, however large
   * the file is.
   */
  cost: number
  /** Changes with the file. */
  stamp: string
}

interface Entry {
  path: string
  name: string
  /** Missing when the entry can't be examined. */
  info?: { mtimeMs: number; size: number; isDirectory: boolean }
}

function claudeSessionRoots({ platform, homeDir, env }: Computer): string[] {
  const home = (...names: string[]) => path.join(homeDir, ...names)
  const sessions = ['Claude', 'claude-code-sessions']
  const transcripts = home('.claude', 'projects')
  if (platform === 'win32') {
    // An empty variable counts as missing, and the usual folder below the home folder takes its
    // place.
    const roaming = env['APPDATA'] || home('AppData', 'Roaming')
    const local = env['LOCALAPPDATA'] || home('AppData', 'Local')
    return [path.join(roaming, ...sessions), path.join(local, ...sessions), transcripts]
  }
  const data = platform === 'darwin' ? home('Library', 'Application Support') : home('.config')
  return [path.join(data, ...sessions), path.join(data, 'Claude', 'local-agent-mode-sessions'), transcripts]
}

/** The desktop application names its models in the scripts of its page. */
function claudeDesktopModelHintRoots({ platform, homeDir }: Computer): string[] {
  if (platform !== 'darwin') return []
  return ['/', homeDir].flatMap((place) => {
    const assets = path.join(place, 'Applications/Claude.app/Contents/Resources/ion-dist/assets')
    return [path.join(assets, 'v1'), assets]
  })
}

/**
 * The lower number goes first. Among session files, which mostly share rank 3, the time of change
 * then decides.
 */
function claudeModelHintEntryPriority(name: string) {
  if (/^index[-.]/i.test(name)) return 0
  if (/^model/i.test(name)) return 1
  if (name === 'v1') return 2
  return CANDIDATE.test(name) ? 3 : 4
}

/**
 * Entries that could not be examined count as the oldest of their rank. The name breaks a tie, so
 * the order doesn't depend on how the system lists a folder.
 */
const byHint = (a: Entry, b: Entry) =>
  claudeModelHintEntryPriority(a.name) - claudeModelHintEntryPriority(b.name) ||
  (b.info?.mtimeMs ?? 0) - (a.info?.mtimeMs ?? 0) ||
  (a.name < b.name ? -1 : 1)

async function listEntries(folder: string): Promise<Entry[]> {
  // A root that doesn't exist or can't be read counts as empty, as not every computer has all of
  // these folders.
  const names = await readdir(folder).catch(() => [])
  const visible = names.filter((name) => !name.startsWith('.'))
  const entries = await Promise.all(
    visible.map(async (name) => {
      const file = path.join(folder, name)
      const info = await stat(file).catch(() => undefined)
      // The entry stays in the list: it may vanish or be unreadable now, and the callers decide
      // what to make of it.
      if (!info) return { path: file, name }
      return {
        path: file,
        name,
        info: { mtimeMs: info.mtimeMs, size: info.size, isDirectory: info.isDirectory() },
      }
    }),
  )
  return entries.sort(byHint)
}

/** The candidate files of each folder below a root, the likeliest folders first. */
async function listClaudeModelFolders(root: string): Promise<CandidateFile[][]> {
  // First in, first out: all folders of one level are visited before the next level, so when the
  // visits run out, it is the deepest folders that are missed.
  const queue = [{ folder: root, level: 0 }]
  const listing: CandidateFile[][] = []
  for (let visited = 0; visited < CLAUDE_SESSION_SCAN_MAX_FOLDERS; visited++) {
    const next = queue.shift()
    if (!next) break
    const entries = await listEntries(next.folder)
    const files = entries.filter((entry) => CANDIDATE.test(entry.name))
    // A file of unknown size is charged the full 64 KiB, so the budget is not exceeded on its
    // account. A folder without candidates adds an empty list.
    listing.push(
      files.map((file) => ({
        path: file.path,
        cost: Math.min(file.info?.size ?? CLAUDE_SESSION_READ_BYTES, CLAUDE_SESSION_READ_BYTES),
        stamp: `${file.info?.mtimeMs}:${file.info?.size}`,
      })),
    )
    // The files of a folder on level 5 are still listed, but nothing below it; the root is level
    // 0.
    if (next.level >= DEEPEST_LEVEL) continue
    // An entry without details is tried as a folder too. If it is none, its listing comes back
    // empty and costs one visit.
    const folders = entries.filter((entry) => !CANDIDATE.test(entry.name) && entry.info?.isDirectory !== false)
    queue.push(...folders.map((entry) => ({ folder: entry.path, level: next.level + 1 })))
  }
  return listing
}

/** Small needs are met in full; the large ones share what is left. */
export function fairShares(needs: number[], budget: number): number[] {
  const shares = needs.map(() => 0)
  let left = budget
  // `at` remembers the original position, since the shares are returned in the order of the needs.
  const smallestFirst = needs.map((need, at) => ({ need, at })).sort((a, b) => a.need - b.need)
  for (const [served, { need, at }] of smallestFirst.entries()) {
    // What a small need leaves over is divided among those after it. Needs of 300, 10 and 400 with
    // a budget of 600 give 10 first, then half of 590, which is 295, and the last 295 to the
    // largest: the result is 295, 10 and 295. Rounding down keeps the sum within the budget.
    shares[at] = Math.min(need, Math.floor(left / (needs.length - served)))
    left -= shares[at]
  }
  return shares
}

/** Each folder gives its newest file before any gives its second. */
export function pickClaudeModelFiles(folders: CandidateFile[][], share: ScanBudget): CandidateFile[] {
  const picked: CandidateFile[] = []
  let bytes = 0
  // The 0 covers an empty list of folders, for which `Math.max` would return minus infinity.
  const rounds = Math.max(0, ...folders.map((files) => files.length))
  for (let round = 0; round < rounds; round++)
    for (const files of folders) {
      const file = files[round]
      if (!file) continue
      // Counted before the check, so the file that would break the limit is not taken. It also
      // ends the choice: with costs of 60, 50 and 10 and a limit of 100, the first file alone is
      // picked.
      bytes += file.cost
      if (picked.length >= share.files || bytes > share.bytes) return picked
      picked.push(file)
    }
  return picked
}

export async function collectClaudeModelFiles(
  computer: Computer,
  budget: ScanBudget,
  includeDesktopAssets: boolean,
): Promise<CandidateFile[]> {
  const roots = claudeSessionRoots(computer)
  if (includeDesktopAssets) roots.push(...claudeDesktopModelHintRoots(computer))
  const listings = await Promise.all(roots.map(listClaudeModelFolders))
  const candidates = listings.map((folders) => folders.flat())
  // The roots share files and bytes separately, and each root then keeps to both limits. With 10
  // and 900 candidates and a budget of 600 files, the shares are 10 and 590, so a few desktop
  // sessions are not crowded out by many transcripts.
  const files = fairShares(
    candidates.map((list) => list.length),
    budget.files,
  )
  const bytes = fairShares(
    candidates.map((list) => list.reduce((sum, file) => sum + file.cost, 0)),
    budget.bytes,
  )
  // `at` fits all three lists, because listings and shares keep the order of the roots.
  return listings.flatMap((folders, at) => pickClaudeModelFiles(folders, { files: files[at]!, bytes: bytes[at]! }))
}
