import path from 'node:path'
import type { LocalRunnerProvider } from '../../../../shared/runners.ts'
import { thisComputer, type Computer } from '../../../programs/computer.ts'
import { JsonFileStore } from '../../stores/json-file-store.ts'

interface RunnerLocation {
  path: string
  savedAt: string
}

/** The executables that the user located by hand. Only the system's own file dialog puts a path here, never the page. */
export class LocalRunnerLocationStore {
  private readonly file: JsonFileStore<{ version: 1; locations: Partial<Record<LocalRunnerProvider, RunnerLocation>> }>

  constructor(filePath: string) {
    this.file = new JsonFileStore(filePath, { version: 1, locations: {} })
  }

  async get(provider: LocalRunnerProvider): Promise<string | undefined> {
    const stored = await this.file.load().catch(() => undefined)
    const location: unknown = stored?.locations?.[provider]?.path
    return typeof location === 'string' && path.isAbsolute(location) ? location : undefined
  }

  async set(provider: LocalRunnerProvider, executablePath: string) {
    const location = { path: executablePath, savedAt: new Date().toISOString() }
    await this.file.update(({ locations }) => ({ version: 1, locations: { ...locations, [provider]: location } }))
  }

  async clear(provider: LocalRunnerProvider) {
    await this.file.update(({ locations }) => ({ version: 1, locations: { ...locations, [provider]: undefined } }))
  }
}

/** The located file while it exists; without one the automatic search takes over. */
export async function readManualRunnerPath(
  store: LocalRunnerLocationStore | undefined,
  provider: LocalRunnerProvider,
  computer: Pick<Computer, 'exists'> = thisComputer,
): Promise<string | undefined> {
  const located = await store?.get(provider)
  return located && (await computer.exists(located)) ? located : undefined
}
