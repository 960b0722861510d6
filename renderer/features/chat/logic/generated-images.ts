/*
 * Turns loosely typed data about generated pictures into GeneratedImageAsset records, keeping only
 * fields whose runtime type fits. Stored message content, approval replies and media assets all go
 * through readImage, which gives undefined when no usable id is found. The records can then be
 * merged into a list by id or turned into attachments whose address is built from the place and
 * the id.
 */
import { buildMediaAssetFileUrl, type MediaAsset } from '../../../api/media.ts'
import type { ChatImageAttachment, ChatPlace } from '../contract.ts'
import { fieldsIn, textIn } from './open-object.ts'

/** A picture that an agent made for a message. */
export interface GeneratedImageAsset {
  id: string
  title: string
  url?: string
  mimeType?: string
  size?: number
  width?: number | null
  height?: number | null
  model?: string | null
  projectId?: string | null
  cardId?: string | null
}

const TEXTS = ['url', 'mimeType'] as const
const TEXTS_OR_NULL = ['model', 'projectId', 'cardId'] as const
const NUMBERS_OR_NULL = ['width', 'height'] as const
const UNTITLED = 'Generated image'

/**
 * The order of idNames is the precedence: the first name that holds non-empty text gives the id.
 * Optional fields of the wrong type are left out rather than set to undefined, which
 * upsertGeneratedAsset relies on when it spreads one record over another.
 */
function readImage(value: unknown, idNames: readonly string[]): GeneratedImageAsset | undefined {
  const fields = fieldsIn(value)
  const id = idNames.map((name) => textIn(fields[name])).find(Boolean)
  if (!id) return undefined
  // A title of spaces alone trims to nothing, so originalName is tried next and then UNTITLED.
  const named = [fields['title'], fields['originalName']].map((name) => textIn(name)?.trim()).find(Boolean)
  const known = Object.fromEntries([
    ...TEXTS.filter((name) => typeof fields[name] === 'string').map((name) => [name, fields[name]]),
    ...TEXTS_OR_NULL.filter((name) => fields[name] === null || typeof fields[name] === 'string').map((name) => [
      name,
      fields[name],
    ]),
    ...NUMBERS_OR_NULL.filter((name) => fields[name] === null || typeof fields[name] === 'number').map((name) => [
      name,
      fields[name],
    ]),
    ...(typeof fields['size'] === 'number' ? [['size', fields['size']]] : []),
  ]) as Partial<GeneratedImageAsset>
  return { ...known, id, title: named ?? UNTITLED }
}

export function readGeneratedMediaAssets(contentJson: unknown): GeneratedImageAsset[] {
  const list = fieldsIn(contentJson)['generatedMediaAssets']
  return Array.isArray(list) ? list.flatMap((entry) => readImage(entry, ['id', 'assetId']) ?? []) : []
}

/** The picture that came of an approval, if one did. */
export const generatedAssetFromApproval = (toolId: string, reply: { success: boolean; data?: unknown }) =>
  toolId === 'generate_image' && reply.success ? readImage(reply.data, ['assetId', 'id']) : undefined

/**
 * The assertion holds only while the asset carries a non-empty id, the one case in which readImage
 * gives undefined.
 */
export const toGeneratedAsset = (asset: MediaAsset) => readImage(asset, ['id'])!

/**
 * A known picture keeps its index, and fields that the new record lacks survive; a null in the new
 * record does overwrite.
 */
export const upsertGeneratedAsset = (images: GeneratedImageAsset[], image: GeneratedImageAsset) =>
  images.some(({ id }) => id === image.id)
    ? images.map((known) => (known.id === image.id ? { ...known, ...image } : known))
    : [...images, image]

export const generatedAssetAttachment = (
  { orgSlug, wsSlug }: ChatPlace,
  { id, title }: GeneratedImageAsset,
): ChatImageAttachment => ({
  id,
  remoteId: id,
  name: title || 'generated-image',
  url: buildMediaAssetFileUrl(orgSlug, wsSlug, id),
})
