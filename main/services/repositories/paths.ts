/*
 * Compares, names and checks folder paths for the repository services. The comparisons look at
 * text alone, so links have to be resolved first, as describeRepository does with realpath.
 */
import { createHash } from 'node:crypto'
import { realpath, stat } from 'node:fs/promises'
import path from 'node:path'
import { isFolderName } from '../../../shared/folder-names.ts'

/** macOS and Windows find a folder whatever the letter case of its name. */
export const isSameFolder = (left: string, right: string) =>
  process.platform === 'linux' ? left === right : left.toLowerCase() === right.toLowerCase()

/**
 * The added separator keeps /a/bc from lying inside /a/b. The root is not inside itself, so
 * describeRepository tests isSameFolder too.
 */
export const isInside = (root: string, target: string) =>
  target.startsWith(root.endsWith(path.sep) ? root : root + path.sep)

export const nameOf = (folder: string) => path.basename(folder) || folder

/**
 * Lower case gives /Work/App and /work/app one id, which is why addRepository still compares the
 * paths.
 */
export const shortHash = (text: string) =>
  createHash('sha256').update(text.toLowerCase(), 'utf8').digest('hex').slice(0, 16)

export const createRepositoryId = (root: string) => `repo_${shortHash(root)}`

export function assertRepositoryId(id: string) {
  if (!/^repo_[0-9a-f]{16}$/.test(id)) throw new Error('Invalid repository id.')
}

export function assertDirectoryName(text: string): string {
  const name = text.trim()
  if (!isFolderName(name)) throw new Error('Invalid repository folder name.')
  return name
}

/** The real path of an existing folder. */
export async function resolveAuthorizedDirectory(input: string): Promise<string> {
  const text = input.trim()
  if (!text) throw new Error('Repository path is required.')
  const folder = path.resolve(text)
  if (!(await stat(folder)).isDirectory()) throw new Error('Only directories can be authorized.')
  // The stat above follows links, so a link to a folder passes and its target is returned.
  return realpath(folder)
}

/**
 * A stat that fails for whatever reason, such as a missing permission, gives false and not a
 * rejection.
 */
export const isDirectory = (folder: string) =>
  stat(folder).then(
    (found) => found.isDirectory(),
    () => false,
  )
