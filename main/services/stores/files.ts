import { randomUUID } from 'node:crypto'
import { chmod, mkdir, open, readdir, rename, rm } from 'node:fs/promises'
import path from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'

/** Runs operations one after another; a failed one is its caller's matter and stops nobody else. */
export class Queue {
  private tail: Promise<unknown> = Promise.resolve()

  run<Result>(operation: () => Promise<Result>): Promise<Result> {
    const result = this.tail.then(operation)
    this.tail = result.catch(() => {})
    return result
  }

  idle(): Promise<void> {
    return this.tail.then(() => {})
  }
}

/** The file holds the old text or the new one, never a part of either, whatever happens meanwhile. */
export async function writeWhole(file: string, text: string, mode?: number) {
  await mkdir(path.dirname(file), { recursive: true })
  const temporary = `${file}.${process.pid}.${randomUUID()}.tmp`
  try {
    const handle = await open(temporary, 'w', mode)
    try {
      await handle.writeFile(text, 'utf8')
      await handle.sync()
    } finally {
      await handle.close()
    }
    await replace(file, temporary)
  } catch (error) {
    await rm(temporary, { force: true })
    throw error
  }
  if (mode !== undefined) await chmod(file, mode)
}

/** Windows refuses as long as somebody reads the old file or, as virus scanners do, looks through the new one. */
async function replace(file: string, temporary: string) {
  for (const pause of process.platform === 'win32' ? [10, 50, 200, 1000] : []) {
    try {
      return await rename(temporary, file)
    } catch (error) {
      if (!['EACCES', 'EBUSY', 'EPERM'].includes((error as NodeJS.ErrnoException).code ?? '')) throw error
    }
    await sleep(pause)
  }
  await rename(temporary, file)
}

/** What a killed program was writing stays beside its file: nobody reads it, and nobody else would remove it. */
export async function removeHalfWritten(folder: string) {
  const names = await readdir(folder).catch(() => [])
  for (const name of names) {
    const writer = /\.(\d+)\.[\da-f-]{36}\.tmp$/.exec(name)?.[1]
    if (writer && !isAlive(Number(writer))) await rm(path.join(folder, name), { force: true })
  }
}

function isAlive(pid: number) {
  if (pid === process.pid) return true
  try {
    process.kill(pid, 0)
    return true
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM'
  }
}

/** For what a look notes by the way: its answer is as good when the disk takes no note. */
export const warnUnsaved = (error: unknown) => console.warn('[desktop] A note could not be saved.', error)

export const isMissing = (error: unknown) => (error as NodeJS.ErrnoException).code === 'ENOENT'

export const toFileText = (value: unknown) => `${JSON.stringify(value, null, 2)}\n`
