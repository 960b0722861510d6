import { useEffect, useState } from 'react'
import { createStore, useStore } from '../../../core/store.ts'

export interface PendingImage {
  id: string
  file: File
  /** A look at it before it is sent. */
  url: string
  /** Once the cloud has it: a second try sends only the others. */
  attachmentId?: string
}

type Upload = (file: File) => Promise<{ id: string }>

export function createPendingImages() {
  const images = createStore<readonly PendingImage[]>([])
  const drop = (gone: readonly PendingImage[]) => {
    for (const { url } of gone) URL.revokeObjectURL(url)
    images.set((all) => all.filter((image) => !gone.includes(image)))
  }
  return {
    images,
    /** Other files are left out. Says whether there was a picture. */
    add(files: Iterable<File>) {
      const added = [...files]
        .filter(({ type }) => type.startsWith('image/'))
        .map((file) => ({ id: crypto.randomUUID(), file, url: URL.createObjectURL(file) }))
      if (added.length) images.set((all) => [...all, ...added])
      return added.length > 0
    },
    remove: (id: string) => drop(images.get().filter((image) => image.id === id)),
    /** What went with a comment goes. What was added meanwhile belongs to the next one. */
    dropSent: () => drop(images.get().filter(({ attachmentId }) => attachmentId)),
    /** Nobody sees them any more, but a comment that is on its way takes them along. */
    hide() {
      for (const { url } of images.get()) URL.revokeObjectURL(url)
    },
    /** Sends what the cloud doesn't have yet, all at once, and gives every id in order. */
    async upload(send: Upload): Promise<string[]> {
      const missing = images.get().filter(({ attachmentId }) => !attachmentId)
      const sent = await Promise.allSettled(
        missing.map(async ({ id, file }) => {
          const { id: attachmentId } = await send(file)
          images.set((all) => all.map((image) => (image.id === id ? { ...image, attachmentId } : image)))
        }),
      )
      const failed = sent.find((result) => result.status === 'rejected')
      if (failed) throw failed.reason
      return images.get().flatMap(({ attachmentId }) => attachmentId ?? [])
    },
  }
}

/** The pictures of a comment that is being written. */
export function usePendingImages() {
  const [pending] = useState(createPendingImages)
  useEffect(() => () => pending.hide(), [pending])
  return { ...pending, images: useStore(pending.images) }
}
