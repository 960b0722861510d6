/*
 * Finds the folders a user has worked in by reading what Claude Code, Codex and Cursor leave on
 * disk. Four readers run side by side and turn their own source into plain reports of folder, tool
 * and optional time. The reports are then merged by path, filtered by path rules, checked against
 * the disk and sorted by latest activity. The environment is passed in as a value, so home,
 * platform and tool folders can be replaced as a whole. Sources that cannot be listed or timed
 * count as empty or undated instead of failing the search.
 */
import { readdir, stat } from 'node:fs/promises'
import os from 'node:os'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import type { DiscoveryTool } from '../../../shared/bridge/repos.ts'
import { mapBounded } from '../bounded.ts'
import { isDirectory } from './paths.ts'
import { readJsonFile, readTextFile } from './read-start.ts'

const MAX_CODEX_SESSIONS = 400
const MAX_CURSOR_WORKSPACES = 300
const FILES_AT_ONCE = 16
export const JSON_BYTES = 8 * 1024 * 1024
const CODEX_CONFIG_BYTES = 256 * 1024
const SESSION_HEAD_BYTES = 8 * 1024

/** Where the coding tools of this user keep their files. */
export interface DiscoveryEnvironment {
  home: string
  platform: string
  appData?: string | undefined
  codexHome?: string | undefined
}

export const defaultDiscoveryEnvironment = (): DiscoveryEnvironment => ({
  home: os.homedir(),
  platform: process.platform,
  appData: process.env['APPDATA'],
  codexHome: process.env['CODEX_HOME'],
})

export interface AgentProjectFolder {
  path: string
  tools: DiscoveryTool[]
  lastActiveAt: number | undefined
}

/**
 * One sighting of a folder by one tool. Several may name the same folder, and the Codex config
 * gives no time at all.
 */
interface Report {
  folder: string
  tool: DiscoveryTool
  time?: number | undefined
}

/** The folders in which the user works with Claude Code, Codex and Cursor, newest first. */
export async function discoverAgentProjectFolders(environment: DiscoveryEnvironment): Promise<AgentProjectFolder[]> {
  const reports = await Promise.all([
    claudeReports(environment),
    codexConfigReports(environment),
    codexSessionReports(environment),
    cursorReports(environment),
  ])
  // Merging comes before the disk check, so a folder named by many sessions is looked at once.
  const merged = mergeReports(reports.flat(), environment)
  const kept = await mapBounded(merged, FILES_AT_ONCE, async (folder) => (await isProjectFolder(folder.path)) && folder)
  // The callback above yields false for a rejected folder. An undated folder sorts as time 0,
  // behind the dated ones.
  return kept.filter((folder) => folder !== false).toSorted((a, b) => (b.lastActiveAt ?? 0) - (a.lastActiveAt ?? 0))
}

function mergeReports(reports: Report[], environment: DiscoveryEnvironment): AgentProjectFolder[] {
  const ignoresCase = environment.platform === 'win32' || environment.platform === 'darwin'
  const folders = new Map<string, AgentProjectFolder>()
  for (const { folder, tool, time } of reports) {
    // Resolving also removes trailing slashes and dot segments, so "/srv/app/" and "/srv/app" get
    // one key.
    const absolute = path.resolve(folder)
    if (!isProjectLike(absolute, environment.home)) continue
    // With "win32" or "darwin", "/Work/Shop" and "/work/shop" are one folder, and the spelling
    // reported first is the one kept in path. Elsewhere they stay two.
    const key = ignoresCase ? absolute.toLowerCase() : absolute
    const known = folders.get(key) ?? { path: absolute, tools: [], lastActiveAt: undefined }
    if (!known.tools.includes(tool)) known.tools.push(tool)
    // A report without a time must not reset a known one. Times 100, undefined and 300 leave 300.
    if (time !== undefined) known.lastActiveAt = Math.max(known.lastActiveAt ?? 0, time)
    folders.set(key, known)
  }
  return [...folders.values()]
}

