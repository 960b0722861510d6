/*
 * Keeps the library of pictures and fills it with uploaded or generated ones. The bytes live in
 * the file store, while a library row points to them by fileId and repeats their name, type, size
 * and measures. addMedia builds that row from a stored file and lets the given fields override its
 * defaults; drawFor uses it for a generated picture.
 */
import type { MediaAsset } from '../../renderer/api/media.ts'
import type { Cloud } from '../server/cloud.ts'
import { files, type FileRow } from '../server/files.ts'
import { now, textOf } from '../server/input.ts'
import { paint, sizeOf } from '../server/pictures.ts'
import type { ProposalRow } from '../agents/proposals.ts'

/**
 * The url is left out of the row because it is not stored with it.
 */
export interface MediaRow extends Omit<MediaAsset, 'url'> {
  workspaceId: string
  fileId: string
  /** Out of the library, but still shown by a text. */
  isRemoved?: true
}

export type GeneratedPicture = Omit<MediaAsset, 'url'>

export const mediaAssets = (cloud: Cloud) => cloud.table<MediaRow>('mediaAssets')

/** Adds a stored picture to the library. */
export const addMedia = (cloud: Cloud, file: FileRow, fields: Pick<MediaRow, 'workspaceId'> & Partial<MediaRow>) =>
  mediaAssets(cloud).add({
    fileId: file.id,
    title: file.name,
    originalName: file.name,
    mimeType: file.type,
    size: file.bytes.length,
    ...sizeOf(file.bytes),
    model: null,
    source: 'uploaded',
    projectId: null,
    cardId: null,
    createdAt: now(),
    ...fields,
  })

type Asked = Pick<ProposalRow, 'workspaceId'> & Partial<Pick<ProposalRow, 'projectId' | 'cardId' | 'input'>>

/** What an image model would draw when somebody lets an agent ask it. */
export function drawFor(cloud: Cloud, { workspaceId, projectId, cardId, input }: Asked): GeneratedPicture {
  // The title falls back to the prompt, and then to a fixed word.
  const title = textOf(input?.['title']) || textOf(input?.['prompt']) || 'Picture'
  const bytes = paint(480, 320, [250, 214, 165], [120, 72, 66])
  // The file is stored first, because the library row takes its id, size and measures from it.
  const file = files(cloud).add({ name: 'generated.png', type: 'image/png', bytes })
  const place = { workspaceId, projectId: projectId ?? null, cardId: cardId ?? null }
  const row = addMedia(cloud, file, { ...place, title, source: 'ai_generated', model: 'quillon-picture' })
  // The workspace and the file's id are for storage and stay out of the result; the picture's own
  // id remains.
  const { workspaceId: _, fileId: _file, ...picture } = row
  return picture
}
