import { constants } from 'node:fs'
import { open } from 'node:fs/promises'

// A named pipe must not hold the reader up until somebody writes to it.
const FLAGS = constants.O_RDONLY | (constants.O_NONBLOCK ?? 0)

/** The first bytes of a regular file, with its whole size. */
export async function readStart(file: string, maxBytes: number): Promise<{ bytes: Buffer; size: number }> {
  const handle = await open(file, FLAGS)
  try {
    const status = await handle.stat()
    if (!status.isFile()) throw new Error('Only regular files can be read.')
    const buffer = Buffer.alloc(Math.min(maxBytes, status.size))
    let length = 0
    while (length < buffer.length) {
      const { bytesRead } = await handle.read(buffer, length, buffer.length - length, length)
      if (bytesRead === 0) break
      length += bytesRead
    }
    return { bytes: buffer.subarray(0, length), size: status.size }
  } finally {
    await handle.close()
  }
}

/** UTF-8 text without a byte-order mark and without a last character that the cut went through. */
export const toText = (bytes: Uint8Array) => new TextDecoder().decode(bytes, { stream: true })

/** The start of a text file, or null when there is none to read. */
export async function readTextFile(file: string, maxBytes = 64 * 1024): Promise<string | null> {
  try {
    return toText((await readStart(file, maxBytes)).bytes)
  } catch {
    return null
  }
}

export async function readJsonFile(file: string, maxBytes?: number): Promise<unknown> {
  try {
    return JSON.parse((await readTextFile(file, maxBytes)) ?? 'null')
  } catch {
    return null
  }
}
