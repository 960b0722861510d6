import { getWorkspaceUiPreferences, updateWorkspaceUiPreferences } from '../../../api/workspaces.ts'
import type { ChatPlace, SpaceGroup } from '../contract.ts'

/** The conversation that somebody had open last. */
export interface LastChatSpace {
  id: string
  group: SpaceGroup
}

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i
const PAUSE_MS = 400

const storedAs = (userId: string) => `quillon_app_chat_active_space:v2:${userId}`
const isGroup = (value: unknown): value is SpaceGroup => value === 'channels' || value === 'dms'
/** An older version had a built-in conversation of this name. */
const canBeKept = (id: unknown): id is string => typeof id === 'string' && id !== '' && id !== 'general'

export function readLastChatSpace({ userId, orgSlug, wsSlug }: ChatPlace): LastChatSpace | undefined {
  if (!userId) return undefined
  try {
    const stored = JSON.parse(localStorage.getItem(storedAs(userId)) ?? '{}') as Record<string, unknown>
    const { id, group } = stored
    const isHere = stored['orgSlug'] === orgSlug && stored['wsSlug'] === wsSlug
    return isHere && canBeKept(id) && isGroup(group) ? { id, group } : undefined
  } catch {
    return undefined
  }
}

/** The one of this workspace that the cloud remembers for every computer. */
export async function fetchLastSpace({ orgSlug, wsSlug }: ChatPlace): Promise<LastChatSpace | undefined> {
  const { lastChatSpaceId: id, lastChatSpaceGroup: group } = await getWorkspaceUiPreferences(orgSlug, wsSlug)
  return id && UUID.test(id) && isGroup(group) ? { id, group } : undefined
}

let timer: ReturnType<typeof setTimeout> | undefined
let sent = ''

function syncLastChatSpaceToServer({ orgSlug, wsSlug }: ChatPlace, { id, group }: LastChatSpace) {
  if (!orgSlug || !wsSlug || !UUID.test(id)) return
  const signature = [orgSlug, wsSlug, group, id].join(':')
  clearTimeout(timer)
  if (signature === sent) return
  timer = setTimeout(() => {
    sent = signature
    updateWorkspaceUiPreferences(orgSlug, wsSlug, { lastChatSpaceId: id, lastChatSpaceGroup: group }).catch(() => {
      // The next choice tells it again.
      if (sent === signature) sent = ''
    })
  }, PAUSE_MS)
}

/** Remembers it on this computer at once, and a moment later for the others. */
export function rememberLastSpace(place: ChatPlace, space: LastChatSpace) {
  const { userId, orgSlug, wsSlug } = place
  if (!userId || !canBeKept(space.id)) return
  try {
    localStorage.setItem(storedAs(userId), JSON.stringify({ orgSlug, wsSlug, ...space }))
  } catch {
    // Full or switched off: the cloud still knows it.
  }
  syncLastChatSpaceToServer(place, space)
}
