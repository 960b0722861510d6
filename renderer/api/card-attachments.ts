/*
 * Lists, uploads, reads, saves and deletes the files of one card. Listing and uploading go to the
 * card's collection of attachments, while the calls for a single file share one address builder
 * and differ in what they do there. Reading hands the file to the caller; downloading also needs a
 * name to save it under.
 */
import { text } from '../core/i18n.ts'
import { call, callJson, callList, download, fetchFile, form, workspaceApiPath } from './client.ts'

/** A file on a card or on a comment. */
export interface CardAttachment {
  id: string
  originalName: string
  mimeType: string
  /** In bytes. */
  size: number
}

const fileAddress = (orgSlug: string, wsSlug: string, projectId: string, cardId: string, attachmentId: string) =>
  workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/attachments/${attachmentId}`

export const listCardAttachments = (orgSlug: string, wsSlug: string, projectId: string, cardId: string) =>
  callList<CardAttachment>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/attachments`,
    'api.attachments.fetchError',
  )

/**
 * The file travels as a form field named 'file', not as JSON. The answer describes the stored
 * attachment.
 */
export const uploadCardAttachment = (orgSlug: string, wsSlug: string, projectId: string, cardId: string, file: File) =>
  callJson<CardAttachment>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/attachments`,
    'api.attachments.uploadError',
    { form: form({ file }) },
  )

export const getCardAttachmentFile = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  attachmentId: string,
) => fetchFile(fileAddress(orgSlug, wsSlug, projectId, cardId, attachmentId), 'api.attachments.downloadError')

/**
 * An empty filename gets the default name just as a missing one does, because of || instead of ??.
 * The default is looked up at the call, not when the module loads.
 */
export const downloadCardAttachment = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  attachmentId: string,
  filename?: string,
) =>
  download(
    fileAddress(orgSlug, wsSlug, projectId, cardId, attachmentId),
    'api.attachments.downloadError',
    filename || text('api.attachments.defaultFilename'),
  )

export const deleteCardAttachment = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  attachmentId: string,
) => call('DELETE', fileAddress(orgSlug, wsSlug, projectId, cardId, attachmentId), 'api.attachments.deleteError')
