/*
 * Lists, uploads, changes, deletes and downloads the images of a workspace. Both list functions
 * build their address with listAddress, so a filter asks for the same in both. listMediaAssetsPage
 * also needs a response header, which is why it starts the request with requestBegun and reads the
 * body itself.
 */
import { CLOUD_API_BASE_URL } from '../core/cloud-address.ts'
import { text } from '../core/i18n.ts'
import { call, callJson, callList, download, form, workspaceApiPath, query, requestBegun } from './client.ts'

/** An image of the media library. */
export interface MediaAsset {
  id: string
  title: string
  originalName?: string | null
  url: string
  mimeType: string
  size: number
  width?: number | null
  height?: number | null
  /** What made a generated image. */
  model?: string | null
  source: 'uploaded' | 'ai_generated'
  projectId?: string | null
  cardId?: string | null
  createdAt: string
}

export interface MediaAssetFilter {
  projectId?: string
  cardId?: string
  source?: string
  q?: string
  /**
   * Without it listMediaAssetsPage never offers a next page, since it cannot tell whether a page
   * is full.
   */
  limit?: number
  /** The `nextAfter` of the page before. */
  after?: string
}

/**
 * The search is trimmed first, so one of blanks only counts as empty.
 */
const listAddress = (org: string, ws: string, { projectId, cardId, source, q, limit, after }: MediaAssetFilter) =>
  workspaceApiPath(org, ws)`/media-assets` + query({ projectId, cardId, source, q: q?.trim(), limit, after })

export const listMediaAssets = (org: string, ws: string, filter: MediaAssetFilter = {}) =>
  callList<MediaAsset>('GET', listAddress(org, ws, filter), 'api.mediaAssets.fetchError')

export async function listMediaAssetsPage(org: string, ws: string, filter: MediaAssetFilter = {}) {
  const response = await requestBegun('GET', listAddress(org, ws, filter), 'api.mediaAssets.fetchError')
  // A body that is no JSON becomes null and ends in the same error as one that is no list.
  const rows = (await response.json().catch(() => null)) as (MediaAsset | null)[] | null
  if (!Array.isArray(rows)) throw new Error(text('api.mediaAssets.fetchError'))
  // A missing header becomes '' and then a total of null. The test for digits is needed, as
  // `Number('')` would claim 0.
  const total = response.headers.get('x-total-count') ?? ''
  const items = rows.filter((row) => row !== null)
  // Compares all rows, nulls included: with a limit of 3, two images and a null are still a full
  // page, and the last image gives the cursor. A full page may also be the final one; the next is
  // then empty.
  const last = rows.length === filter.limit ? items.at(-1) : undefined
  return {
    items,
    total: /^\d+$/.test(total) ? Number(total) : null,
    nextAfter: last ? `${last.createdAt}|${last.id}` : null,
  }
}

/**
 * Only the file travels in the form; the rest stands in the address.
 */
export const uploadMediaAsset = (
  org: string,
  ws: string,
  file: File,
  { projectId, cardId, title }: { projectId?: string; cardId?: string; title?: string } = {},
) =>
  callJson<MediaAsset>(
    'POST',
    workspaceApiPath(org, ws)`/media-assets` + query({ projectId, cardId, title: title?.trim() }),
    'api.mediaAssets.uploadError',
    { form: form({ file }) },
  )

/** `null` takes the image out of its project or card. */
export const updateMediaAsset = (
  org: string,
  ws: string,
  assetId: string,
  changes: { projectId?: string | null; cardId?: string | null },
) =>
  callJson<MediaAsset>('PATCH', workspaceApiPath(org, ws)`/media-assets/${assetId}`, 'api.mediaAssets.updateError', {
    json: changes,
  })

export const deleteMediaAsset = (org: string, ws: string, assetId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/media-assets/${assetId}`, 'api.mediaAssets.deleteError')

export const downloadMediaAsset = (
  org: string,
  ws: string,
  { id, originalName, title }: Pick<MediaAsset, 'id' | 'originalName' | 'title'>,
) =>
  download(
    workspaceApiPath(org, ws)`/media-assets/${id}/file`,
    'api.mediaAssets.downloadError',
    originalName || title || text('api.mediaAssets.defaultFilename'),
  )

/** Names the file; only the page's own fetch may read it. */
export const buildMediaAssetFileUrl = (org: string, ws: string, assetId: string) =>
  CLOUD_API_BASE_URL + workspaceApiPath(org, ws)`/media-assets/${assetId}/file`
