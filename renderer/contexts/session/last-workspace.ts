import { updateUserPreferences } from '../../api/account.ts'
import type { UserPreferences } from '../../api/session-user.ts'
import { isWorkspaceSlug } from '../../core/slug.ts'

/** A workspace by its address. */
export interface WorkspacePair {
  orgSlug: string
  wsSlug: string
}

type StoredPreferences = Pick<UserPreferences, 'lastOrgSlug' | 'lastWsSlug'>

const KEY = 'quillon_last_org_ws'

/** What is known of one account's memory in the cloud. Another account starts with a new one. */
const memoryOf = (userId: string | null) => ({
  userId,
  /** The pair that the cloud holds, when known. */
  acknowledged: '',
  pending: null as WorkspacePair | null,
  saving: false,
})
let memory = memoryOf(null)

function forUser(userId: string | null) {
  memory.pending = null
  memory = memoryOf(userId)
}

const textOf = ({ orgSlug, wsSlug }: WorkspacePair) => `${orgSlug}:${wsSlug}`
export const workspacePath = ({ orgSlug, wsSlug }: WorkspacePair) => `/o/${orgSlug}/w/${wsSlug}`
const validPair = (orgSlug: unknown, wsSlug: unknown) =>
  isWorkspaceSlug(orgSlug) && isWorkspaceSlug(wsSlug) ? { orgSlug, wsSlug } : null

/** Saves one after another, and of several waiting pairs only the last. */
async function savePending(of: typeof memory) {
  if (of.saving) return
  of.saving = true
  while (of.pending) {
    const pair = of.pending
    of.pending = null
    if (textOf(pair) === of.acknowledged) continue
    const save = updateUserPreferences({ lastOrgSlug: pair.orgSlug, lastWsSlug: pair.wsSlug })
    of.acknowledged = await save.then(
      () => textOf(pair),
      () => '',
    )
  }
  of.saving = false
}

function writeLocal(pair: WorkspacePair) {
  try {
    localStorage.setItem(KEY, JSON.stringify({ ...pair, ...(memory.userId && { userId: memory.userId }) }))
  } catch {
    // the account's preferences remember it
  }
}

/** The workspace that the account last opened on this computer. */
export function readLastOrgWorkspace(userId = memory.userId): WorkspacePair | null {
  try {
    const stored = JSON.parse(localStorage.getItem(KEY) ?? '{}') as Record<string, unknown>
    return userId && stored['userId'] !== userId ? null : validPair(stored['orgSlug'], stored['wsSlug'])
  } catch {
    return null
  }
}

export const lastOrgWorkspaceFromPreferences = ({ lastOrgSlug, lastWsSlug }: StoredPreferences) =>
  validPair(lastOrgSlug, lastWsSlug)

/** This computer's memory, which began as the account's in the cloud and knows where the person went since. */
export const resolveLastOrgWorkspace = (preferences: StoredPreferences, userId: string) =>
  readLastOrgWorkspace(userId) ?? lastOrgWorkspaceFromPreferences(preferences)

/** At the start, only the root and the pages of another workspace give way to the last one. */
export function shouldOpenLastWorkspace(path: string, pair: WorkspacePair | null): pair is WorkspacePair {
  if (!pair) return false
  if (path === '' || path === '/') return true
  const [, orgSlug, wsSlug] = /^\/o\/([^/]+)\/w\/([^/]+)/.exec(path) ?? []
  return orgSlug !== undefined && (orgSlug !== pair.orgSlug || wsSlug !== pair.wsSlug)
}

export function rememberLastOrgWorkspace(orgSlug: string, wsSlug: string) {
  const pair = validPair(orgSlug, wsSlug)
  if (!pair) return
  writeLocal(pair)
  if (textOf(pair) === memory.acknowledged && !memory.pending && !memory.saving) return
  memory.pending = pair
  void savePending(memory)
}

/** Brings the memories of cloud and computer together when somebody has signed in; the cloud's wins. */
export function syncLastOrgWorkspace(preferences: StoredPreferences, userId: string): WorkspacePair | null {
  if (userId !== memory.userId) forUser(userId)
  const pair = lastOrgWorkspaceFromPreferences(preferences)
  if (pair) {
    writeLocal(pair)
    memory.acknowledged = textOf(pair)
    return pair
  }
  const local = readLastOrgWorkspace()
  if (local) rememberLastOrgWorkspace(local.orgSlug, local.wsSlug)
  return local
}

function clearLocal() {
  try {
    localStorage.removeItem(KEY)
  } catch {
    // another account ignores it
  }
}

export function clearLastOrgWorkspace() {
  forUser(null)
  clearLocal()
}

/** The same person, without a last workspace. */
export function forgetLastOrgWorkspace() {
  memory.pending = null
  memory.acknowledged = ''
  clearLocal()
}
