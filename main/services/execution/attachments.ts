import { writeFile } from 'node:fs/promises'
import path from 'node:path'
import type { GuidanceAttachment, LocalMission } from '../../../shared/missions.ts'
import { mapBounded } from '../bounded.ts'
import { route } from '../cloud/http.ts'
import type { WorkspaceCalls } from './calls.ts'
import { makePrivateFolder } from './working-folders.ts'

const MAX_ATTACHMENTS = 10
const MAX_BYTES = 25 * 1024 * 1024
const DOWNLOADS_AT_ONCE = 4
const DOWNLOAD_MS = 60_000

/** The last component of a name that somebody else chose, with nothing in it that a path could mean. */
export const safeFileName = (originalName: string) =>
  (originalName.split(/[/\\]/).at(-1) ?? '').replace(/[^A-Za-z0-9._-]/g, '_') || 'attachment'

/**
 * Copies the attachments of waiting guidance into a private folder, because a runner has no session to fetch them with.
 * One that cannot be had is passed on without a copy: the text still reaches the runner.
 */
export async function stageGuidanceAttachments(
  mission: LocalMission,
  calls: WorkspaceCalls,
  folder: string,
  signal: AbortSignal,
): Promise<LocalMission> {
  const guidance = mission.pendingGuidance ?? []
  const wanted = guidance.flatMap(({ attachments = [] }) => attachments.slice(0, MAX_ATTACHMENTS))
  if (wanted.length === 0) return mission
  await makePrivateFolder(folder)
  const files = await mapBounded([...wanted.entries()], DOWNLOADS_AT_ONCE, async ([at, attachment]) => {
    const file = path.join(folder, `${at + 1}-${safeFileName(attachment.originalName)}`)
    try {
      await writeFile(file, await download(mission, attachment, calls, signal), { mode: 0o600 })
      return [attachment, file] as const
    } catch (error) {
      console.warn('[local-execution] An attachment of live guidance could not be fetched.', error)
      return [attachment, undefined] as const
    }
  })
  const localPaths = new Map(files)
  const stage = (attachment: GuidanceAttachment): GuidanceAttachment => {
    const localPath = localPaths.get(attachment)
    return localPath ? { ...attachment, localPath } : attachment
  }
  return {
    ...mission,
    pendingGuidance: guidance.map((item) => ({ ...item, attachments: item.attachments?.map(stage) })),
  }
}

async function download(
  mission: LocalMission,
  { id }: GuidanceAttachment,
  calls: WorkspaceCalls,
  signal: AbortSignal,
): Promise<Buffer> {
  const { orgSlug, slug } = calls.workspace
  const card = route`/projects/${mission.projectId ?? ''}/cards/${mission.cardId ?? ''}`
  const place = route`/orgs/${orgSlug}/workspaces/${slug}` + card + route`/attachments/${id ?? ''}`
  const reply = await calls.download(place, AbortSignal.any([signal, AbortSignal.timeout(DOWNLOAD_MS)]))
  if (!reply.ok || !reply.body) throw new Error(`The attachment was answered with ${reply.status}.`)
  const chunks: Uint8Array[] = []
  let size = 0
  for await (const chunk of reply.body as unknown as AsyncIterable<Uint8Array>) {
    size += chunk.length
    if (size > MAX_BYTES) throw new Error('The attachment is too large.')
    chunks.push(chunk)
  }
  return Buffer.concat(chunks)
}
