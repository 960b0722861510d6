import { readFile } from 'node:fs/promises'
import { isMissing, Queue, toFileText, writeWhole } from './files.ts'

/**
 * A JSON record with defaults in a file of its own. The file is the state: every operation reads it afresh. One
 * instance a file.
 */
export class JsonFileStore<Value extends object> {
  private readonly queue = new Queue()
  private readonly filePath: string
  private readonly defaults: Value
  private readonly mode: number | undefined

  /** A mode of 0600 keeps the file from the other users of this computer. */
  constructor(filePath: string, defaults: Value, mode?: number) {
    this.filePath = filePath
    this.defaults = defaults
    this.mode = mode
  }

  /** Never older than a change that was asked for before it. */
  async load(): Promise<Value> {
    await this.queue.idle()
    return this.read()
  }

  /** For use inside a queued operation. A file that cannot be parsed is an error, never replaced by defaults. */
  async read(): Promise<Value> {
    let text: string
    try {
      text = await readFile(this.filePath, 'utf8')
    } catch (error) {
      if (isMissing(error)) return { ...this.defaults }
      throw error
    }
    try {
      const record: unknown = JSON.parse(text)
      if (typeof record !== 'object' || record === null || Array.isArray(record)) throw new Error('It holds no record.')
      const value = { ...this.defaults, ...(record as Partial<Value>) }
      for (const [name, wanted] of Object.entries(this.defaults))
        if (Array.isArray(wanted) && !Array.isArray(value[name as keyof Value]))
          throw new Error(`"${name}" is no list.`)
      return value
    } catch (error) {
      throw new Error(`The file ${this.filePath} cannot be read: ${(error as Error).message}`, { cause: error })
    }
  }

  save(value: Value): Promise<void> {
    return this.queue.run(() => this.write(value))
  }

  update(mutator: (value: Value) => Value | Promise<Value>): Promise<Value> {
    return this.queue.run(async () => {
      const value = await mutator(await this.read())
      await this.write(value)
      return value
    })
  }

  patch(fields: Partial<Value>): Promise<Value> {
    return this.update((value) => ({ ...value, ...fields }))
  }

  write(value: Value): Promise<void> {
    return writeWhole(this.filePath, toFileText(value), this.mode)
  }
}