const claudeFolder = ({ home }: DiscoveryEnvironment) => path.join(home, '.claude', 'projects')

/** How Claude Code names the folder in which it keeps a project's data. */
export const claudeProjectSlug = (folder: string) => folder.replace(/[^a-z0-9]/gi, '-')

export const claudeProjectData = (environment: DiscoveryEnvironment, folder: string) =>
  path.join(claudeFolder(environment), claudeProjectSlug(folder))

export async function readClaudeProjects({ home }: DiscoveryEnvironment): Promise<Record<string, unknown>> {
  const settings = (await readJsonFile(path.join(home, '.claude.json'), JSON_BYTES)) as { projects?: unknown } | null
  // The truthiness test is needed because typeof null is also 'object'. Without usable projects
  // the result is an empty record, so callers can take its keys directly.
  return typeof settings?.projects === 'object' && settings.projects ? { ...settings.projects } : {}
}

async function claudeReports(environment: DiscoveryEnvironment): Promise<Report[]> {
  // Relative keys are dropped here, because mergeReports would resolve them against this process's
  // working directory.
  const folders = Object.keys(await readClaudeProjects(environment)).filter((folder) => path.isAbsolute(folder))
  // The time is that of the tool's data folder for the project, not of the project itself. It
  // stays undefined when there is no such data folder.
  return mapBounded(folders, FILES_AT_ONCE, async (folder) => ({
    folder,
    tool: 'claude-code',
    time: await changeTime(claudeProjectData(environment, folder)),
  }))
}

/**
 * An empty CODEX_HOME falls back to the home folder too, which ?? would not do.
 */
const codexFolder = ({ home, codexHome }: DiscoveryEnvironment) => codexHome || path.join(home, '.codex')

