import type { Page } from '../../handlers.ts'

/** More than the largest call that the cloud takes. */
const MAX_BYTES = 256 * 1024 * 1024
/** A call that never comes leaves nothing behind. */
const KEPT_MS = 10 * 60_000

/** Files of large calls, sent one by one before the call to which they belong. */
export function createKeptFiles() {
  const files = new Map<string, { bytes: Buffer; forget(): void }>()
  return {
    keep(id: string, base64: string, page: Page) {
      const bytes = Buffer.from(base64, 'base64')
      const held = [...files.values()].reduce((sum, file) => sum + file.bytes.length, 0)
      if (files.has(id) || held + bytes.length > MAX_BYTES) throw new Error('Invalid API payload.')
      // Also the timer and the page: what still refers to the file keeps it in memory.
      const forget = () => {
        clearTimeout(timer)
        leave()
        files.delete(id)
      }
      const leave = page.onGone(forget)
      const timer = setTimeout(forget, KEPT_MS)
      timer.unref()
      files.set(id, { bytes, forget })
    },
    /** Each is for one call. */
    take(id: string) {
      const file = files.get(id)
      if (!file) throw new Error('Invalid API payload.')
      file.forget()
      return file.bytes as Uint8Array<ArrayBuffer>
    },
  }
}
