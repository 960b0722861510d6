/*
 * Keeps a list of recently visited project screens in local storage, under a separate key for each
 * user. `recordRecentNav` puts a visit before the stored entries, brings the paths to their
 * canonical form, keeps one entry a project and at most eight in all, then tells the window. Until
 * `setRecentNavUser` has named a user, reads give an empty list and changes do nothing. Labels,
 * keys and the way back to a project depend on an entry's mode, or else on its view or path.
 */
import { text } from './i18n.ts'
import {
  asProjectMode,
  canonicalRecentPath,
  parseProjectRoute,
  projectModePath,
  type ProjectMode,
} from './project-route.ts'

/** A project screen that somebody visited. */
export interface RecentNavEntry {
  path: string
  projectId: string
  projectName: string
  modeId?: ProjectMode
  scopeId?: string
  scopeName?: string
  viewId?: string
  viewName?: string
  viewType?: string
  timestamp: number
}

/** Told to the window when the list changes. */
export const NAV_RECORDED_EVENT = 'quillon-nav-recorded'

const KEY = 'quillon-recent-nav'
const LONGEST = 8

let userId: string | null = null
const keyOfUser = () => `${KEY}:${userId}`
const announce = () => window.dispatchEvent(new Event(NAV_RECORDED_EVENT))

/**
 * A mode given with the visit wins over the path. Otherwise `/projects/p1` counts as overview,
 * `?view=roadmap` as roadmap, and `?scope=s&view=v1` as undefined, since v1 is no mode.
 */
function modeOf({ modeId, path }: RecentNavEntry): ProjectMode | undefined {
  if (modeId) return modeId
  const route = parseProjectRoute(path)
  if (!route) return undefined
  if (route.kind === 'documents') return 'documents'
  const { searchParams: query } = route.url
  const isBare = route.kind === 'project' && !query.has('scope') && !query.has('view')
  return asProjectMode(query.get('view')) ?? (isBare ? 'overview' : undefined)
}

const projectOf = ({ path, projectId }: RecentNavEntry) => parseProjectRoute(path)?.projectId ?? projectId

/** Two visits with the same key are visits of the same screen. */
export function recentNavKey(entry: RecentNavEntry): string {
  const project = projectOf(entry)
  const mode = modeOf(entry)
  if (mode) return `mode:${project}|${mode}`
  const query = parseProjectRoute(entry.path)?.url.searchParams
  const view = query?.get('view')
  // The path's own view comes first: `?scope=s&view=v1` of p1 gives `v:p1|s|v1`. The fields of the
  // entry serve where the path names no view.
  if (view) return `v:${project}|${query?.get('scope') ?? ''}|${view}`
  if (entry.viewId) return `v:${project}|${entry.scopeId ?? ''}|${entry.viewId}`
  return entry.viewName ? `mode:${project}|${entry.viewName}` : `path:${project}|${canonicalRecentPath(entry.path)}`
}

const firstOfEach = <Entry>(entries: Entry[], keyOf: (entry: Entry) => string) => {
  const seen = new Set<string>()
  // `add` returns the set, which is truthy, so the first entry with a key passes and marks that
  // key as seen.
  return entries.filter((entry) => !seen.has(keyOf(entry)) && seen.add(keyOf(entry)))
}

/** One entry a project, the newest, under its canonical path. */
const normalize = (entries: RecentNavEntry[]) =>
  firstOfEach(
    entries.map((entry) => ({ ...entry, path: canonicalRecentPath(entry.path) })),
    projectOf,
  )

function write(entries: RecentNavEntry[]) {
  try {
    localStorage.setItem(keyOfUser(), JSON.stringify(entries))
  } catch {
    // the list stays as it was
  }
}

/**
 * The parsed list is tied to its exact text, so a changed text is parsed anew without anybody
 * clearing this. Callers share the same array and must not change it.
 */
let lastRead: { text: string; entries: RecentNavEntry[] } | undefined

/** Newest first. Screens ask each time that they are drawn: the same text isn't read twice. */
export function readRecentNav(): readonly RecentNavEntry[] {
  if (!userId) return []
  try {
    const text = localStorage.getItem(keyOfUser()) ?? '[]'
    if (lastRead?.text === text) return lastRead.entries
    const stored: unknown = JSON.parse(text)
    lastRead = { text, entries: Array.isArray(stored) ? normalize(stored as RecentNavEntry[]) : [] }
    return lastRead.entries
  } catch {
    return []
  }
}

export function recordRecentNav(visit: Omit<RecentNavEntry, 'timestamp'>) {
  if (!userId) return
  // The new visit goes first because `normalize` keeps the first entry of a project. The cut comes
  // last, so that an older entry of the same project takes none of the eight places.
  write(normalize([{ ...visit, timestamp: Date.now() }, ...readRecentNav()]).slice(0, LONGEST))
  announce()
}

function removeWhere(isGone: (entry: RecentNavEntry) => boolean) {
  if (!userId) return
  write(readRecentNav().filter((entry) => !isGone(entry)))
  announce()
}

export const removeRecentNavProject = (projectId: string) => removeWhere((entry) => entry.projectId === projectId)

export const removeRecentNavView = (projectId: string, viewId: string) =>
  removeWhere((entry) => entry.projectId === projectId && entry.viewId === viewId)

export const clearRecentNav = () => removeWhere(() => true)

/** Whose visits are recorded from now on. Everybody keeps their own list, also while signed out. */
export function setRecentNavUser(next: string | null) {
  if (next === userId) return
  userId = next
  announce()
}

const MODE_LABELS = {
  overview: 'recentNav.overview',
  roadmap: 'sidebar.roadmap',
  documents: 'sidebar.documents',
} as const

export function recentNavLabel(entry: RecentNavEntry): string | undefined {
  const mode = modeOf(entry)
  return mode ? text(MODE_LABELS[mode]) : entry.viewName
}

/** Where the person left a project. */
export function lastProjectPath(projectId: string): string | null {
  const entry = readRecentNav().find((visit) => visit.projectId === projectId)
  if (!entry) return null
  // A mode is rebuilt with `?view=` alone, which drops other parameters such as a folder. Any
  // other entry returns with its whole canonical path.
  const mode = modeOf(entry)
  return mode ? projectModePath(entry.path, projectId, mode) : entry.path
}