async function codexConfigReports(environment: DiscoveryEnvironment): Promise<Report[]> {
  const config = await readTextFile(path.join(codexFolder(environment), 'config.toml'), CODEX_CONFIG_BYTES)
  // The first group keeps its double quotes so that decodeText can parse the escapes. The second
  // holds a TOML literal string, where backslashes are plain: [projects.'C:\app'] gives C:\app.
  const headers = (config ?? '').matchAll(/^[ \t]*\[projects\.(?:("(?:[^"\\\r\n]|\\.)*")|'([^'\r\n]*)')\]/gm)
  return [...headers]
    .map(([, quoted, literal]) => (quoted === undefined ? (literal ?? '') : decodeText(quoted)))
    .filter((folder) => path.isAbsolute(folder))
    .map((folder) => ({ folder, tool: 'codex' }))
}

/**
 * Expects the surrounding quotes. TOML knows escapes that JSON rejects, such as \U with eight
 * digits; such text is kept undecoded, just without its quotes.
 */
function decodeText(quoted: string): string {
  try {
    return JSON.parse(quoted) as string
  } catch {
    return quoted.slice(1, -1)
  }
}

async function codexSessionReports(environment: DiscoveryEnvironment): Promise<Report[]> {
  const sessions: string[] = []
  // Year, month and day folders: the newest sessions are enough, and there may be tens of thousands.
  const walk = async (folder: string, depth: number): Promise<void> => {
    const entries = await listFolder(folder)
    // Descending names put 2025 before 2024 and month 12 before 11, so the cap is filled from the
    // newest end. The walk awaits one folder at a time to keep that order.
    for (const entry of entries.toSorted((a, b) => (a.name < b.name ? 1 : -1))) {
      if (sessions.length >= MAX_CODEX_SESSIONS) return
      // Depth 0 is the sessions folder, 1 a year, 2 a month and 3 a day; session files count at
      // depth 3 alone.
      if (depth < 3 && entry.isDirectory()) await walk(path.join(folder, entry.name), depth + 1)
      if (depth === 3 && entry.isFile() && entry.name.endsWith('.jsonl')) sessions.push(path.join(folder, entry.name))
    }
  }
  await walk(path.join(codexFolder(environment), 'sessions'), 0)
  const reports = await mapBounded(sessions, FILES_AT_ONCE, async (file): Promise<Report[]> => {
    const head = (await readTextFile(file, SESSION_HEAD_BYTES)) ?? ''
    // The text is searched rather than parsed, since a head may stop in the middle of a JSON line.
    // The first "cwd" wins, and without one the empty string fails the absolute path test below.
    const folder = decodeText(/"cwd"\s*:\s*("(?:[^"\\]|\\.)*")/.exec(head)?.[1] ?? '""')
    return path.isAbsolute(folder) ? [{ folder, tool: 'codex', time: await changeTime(file) }] : []
  })
  return reports.flat()
}

function cursorStorage({ home, platform, appData }: DiscoveryEnvironment): string | undefined {
  const storage = path.join('Cursor', 'User', 'workspaceStorage')
  // Without APPDATA there is no storage path, and cursorReports then returns no reports.
  if (platform === 'win32') return appData && path.join(appData, storage)
  return path.join(home, ...(platform === 'darwin' ? ['Library', 'Application Support'] : ['.config']), storage)
}

async function cursorReports(environment: DiscoveryEnvironment): Promise<Report[]> {
  const storage = cursorStorage(environment)
  if (!storage) return []
  const workspaces = (await listFolder(storage)).filter((entry) => entry.isDirectory()).slice(0, MAX_CURSOR_WORKSPACES)
  const reports = await mapBounded(workspaces, FILES_AT_ONCE, async ({ name }): Promise<Report[]> => {
    const workspace = (await readJsonFile(path.join(storage, name, 'workspace.json'))) as { folder?: unknown } | null
    const folder = toLocalPath(workspace?.folder)
    return folder ? [{ folder, tool: 'cursor', time: await changeTime(path.join(storage, name)) }] : []
  })
  return reports.flat()
}

function toLocalPath(address: unknown): string | undefined {
  if (typeof address !== 'string' || !address.startsWith('file://')) return undefined
  try {
    return fileURLToPath(address)
  } catch {
    // a folder of another machine
    return undefined
  }
}

/**
 * On macOS /tmp and /var are links into /private, so both spellings are needed.
 */
const TEMPORARY_FOLDERS = ['/tmp', '/private/tmp', '/private/var/folders', '/var/folders']

function isProjectLike(folder: string, home: string): boolean {
  const lower = folder.toLowerCase()
  if (folder === path.parse(folder).root || lower === path.resolve(home).toLowerCase()) return false
  const isTemporary = [os.tmpdir(), ...TEMPORARY_FOLDERS].some((temporary) => {
    const root = temporary.toLowerCase()
    // The separator keeps "/tmpfiles" from counting as something inside "/tmp".
    return lower === root || lower.startsWith(root + path.sep)
  })
  return !isTemporary && !/[/\\]\.(?:claude|codex|cursor)[/\\]/.test(lower)
}

/** Codex makes a folder a conversation; only one that became a project is worth showing. */
const CODEX_SCRATCH = /[/\\]Codex[/\\]\d{4}-\d{2}-\d{2}[/\\][^/\\]+$/
const PROJECT_MARKERS = [
  '.git',
  'package.json',
  'pyproject.toml',
  'Cargo.toml',
  'go.mod',
  'README.md',
  'AGENTS.md',
  'CLAUDE.md',
  'index.html',
]

/**
 * A Codex folder like .../Codex/2025-03-01/idea needs one of the markers. Any other path just has
 * to be a directory, so deleted projects drop out here.
 */
async function isProjectFolder(folder: string): Promise<boolean> {
  if (!CODEX_SCRATCH.test(folder)) return isDirectory(folder)
  const names = new Set((await listFolder(folder)).map(({ name }) => name))
  return PROJECT_MARKERS.some((marker) => names.has(marker))
}

export const listFolder = (folder: string) => readdir(folder, { withFileTypes: true }).catch(() => [])

const changeTime = (file: string) =>
  stat(file).then(
    ({ mtimeMs }) => mtimeMs,
    () => undefined,
  )
