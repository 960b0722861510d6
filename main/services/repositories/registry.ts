import { rm, stat } from 'node:fs/promises'
import path from 'node:path'
import { isDeepStrictEqual } from 'node:util'
import type {
  CloneLocalRepositoryInput,
  CreateLocalRepositoryInput,
  LocalRepository,
  LocalRepositoryGit,
  ProjectLinkInput,
} from '../../../shared/bridge/repos.ts'
import { LOCAL_REPOSITORY_ERRORS } from '../../../shared/bridge/repos.ts'
import { wasTooSlow } from '../../programs/run-command.ts'
import { mapBounded } from '../bounded.ts'
import { warnUnsaved } from '../stores/files.ts'
import { JsonFileStore } from '../stores/json-file-store.ts'
import { cloneInto, reserveFolder } from './clone.ts'
import { addOrigin, describeRepository, initializeGit } from './git.ts'
import {
  assertDirectoryName,
  assertRepositoryId,
  createRepositoryId,
  isDirectory,
  isSameFolder,
  nameOf,
  resolveAuthorizedDirectory,
} from './paths.ts'
import { assertGitHubRemoteUrl } from './remotes.ts'

const MAX_CHOSEN_PARENTS = 20
const CHECKS_AT_ONCE = 8

interface RepositoriesFile {
  repositories: LocalRepository[]
  /** Folders that the user picked to hold new repositories, newest first. */
  chosenParents?: string[]
}

const now = () => new Date().toISOString()

/** The folders that the user authorized as git repositories: no path is run in or read that is not in here. */
export class RepositoryRegistryService {
  private readonly store: JsonFileStore<RepositoriesFile>
  /** Git's answer holds as long as the repository's settings are the same file: asking costs two processes. */
  private readonly answers = new Map<string, { settings: string; git: LocalRepositoryGit }>()
  private listing: { startedAt: number; result: Promise<LocalRepository[]> } | undefined

  constructor(filePath: string) {
    this.store = new JsonFileStore<RepositoriesFile>(filePath, { repositories: [] })
  }

  /**
   * Every repository as git sees it now. A caller that asks every few seconds names the age of an answer that still
   * serves it; a change of the registry makes every answer too old.
   */
  list({ maxAgeMs = 0 } = {}): Promise<LocalRepository[]> {
    if (!this.listing || performance.now() - this.listing.startedAt > maxAgeMs) {
      const listing = { startedAt: performance.now(), result: this.examineAll() }
      this.listing = listing
      listing.result.catch(() => {
        if (this.listing === listing) this.listing = undefined
      })
    }
    return this.listing.result
  }

  /** The repositories as stored, without a look at their folders. */
  async stored(): Promise<LocalRepository[]> {
    return (await this.store.load()).repositories
  }

  private async examineAll(): Promise<LocalRepository[]> {
    const loaded = await this.stored()
    const checked = await mapBounded(loaded, CHECKS_AT_ONCE, (repository) => this.withExistence(repository))
    if (isDeepStrictEqual(checked, loaded)) return loaded
    const checkedById = new Map(checked.map((repository) => [repository.id, repository]))
    // The checks took a while: only what they saw goes onto the file as it is by now.
    const withAnswers = (file: RepositoriesFile) => ({
      ...file,
      repositories: file.repositories.map((repository) => {
        const found = checkedById.get(repository.id)
        if (found?.path !== repository.path) return repository
        return { ...repository, exists: found.exists, git: found.git, lastSeenAt: found.lastSeenAt }
      }),
    })
    const file = await this.store.update(withAnswers).catch(async (error: unknown) => {
      warnUnsaved(error)
      return withAnswers(await this.store.load())
    })
    return file.repositories
  }

  async withExistence(repository: LocalRepository): Promise<LocalRepository> {
    const { path: folder } = repository
    if (!(await isDirectory(folder))) return { ...repository, exists: false }
    const settings = await markOf(path.join(folder, '.git', 'config'))
    const known = this.answers.get(folder)
    try {
      const git = known && known.settings === settings ? known.git : await describeRepository(folder)
      if (settings) this.answers.set(folder, { settings, git })
      return { ...repository, git, exists: true, lastSeenAt: now() }
    } catch (error) {
      return wasTooSlow(error) ? repository : { ...repository, exists: false }
    }
  }

  async inspectGitRemote(folder: string): Promise<LocalRepositoryGit> {
    try {
      return await describeRepository(folder)
    } catch (cause) {
      throw new Error('Only Git repositories can be authorized.', { cause })
    }
  }

  /** Registers the repository that a folder lies in, or refreshes its entry. */
  async addRepository(input: string): Promise<LocalRepository> {
    const git = await this.inspectGitRemote(await resolveAuthorizedDirectory(input))
    const id = createRepositoryId(git.root)
    const found = { git, exists: true, lastSeenAt: now() }
    const repositories = await this.change((current) => {
      const entry = current.find((repository) => repository.id === id)
      if (!entry) return [...current, { id, name: nameOf(git.root), path: git.root, authorizedAt: now(), ...found }]
      // The id ignores letter case, which tells folders apart on Linux.
      if (!isSameFolder(entry.path, git.root))
        throw new Error('A repository whose path differs only in letter case is already authorized.')
      return current.map((repository) => (repository === entry ? { ...entry, ...found } : repository))
    })
    return repositories.find((repository) => repository.id === id)!
  }

