import { stat } from 'node:fs/promises'
import { isMissing } from '../../stores/files.ts'

const MISSING_DISCOVERY_TTL_MS = 10 * 60_000
/** A computer that has just started is slow: a tool that gave no answer in time may give one the next moment. */
const SLOW_DISCOVERY_TTL_MS = 30_000

/** What the search for a runner found. An executable path means that something was found. */
export interface RunnerDiscoveryInfo {
  executablePath?: string
  /** Precede the tool's own arguments. */
  argsPrefix?: string[]
  version?: string
  /** `manual` for the file that the user located. */
  source?: 'manual' | 'automatic'
  /** Why there is no usable tool, without places of this computer. */
  error?: string
  /** It gave no answer in time, so this is no verdict. */
  wasSlow?: boolean
}

interface Entry<Info> {
  result: Promise<Info>
  at: number
  stamp: string | undefined
}

/**
 * Remembers one search. What was found stays good for as long as its file is unchanged, so that an update is noticed
 * without a restart; that nothing usable was found stays good for ten minutes, because a search may start a login shell.
 */
export class RunnerDiscoveryCache<Info extends RunnerDiscoveryInfo> {
  private entry: Entry<Info> | undefined

  /** `onStale` hears that a remembered result no longer holds, before the new search starts. */
  async get(load: () => Promise<Info>, onStale?: () => void): Promise<Info> {
    while (this.entry) {
      const entry = this.entry
      const info = await entry.result
      const isValid = await isStillTrue(entry, info)
      // Somebody may have replaced or forgotten it during the wait.
      if (this.entry !== entry) continue
      if (isValid) return info
      this.entry = undefined
      onStale?.()
    }
    return this.start(load)
  }

  invalidate() {
    this.entry = undefined
  }

  /** The user asks again: a miss is searched anew, a find is judged by its file as ever. */
  retryMisses() {
    if (this.entry) this.entry.at = 0
  }

  private start(load: () => Promise<Info>): Promise<Info> {
    const search = async () => {
      const info = await load()
      entry.stamp = info.executablePath && (await stampOf(info.executablePath))
      // A slow search takes longer than its answer is good for. One that the user has asked for anew stays out of date.
      if (entry.at) entry.at = Date.now()
      return info
    }
    const entry: Entry<Info> = { result: Promise.resolve().then(search), at: Date.now(), stamp: undefined }
    this.entry = entry
    // A search that broke off is no answer to keep.
    entry.result.catch(() => {
      if (this.entry === entry) this.entry = undefined
    })
    return entry.result
  }
}

async function isStillTrue<Info extends RunnerDiscoveryInfo>(entry: Entry<Info>, info: Info) {
  const isMiss = !info.executablePath || info.error !== undefined || info.wasSlow === true
  const goodForMs = info.wasSlow ? SLOW_DISCOVERY_TTL_MS : MISSING_DISCOVERY_TTL_MS
  if (isMiss && Date.now() - entry.at >= goodForMs) return false
  if (!info.executablePath) return true
  return (await stampOf(info.executablePath)) === entry.stamp
}

/** Changes whenever the file does; nothing when there is no such file. */
async function stampOf(file: string): Promise<string | undefined> {
  try {
    const { mtimeMs, size } = await stat(file)
    return `${mtimeMs}:${size}`
  } catch (error) {
    return isMissing(error) ? undefined : 'present'
  }
}
