import { existsSync } from 'node:fs'
import { realpath } from 'node:fs/promises'
import path from 'node:path'
import type { LocalRepositoryGit } from '../../../shared/bridge/repos.ts'
import { defaultLocalCommandRunner } from '../../programs/run-command.ts'
import { gitPath, queryGit } from '../../programs/git.ts'
import { isInside, isSameFolder } from './paths.ts'
import { normalizeGitHubRemote, withoutUserInformation } from './remotes.ts'

const QUERY_MS = 3_000
const INIT_MS = 10_000
const MAX_OUTPUT_BYTES = 8 * 1024 * 1024

/** Git must never stop to ask for a password or a host key: nobody would see the question. */
const NON_INTERACTIVE_GIT_ENV = {
  GIT_TERMINAL_PROMPT: '0',
  GCM_INTERACTIVE: 'never',
  GIT_SSH_COMMAND: 'ssh -o BatchMode=yes -o ConnectTimeout=15',
  // Git's reasons are read to tell what went wrong, so they must not be translated.
  LC_ALL: 'C',
}

/** Has git make something, with all that it may need to reach a server, and gives what it printed. */
export async function runGit(folder: string, args: string[], timeoutMs: number): Promise<string> {
  const { stdout } = await defaultLocalCommandRunner(gitPath(), ['-C', folder, ...args], {
    timeoutMs,
    maxOutputBytes: MAX_OUTPUT_BYTES,
    env: { ...process.env, ...NON_INTERACTIVE_GIT_ENV },
  })
  return stdout
}

/** What git says of the repository that a folder lies in; fails with git's own error. */
export async function describeRepository(folder: string): Promise<LocalRepositoryGit> {
  const named = (await queryGit(folder, ['rev-parse', '--show-toplevel'], QUERY_MS)).trim()
  if (!named) throw new Error('This repository has no working folder.')
  const [root, start] = await Promise.all([realpath(named), realpath(folder)])
  // Its settings can claim any folder of this computer, such as the user's home.
  if (!existsSync(path.join(root, '.git')) || !(isSameFolder(root, start) || isInside(root, start)))
    throw new Error('This repository claims a folder that is not its own.')
  const listing = await queryGit(root, ['remote', '-v'], QUERY_MS)
  const lines = listing.split(/\r?\n/).map((line) => line.trim())
  const remotes = lines.filter((line) => line !== '').map(withoutUserInformation)
  return {
    root,
    remotes: [...new Set(remotes)],
    githubFullNames: [...new Set(remotes.flatMap((line) => normalizeGitHubRemote(line) ?? []))],
  }
}

export const initializeGit = (folder: string) => runGit(folder, ['init', '--initial-branch=main'], INIT_MS)

export const addOrigin = (folder: string, address: string) =>
  runGit(folder, ['remote', 'add', 'origin', address], INIT_MS)
