/*
 * Takes uploads in and hands them out again, with the bytes held in memory. A route reads the body
 * with `readForm`, passes one part to `storeFile` and keeps the row's id, which `sendFile` later
 * needs. Bad input throws a `Refusal`, which the route's wrapper turns into the reply.
 */
import { Readable } from 'node:stream'
import type { Request, Response } from 'express'
import { answered, Refusal } from './api.ts'
import type { Cloud } from './cloud.ts'

/** An uploaded file: other rows refer to it by its id. */
export interface FileRow {
  id: string
  name: string
  type: string
  bytes: Buffer
}

const MAX_FILE_BYTES = 100 * 1024 * 1024

export const files = (cloud: Cloud) => cloud.table<FileRow>('files')

/** The parts of a multipart body. */
export async function readForm(request: Request): Promise<FormData> {
  // The content type carries the boundary, without which the parts can't be told apart.
  const headers = { 'content-type': request.headers['content-type'] ?? '' }
  try {
    return await new globalThis.Response(Readable.toWeb(request) as BodyInit, { headers }).formData()
  } catch {
    throw new Refusal(400, 'UPLOAD_FILE_MISSING', 'This is no form.')
  }
}

export async function storeFile(cloud: Cloud, file: unknown): Promise<FileRow> {
  // A text field arrives as a string and a missing one as null; both are refused here, as is an
  // empty file.
  if (!(file instanceof File) || !file.size) throw new Refusal(400, 'UPLOAD_FILE_MISSING', 'A file is required.')
  if (file.size > MAX_FILE_BYTES) throw new Refusal(413, 'UPLOAD_FILE_TOO_LARGE', 'The file is too large.')
  const bytes = Buffer.from(await file.arrayBuffer())
  return files(cloud).add({ name: file.name, type: file.type || 'application/octet-stream', bytes })
}

/** Answers with the bytes of a stored file, under its type and name. */
export function sendFile(cloud: Cloud, response: Response, id: string | null | undefined) {
  const file = id ? files(cloud).get(id) : undefined
  if (!file) throw new Refusal(404, 'FILE_NOT_FOUND', 'There is no such file.')
  response.set({
    'Content-Type': file.type,
    'Content-Disposition': `attachment; filename*=UTF-8''${encodeURIComponent(file.name)}`,
    'X-Content-Type-Options': 'nosniff',
  })
  response.send(file.bytes)
  // Tells the route's wrapper that the reply is out; undefined would make it send a 204 on top.
  return answered
}
