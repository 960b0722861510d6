import { mkdir, readdir, rm } from 'node:fs/promises'
import path from 'node:path'
import { LOCAL_REPOSITORY_ERRORS } from '../../../shared/bridge/repos.ts'
import { runGit } from './git.ts'
import { toSshAddress } from './remotes.ts'

const CLONE_TIMEOUT_MS = 15 * 60_000

const ACCESS_ERROR = new RegExp(
  [
    'authentication failed',
    'could not read username',
    'terminal prompts disabled',
    'repository not found',
    'permission denied',
    'could not read from remote',
    'host key verification failed',
    '403',
  ].join('|'),
  'i',
)

// A failure's message ends with what git printed on its error output.
const isAccessError = (failure: unknown) => failure instanceof Error && ACCESS_ERROR.test(failure.message)

/** Making the folder is what reserves its name: of two operations on one name, one fails and touches nothing. */
export async function reserveFolder(target: string) {
  try {
    await mkdir(target)
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EEXIST') throw new Error(LOCAL_REPOSITORY_ERRORS.folderExists)
    throw error
  }
}

async function empty(folder: string) {
  const names = await readdir(folder)
  await Promise.all(names.map((name) => rm(path.join(folder, name), { recursive: true, force: true })))
}

/** Clones over HTTPS, then over SSH for people whose access rests on a key; a failed clone leaves nothing behind. */
export async function cloneInto(target: string, httpsAddress: string) {
  await reserveFolder(target)
  let failure: unknown
  for (const address of [httpsAddress, toSshAddress(httpsAddress)]) {
    try {
      await runGit(path.dirname(target), ['clone', '--', address, path.basename(target)], CLONE_TIMEOUT_MS)
      return
    } catch (error) {
      failure = error
      if (!isAccessError(failure)) break
      await empty(target)
    }
  }
  await rm(target, { recursive: true, force: true }).catch((error: unknown) =>
    console.warn('[repository-registry] Could not remove a partial clone.', error),
  )
  if ((failure as NodeJS.ErrnoException).code === 'ENOENT') throw new Error(LOCAL_REPOSITORY_ERRORS.gitMissing)
  throw new Error(
    isAccessError(failure) ? LOCAL_REPOSITORY_ERRORS.cloneAccessDenied : LOCAL_REPOSITORY_ERRORS.cloneFailed,
  )
}
