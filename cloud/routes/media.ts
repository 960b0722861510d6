/*
 * Serves a workspace's pictures: listing, uploading, moving between projects and cards, deleting
 * and sending the file. Routes for a single asset go through `assetOf`, and uploads and moves
 * check their destination with `checkPlace`. Changes are then announced to the card's project
 * through `tell`. An asset row and its stored file are separate records joined by `fileId`, so
 * refusals and deletions have to deal with both.
 */
import type { MediaAsset } from '../../renderer/api/media.ts'
import { Refusal, type Routes, type WorkspaceCall } from '../server/api.ts'
import { cards } from '../projects/cards.ts'
import { files, readForm, sendFile, storeFile } from '../server/files.ts'
import { fieldsOf, numberIn, rowOf, rowsAfter, rowsOf } from '../server/input.ts'
import { documents } from '../documents/documents.ts'
import { addMedia, mediaAssets, type MediaRow } from '../documents/media.ts'
import { assertSeen, projectOf, seesProject, tellProject } from '../projects/projects.ts'

const toAsset = ({ organization, workspace }: WorkspaceCall, row: MediaRow): MediaAsset => {
  const { workspaceId: _w, fileId: _f, isRemoved: _r, ...asset } = row
  return { ...asset, url: `/orgs/${organization.slug}/workspaces/${workspace.slug}/media-assets/${row.id}/file` }
}

/**
 * Passes the same code for a missing asset and for one in a project hidden from the caller.
 */
function assetOf(call: WorkspaceCall): MediaRow {
  const asset = rowOf(call, mediaAssets(call.cloud), call.params['assetId'], 'MEDIA_ASSET_NOT_FOUND')
  assertSeen(call, asset.projectId, 'MEDIA_ASSET_NOT_FOUND')
  return asset
}

/** Tells whoever has the card open that its pictures changed. */
const tell = ({ cloud }: WorkspaceCall, { projectId, cardId }: MediaRow) => {
  // An asset without a card, or without a project, announces nothing.
  if (projectId && cardId) tellProject(cloud, projectId, 'card:media-updated', { projectId, cardId })
}

/**
 * A card must lie in the very project given: a card of project `a` is refused with project `b`,
 * and also with none. An unknown card fails the same comparison.
 */
function checkPlace(call: WorkspaceCall, { projectId, cardId }: Partial<MediaRow>) {
  if (projectId) projectOf(call, projectId)
  if (cardId && cards(call.cloud).get(cardId)?.projectId !== projectId)
    throw new Refusal(400, 'MEDIA_ASSET_CARD_PROJECT_MISMATCH', 'The card belongs to another project.')
}

const routes: Routes = (api, cloud) => {
  api.workspace.get('/media-assets', 'document.read', (call) => {
    const { projectId, cardId, source, q = '', limit, after } = call.query
    // Sorted newest first, with the id settling equal times, so that the order stays fixed from
    // one page to the next.
    const found = rowsOf(call, mediaAssets(cloud))
      .filter((row) => !row.isRemoved && seesProject(cloud, call.user.id, row.projectId))
      .filter((row) => !projectId || row.projectId === projectId)
      .filter((row) => !cardId || row.cardId === cardId)
      .filter((row) => !source || row.source === source)
      .filter(({ title, originalName }) => `${title} ${originalName}`.toLowerCase().includes(q.toLowerCase()))
      .toSorted((one, other) => other.createdAt.localeCompare(one.createdAt) || other.id.localeCompare(one.id))
    // Set before paging, so it counts all matches and not just the returned page.
    call.response.set('X-Total-Count', String(found.length))
    // The cursor's row id is the part after the bar: `x|m7` continues after `m7`.
    return rowsAfter(found, after?.split('|')[1], numberIn(limit, 100)).page.map((row) => toAsset(call, row))
  })
  api.workspace.post('/media-assets', 'attachment.create', async (call) => {
    const { projectId = null, cardId = null, title } = call.query
    checkPlace(call, { projectId, cardId })
    const file = await storeFile(cloud, (await readForm(call.request)).get('file'))
    // The type is read from the stored file, so a refused upload has to be taken out again.
    if (!file.type.startsWith('image/')) {
      files(cloud).remove(file.id)
      throw new Refusal(415, 'UPLOAD_IMAGE_UNSUPPORTED_FORMAT', 'This is no picture.')
    }
    const place = { workspaceId: call.workspace.id, projectId, cardId }
    const row = addMedia(cloud, file, { ...place, title: title || file.name })
    tell(call, row)
    return toAsset(call, row)
  })
  api.workspace.patch('/media-assets/:assetId', 'attachment.create', (call) => {
    const row = assetOf(call)
    const fields = fieldsOf<MediaRow>(call.body, { projectId: 'text?', cardId: 'text?' })
    // Merged with the current row, so a body that names only a card is checked against the project
    // the asset is already in.
    checkPlace(call, { ...row, ...fields })
    // Sent before and after the assignment, because the card losing the picture and the card
    // gaining it both need to hear.
    tell(call, row)
    Object.assign(row, fields)
    tell(call, row)
    return toAsset(call, row)
  })
  api.workspace.delete('/media-assets/:assetId', 'attachment.delete', (call) => {
    const row = assetOf(call)
    // A text that shows it goes on showing it.
    const isShown = documents(cloud).find(({ content }) => content.includes(`/media-assets/${row.id}/file`))
    // The flag hides the asset from the list only. `assetOf` does not look at it, so the file
    // route still serves the picture to the document.
    if (isShown) row.isRemoved = true
    else {
      mediaAssets(cloud).remove(row.id)
      files(cloud).remove(row.fileId)
    }
    tell(call, row)
  })
  api.workspace.get('/media-assets/:assetId/file', 'document.read', (call) =>
    sendFile(cloud, call.response, assetOf(call).fileId),
  )
}
export default routes
