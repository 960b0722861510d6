/*
 * Finds a text file in the registered repositories and returns its start for viewing. The
 * repositories linked to the asking project are tried first, and in each one the request is read
 * as a path and then, if it is a bare name, searched for by name. Both ways end in the same read
 * step, which keeps results inside the repository root. A miss gives undefined and moves on to the
 * next repository; only when none has the file does the request fail.
 */
import type { Dirent } from 'node:fs'
import { readdir, realpath } from 'node:fs/promises'
import path from 'node:path'
import type { RepoFileContent } from '../../../shared/bridge/files.ts'
import type { LocalRepository } from '../../../shared/bridge/repos.ts'
import { mapBounded } from '../bounded.ts'
import { isInside } from './paths.ts'
import { readStart, toText } from './read-start.ts'
import type { RepositoryRegistryService } from './registry.ts'

const MAX_VIEWER_FILE_BYTES = 512 * 1024
const MAX_MATCHES = 24
const FOLDERS_AT_ONCE = 16
const SKIPPED_FOLDERS = new Set(['node_modules', 'dist', 'build', 'coverage', 'vendor', '__pycache__'])

/** Reads a text file of a registered repository, named by a path in it or by its bare name. */
export async function readRepoFile(
  registry: Pick<RepositoryRegistryService, 'stored'>,
  input: unknown,
): Promise<RepoFileContent> {
  // The input is unchecked: either the path itself or an object with path and an optional
  // projectId.
  const named = typeof input === 'object' && input !== null && 'path' in input ? input.path : input
  const projectId = typeof input === 'object' && input !== null && 'projectId' in input ? input.projectId : undefined
  const request = typeof named === 'string' ? named.trim() : ''
  if (!request) throw new Error('A file path is required.')
  const isOwn = ({ projectLinks = [] }: LocalRepository) => projectLinks.some((link) => link.projectId === projectId)
  const repositories = await registry.stored()
  // Two filters instead of a sort keep the registry's order within each group.
  const ordered = [...repositories.filter(isOwn), ...repositories.filter((repository) => !isOwn(repository))]
  for (const repository of ordered) {
    const root = path.resolve(repository.path)
    const found = (await read(root, request)) ?? (/[/\\]/.test(request) ? undefined : await readByName(root, request))
    if (found) return found
  }
  throw new Error('File not found in your linked repositories.')
}

async function readByName(root: string, name: string) {
  const match = await findRepoFileByBasename(root, name)
  return match === undefined ? undefined : read(root, match)
}

/** Nothing for what lies outside the root once links are followed, and for what is no text file. */
async function read(root: string, relativePath: string): Promise<RepoFileContent | undefined> {
  const target = path.resolve(root, relativePath)
  // This turns down "../x" before the disk is touched. The second check on real paths is still
  // needed, as a link inside the root may lead out of it.
  if (!isInside(root, target)) return undefined
  try {
    const [realRoot, absolutePath] = await Promise.all([realpath(root), realpath(target)])
    if (!isInside(realRoot, absolutePath)) return undefined
    const { bytes, size } = await readStart(absolutePath, MAX_VIEWER_FILE_BYTES)
    // A zero byte marks the content as binary.
    if (bytes.includes(0)) return undefined
    return { relativePath, absolutePath, content: toText(bytes), truncated: size > bytes.length }
  } catch {
    return undefined
  }
}

/** The shortest path of a file with this name; dependencies, builds and hidden folders are not searched. */
export async function findRepoFileByBasename(root: string, name: string): Promise<string | undefined> {
  const matches: string[] = []
  let level = ['']
  // The limit is tested between levels, so a level is always finished and the list may grow past
  // MAX_MATCHES.
  while (level.length > 0 && matches.length < MAX_MATCHES) {
    const listings = await mapBounded(level, FOLDERS_AT_ONCE, (folder) => listFolder(path.join(root, folder)))
    const next: string[] = []
    listings.forEach((entries, index) => {
      for (const entry of entries) {
        if (entry.isFile() && entry.name === name) matches.push(path.join(level[index]!, name))
        // A Dirent for a symbolic link is not a directory, so links are not followed and cannot
        // make the walk run in circles.
        if (entry.isDirectory() && !entry.name.startsWith('.') && !SKIPPED_FOLDERS.has(entry.name))
          next.push(path.join(level[index]!, entry.name))
      }
    })
    level = next
  }
  // Equal lengths fall back to text order, so lib/a.ts comes before src/a.ts whatever order the
  // listings had.
  return matches.toSorted((a, b) => a.length - b.length || (a < b ? -1 : 1))[0]
}

const listFolder = (folder: string): Promise<Dirent[]> => readdir(folder, { withFileTypes: true }).catch(() => [])
