import { chmod, lstat, mkdir, readdir, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'

/** Names of every temporary folder that a run creates; a crash leaves them to the sweep. */
const TEMP_RUNNER_PREFIXES = [
  'quillon-mission-tools-',
  'quillon-runner-',
  'quillon-codex-home-',
  'quillon-cursor-home-',
  'quillon-local-chat-',
]
const STALE_AFTER_MS = 24 * 60 * 60 * 1000

/** The disposable home of one run. */
export interface RunnerMissionHome {
  homeDir: string
  /** Points the runner at the home. */
  env: Record<string, string>
  redactions: string[]
  /** Removes the whole home; further calls do nothing. */
  cleanup: () => Promise<void>
}

/** Where a runner looks for its user's home folder. */
export const homeVariables = (homeDir: string, platform = process.platform): Record<string, string> => ({
  HOME: homeDir,
  ...(platform === 'win32' && { USERPROFILE: homeDir }),
})

export async function mkdirSecure(folder: string) {
  await mkdir(folder, { recursive: true, mode: 0o700 })
  await chmod(folder, 0o700)
}

export async function writeSecureText(folder: string, name: string, text: string): Promise<string> {
  const file = path.join(folder, name)
  await writeFile(file, text, { mode: 0o600 })
  // The mode of the first write passes through the process's own mask.
  await chmod(file, 0o600)
  return file
}

export const writeSecureJson = (folder: string, name: string, value: unknown) =>
  writeSecureText(folder, name, JSON.stringify(value))

/**
 * Removes the files of a run. A failure is only logged, since the outcome of the run does not depend on it and the sweep
 * tries again.
 */
export async function removeRunnerTree(folder: string) {
  // Late writes can make a folder look busy for a moment.
  const remove = () => rm(folder, { recursive: true, force: true, maxRetries: 5, retryDelay: 100 })
  try {
    await remove().catch(() => makeWritable(folder).then(remove))
  } catch (error) {
    console.warn('[desktop] The files of a local run could not be removed:', (error as Error).message)
  }
}

/** Package managers make the folders of what they fetched read-only. */
async function makeWritable(folder: string) {
  await chmod(folder, 0o700)
  for (const entry of await readdir(folder, { withFileTypes: true }))
    if (entry.isDirectory()) await makeWritable(path.join(folder, entry.name))
}

export function once(operation: () => Promise<void>): () => Promise<void> {
  let result: Promise<void> | undefined
  return () => (result ??= operation())
}

/** Removes what crashed runs left. Recent folders stay: another instance of the program may be using them. */
export async function sweepStaleLocalRunnerArtifacts(
  tempRoot = tmpdir(),
  staleBefore = Date.now() - STALE_AFTER_MS,
): Promise<void> {
  const names = await readdir(tempRoot).catch(() => [])
  const ours = names.filter((name) => TEMP_RUNNER_PREFIXES.some((prefix) => name.startsWith(prefix)))
  await Promise.allSettled(
    ours.map(async (name) => {
      const entry = path.join(tempRoot, name)
      const info = await lstat(entry)
      // Anybody may put links and folders into the temporary folder, under any name, and exchange their own at any moment.
      const isOurs = info.isDirectory() && info.uid === (process.getuid?.() ?? info.uid)
      if (isOurs && info.mtimeMs <= staleBefore) await removeRunnerTree(entry)
    }),
  )
}
