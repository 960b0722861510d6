import { apiFetch } from '../../../core/api-fetch.ts'
import { toApiRelativePath } from '../../../ui/markdown/api-images.ts'
import type { ChatImageAttachment } from '../contract.ts'

const KEPT_MS = 1000

/** A picture that was pasted and is not sent yet. */
export const createImageAttachmentDraft = (file: File): ChatImageAttachment => ({
  id: crypto.randomUUID(),
  name: file.name || 'pasted-image',
  url: URL.createObjectURL(file),
  file,
})

const isLocal = (url: string) => url.startsWith('blob:') || url.startsWith('data:')

/** The cloud's own pictures need the session, any other comes as the browser would show it. */
async function readImage({ url, file }: ChatImageAttachment): Promise<Blob> {
  if (file) return file
  const path = isLocal(url) ? null : toApiRelativePath(url)
  const response = await (path ? apiFetch(path) : fetch(url, { credentials: isLocal(url) ? 'same-origin' : 'include' }))
  if (!response.ok) throw new Error('Unable to load image attachment')
  return response.blob()
}

/** Saves the picture under its name. */
export async function downloadChatImage(image: ChatImageAttachment) {
  const url = URL.createObjectURL(await readImage(image))
  const link = document.createElement('a')
  Object.assign(link, { href: url, download: image.name || 'image', rel: 'noopener' })
  document.body.append(link)
  link.click()
  link.remove()
  setTimeout(() => URL.revokeObjectURL(url), KEPT_MS)
}

/** Clipboards take PNG alone. */
async function toPng(picture: Blob): Promise<Blob> {
  if (picture.type === 'image/png') return picture
  const bitmap = await createImageBitmap(picture)
  const canvas = new OffscreenCanvas(bitmap.width, bitmap.height)
  canvas.getContext('2d')!.drawImage(bitmap, 0, 0)
  bitmap.close()
  return canvas.convertToBlob({ type: 'image/png' })
}

export async function copyChatImageToClipboard(image: ChatImageAttachment) {
  // oxlint-disable-next-line typescript/no-unnecessary-condition -- absent on an insecure page
  if (!navigator.clipboard?.write) throw new Error('Clipboard API unavailable')
  await navigator.clipboard.write([new ClipboardItem({ 'image/png': readImage(image).then(toPng) })])
}
