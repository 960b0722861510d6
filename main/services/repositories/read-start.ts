import { constants } from 'node:fs'
import { open, realpath, stat } from 'node:fs/promises'
import path from 'node:path'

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

export const readJsonFile = async (file: string, maxBytes?: number) => parseJson(await readTextFile(file, maxBytes))

/** Null for what is no JSON. */
export function parseJson(text: string | null): unknown {
  try {
    return JSON.parse(text ?? 'null')
  } catch {
    return null
  }
}

/**
 * A file that a link leads out of the folder is none of the project's: a cloned repository could otherwise have a
 * private file of the user sent to the cloud.
 */
export async function locateFile(
  folder: string,
  relativePath: string,
): Promise<{ file: string; size: number } | undefined> {
  try {
    const [root, file] = await Promise.all([realpath(folder), realpath(path.join(folder, relativePath))])
    const status = await stat(file)
    return file.startsWith(root + path.sep) && status.isFile() && status.size > 0
      ? { file, size: status.size }
      : undefined
  } catch {
    return undefined
  }
}

/** The start of one of a project's own text files, or null when there is none to read. */
export async function readOwnText(folder: string, relativePath: string, maxBytes?: number): Promise<string | null> {
  const found = await locateFile(folder, relativePath)
  return found ? readTextFile(found.file, maxBytes) : null
}