  async rememberChosenParent(input: string): Promise<string> {
    const parent = await resolveAuthorizedDirectory(input)
    await this.store.update((file) => ({
      ...file,
      chosenParents: [parent, ...(file.chosenParents ?? []).filter((other) => !isSameFolder(other, parent))].slice(
        0,
        MAX_CHOSEN_PARENTS,
      ),
    }))
    return parent
  }

  async createRepository(input: CreateLocalRepositoryInput): Promise<LocalRepository> {
    const target = await this.resolveNewFolder(input)
    const address = input.remoteUrl ? assertGitHubRemoteUrl(input.remoteUrl) : undefined
    await reserveFolder(target)
    try {
      await initializeGit(target)
      if (address) await addOrigin(target, address)
      return await this.addLinked(target, input, {
        refusal: 'The new repository could not be linked to the project.',
        unforgotten: 'Failed to remove the partially created repository entry.',
      })
    } catch (error) {
      await rm(target, { recursive: true, force: true }).catch((failure: unknown) =>
        console.warn('[repository-registry] Failed to remove the partially created repository directory.', failure),
      )
      throw error
    }
  }

  /** A clone that cannot be linked stays on the disk: it may have taken a quarter of an hour. */
  async cloneRepository(input: CloneLocalRepositoryInput): Promise<LocalRepository> {
    const target = await this.resolveNewFolder(input)
    await cloneInto(target, assertGitHubRemoteUrl(input.remoteUrl))
    return this.addLinked(target, input, {
      refusal: 'The cloned repository could not be linked to the project.',
      unforgotten: 'Could not unregister a clone whose link failed.',
    })
  }

  async removeRepository(id: string): Promise<LocalRepository[]> {
    assertRepositoryId(id)
    return this.change((current) => current.filter((repository) => repository.id !== id))
  }

  async linkProject(id: string, { workspaceId, projectId, projectName }: ProjectLinkInput): Promise<LocalRepository[]> {
    assertRepositoryId(id)
    const link = { workspaceId, projectId, projectName, linkedAt: now() }
    await this.change((current) => {
      if (!current.some((repository) => repository.id === id)) throw new Error('Repository authorization not found.')
      return current.map((repository) =>
        repository.id === id
          ? { ...repository, projectLinks: [link, ...linksOutside(repository, workspaceId)] }
          : repository,
      )
    })
    return this.list()
  }

  async unlinkProject(id: string, workspaceId: string): Promise<LocalRepository[]> {
    assertRepositoryId(id)
    await this.change((current) =>
      current.map((repository) =>
        repository.id === id ? { ...repository, projectLinks: linksOutside(repository, workspaceId) } : repository,
      ),
    )
    return this.list()
  }

  private async change(mutate: (current: LocalRepository[]) => LocalRepository[]): Promise<LocalRepository[]> {
    const file = await this.store.update((current) => ({ ...current, repositories: mutate(current.repositories) }))
    this.listing = undefined
    return file.repositories
  }

  /** The page may only name new folders in a parent that the user picked in the system's dialog. */
  private async resolveNewFolder({
    parentDirectory,
    directoryName,
  }: CloneLocalRepositoryInput | CreateLocalRepositoryInput) {
    const { chosenParents = [] } = await this.store.load()
    const assertChosen = (folder: string) => {
      if (!chosenParents.some((chosen) => isSameFolder(chosen, folder)))
        throw new Error(LOCAL_REPOSITORY_ERRORS.parentNotChosen)
    }
    // Before any look at the disk, which would tell whether a path exists; and after it, since it may be a link by now.
    assertChosen(path.resolve(parentDirectory))
    const parent = await resolveAuthorizedDirectory(parentDirectory)
    assertChosen(parent)
    return path.join(parent, assertDirectoryName(directoryName))
  }

  /** Registers and links a folder that was made just now; when that fails, the registry forgets it again. */
  private async addLinked(
    folder: string,
    link: ProjectLinkInput,
    { refusal, unforgotten }: { refusal: string; unforgotten: string },
  ): Promise<LocalRepository> {
    const known = new Set((await this.stored()).map(({ id }) => id))
    let added: LocalRepository | undefined
    try {
      const { id } = (added = await this.addRepository(folder))
      const linked = (await this.linkProject(id, link)).find((repository) => repository.id === id)
      if (!linked) throw new Error(refusal)
      return linked
    } catch (error) {
      if (added && !known.has(added.id))
        await this.removeRepository(added.id).catch((failure: unknown) =>
          console.warn(`[repository-registry] ${unforgotten}`, failure),
        )
      throw error
    }
  }
}

const markOf = (file: string) =>
  stat(file).then(
    ({ ino, mtimeMs, size }) => `${ino}:${mtimeMs}:${size}`,
    () => undefined,
  )

const linksOutside = ({ projectLinks = [] }: LocalRepository, workspaceId: string) =>
  projectLinks.filter((link) => link.workspaceId !== workspaceId)
