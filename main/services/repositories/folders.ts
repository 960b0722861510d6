/*
 * Turns folders the user picked or the coding tools know into registered repositories linked to a
 * project. Selecting a folder inspects it and hands out a random id that is valid for half an
 * hour; authorizing trades that id for a registry entry, initializing git first if asked.
 * Discovery merges tool folders with the registry and remembers a candidate id for each, which can
 * be traded for a selection. Both id tables live in memory, so a new service instance knows none
 * of the earlier ids.
 */
import { randomBytes } from 'node:crypto'
import { readdir } from 'node:fs/promises'
import os from 'node:os'
import path from 'node:path'
import type {
  AgentConfigItemContent,
  AuthorizeLocalFolderInput,
  DiscoveredProjectFolder,
  LocalFolderInspection,
  LocalFolderSelection,
  LocalRepository,
  ReadAgentConfigInput,
} from '../../../shared/bridge/repos.ts'
import { LOCAL_REPOSITORY_ERRORS } from '../../../shared/bridge/repos.ts'
import { wasTooSlow } from '../../programs/run-command.ts'
import { inspectAgentConfig, readAgentConfigItems } from './agent-config.ts'
import { type AgentProjectFolder, type DiscoveryEnvironment, discoverAgentProjectFolders } from './discovery.ts'
import { initializeGit } from './git.ts'
import { readProjectManifest, readReadmeDescription } from './manifest.ts'
import { assertRepositoryId, isSameFolder, nameOf, resolveAuthorizedDirectory, shortHash } from './paths.ts'
import type { RepositoryRegistryService } from './registry.ts'

const FOLDER_SELECTION_TTL_MS = 30 * 60_000
const MAX_DISCOVERED = 80

/** Lets the page set a project up on a folder that it never names: it only gets ids for what the user picked. */
export class ProjectFolderService {
  private readonly registry: RepositoryRegistryService
  private readonly environment: DiscoveryEnvironment
  private readonly now: () => number
  private readonly selections = new Map<string, { folder: string; expiresAt: number }>()
  /**
   * Replaced as a whole by each discovery, so ids of folders that are no longer found stop
   * working.
   */
  private candidates = new Map<string, string>()

  constructor(registry: RepositoryRegistryService, environment: DiscoveryEnvironment, now: () => number = Date.now) {
    this.registry = registry
    this.environment = environment
    this.now = now
  }

  async selectFolder(input: string): Promise<LocalFolderSelection> {
    const folder = await resolveAuthorizedDirectory(input)
    // Inspecting comes before the id is made, so a failure here leaves no selection behind.
    const inspection = await this.inspectFolder(folder)
    // Selections that are never used would otherwise pile up. A Map allows deleting entries while
    // it is being iterated.
    for (const [id, { expiresAt }] of this.selections) if (expiresAt <= this.now()) this.selections.delete(id)
    const selectionId = `sel_${randomBytes(12).toString('hex')}`
    // The picked folder is kept, not the repository's top, which the inspection may show as its
    // path.
    this.selections.set(selectionId, { folder, expiresAt: this.now() + FOLDER_SELECTION_TTL_MS })
    return { selectionId, folder: inspection }
  }

  async selectDiscoveredFolder(candidateId: string): Promise<LocalFolderSelection> {
    const folder = this.candidates.get(candidateId)
    if (!folder) throw new Error(LOCAL_REPOSITORY_ERRORS.selectionExpired)
    return this.selectFolder(folder)
  }

  /** Registers and links a selected folder. A selection authorizes once; a failure leaves it to try again. */
  async authorizeFolder(input: AuthorizeLocalFolderInput): Promise<LocalRepository> {
    const folder = this.selectedFolder(input.selectionId)
    // The entry exists, as selectedFolder would have thrown otherwise. It is held on to so that a
    // failure can put it back.
    const selection = this.selections.get(input.selectionId)!
    // Taken back at once: of two calls with one selection, only one may authorize.
    this.selections.delete(input.selectionId)
    try {
      // A rejection is taken to mean that the folder is in no repository, except for a time-out.
      // If initialize throws, its error goes on to the outer catch.
      await this.registry.inspectGitRemote(folder).catch((error: Error) => {
        // Without an answer the folder may lie in a repository, which must not get another one inside.
        if (wasTooSlow(error.cause)) throw error
        return initialize(folder, input.initializeGit === true)
      })
      const { id } = await this.registry.addRepository(folder)
      const linked = (await this.registry.linkProject(id, input)).find((repository) => repository.id === id)
      if (!linked) throw new Error('The folder could not be linked to the project.')
      return linked
    } catch (error) {
      // The old entry returns with its old expiry, so repeated failures do not stretch the half
      // hour.
      this.selections.set(input.selectionId, selection)
      throw error
    }
  }

  async inspectRepository(id: string): Promise<LocalFolderInspection> {
    return this.inspectFolder(await this.registeredFolder(id))
  }

  async readAgentConfig({
    selectionId,
    repositoryId,
    itemIds,
  }: ReadAgentConfigInput): Promise<AgentConfigItemContent[]> {
    const folder = selectionId ? this.selectedFolder(selectionId) : await this.registeredFolder(repositoryId ?? '')
    // Starts from the repository's top, as inspectFolder does, so the ids listed there name the
    // same files here.
    return readAgentConfigItems(await this.topFolder(folder), itemIds, this.environment)
  }

  /** The folders that this computer's coding tools and Quillon already work in. */
  async discoverProjects(): Promise<DiscoveredProjectFolder[]> {
    // A failed discovery only shortens the list, while a failure of the registry rejects the whole
    // call.
    const [found, repositories] = await Promise.all([
      discoverAgentProjectFolders(this.environment).catch((error: unknown): AgentProjectFolder[] => {
        console.warn('[repository-registry] Agent project discovery failed; listing authorized folders only.', error)
        return []
      }),
      this.registry.list(),
    ])
    const folders = new Map<string, DiscoveredProjectFolder>()
    for (const folder of found) folders.set(folder.path.toLowerCase(), toCandidate(folder))
    for (const repository of repositories.filter(({ exists }) => exists)) {
      const key = repository.path.toLowerCase()
      // The registered entry takes the place of the found one but carries over its tools and time.
      folders.set(key, toRegisteredCandidate(repository, folders.get(key)))
    }
    const listed = [...folders.values()]
    // Filled before the list is cut to MAX_DISCOVERED, so it may hold more ids than are returned.
    this.candidates = new Map(listed.map(({ candidateId, path: folder }) => [candidateId, folder]))
    return listed
      .toSorted((a, b) => (b.lastActiveAt ?? '').localeCompare(a.lastActiveAt ?? ''))
      .slice(0, MAX_DISCOVERED)
  }

  private selectedFolder(selectionId: string): string {
    const selection = this.selections.get(selectionId)
    // The comparison is strict, so a selection made at 0 ms is refused from 1,800,000 ms on.
    if (selection && selection.expiresAt > this.now()) return selection.folder
    this.selections.delete(selectionId)
    throw new Error(LOCAL_REPOSITORY_ERRORS.selectionExpired)
  }

  private async registeredFolder(id: string): Promise<string> {
    assertRepositoryId(id)
    const repository = (await this.registry.stored()).find((entry) => entry.id === id)
    if (!repository) throw new Error('Repository authorization not found.')
    return repository.path
  }

  /**
   * Any failure counts as no repository here, even a time-out. That is enough to describe a
   * folder, but authorizeFolder must tell the two apart and asks the registry itself.
   */
  private isInRepository(folder: string) {
    return this.registry.inspectGitRemote(folder).catch(() => undefined)
  }

  private async topFolder(folder: string): Promise<string> {
    return (await this.isInRepository(folder))?.root ?? folder
  }

  async inspectFolder(folder: string): Promise<LocalFolderInspection> {
    const git = await this.isInRepository(folder)
    const top = git?.root ?? folder
    // These reads do not depend on each other. An unreadable folder gives no names and a failed
    // configuration scan an empty one, so neither spoils the inspection.
    const [names, manifest, repositories, agentConfig] = await Promise.all([
      readdir(top).catch((): string[] => []),
      readProjectManifest(top),
      this.registry.stored(),
      inspectAgentConfig(top, this.environment).catch(() => ({ items: [], mcpServers: [] })),
    ])
    const repository = repositories.find((entry) => isSameFolder(entry.path, top))
    // The manifest has precedence for name and description; the README is read only when the
    // manifest has no description.
    return {
      path: top,
      name: nameOf(top),
      isGitRepository: git !== undefined,
      isEmpty: names.every((name) => name === '.DS_Store'),
      canInitializeGit: !git && canInitializeGitIn(top),
      githubFullNames: git?.githubFullNames ?? [],
      suggestedName: manifest.name ?? nameOf(top),
      suggestedDescription: manifest.description ?? (await readReadmeDescription(top, names)),
      repositoryId: repository?.id ?? null,
      projectLinks: repository?.projectLinks ?? [],
      agentConfig,
    }
  }
}

/**
 * Runs only after git was found to have no repository for the folder. Without the user's wish the
 * caller gets the notGit error, which leaves room for a second attempt with initializeGit.
 */
async function initialize(folder: string, isWanted: boolean) {
  if (!isWanted) throw new Error(LOCAL_REPOSITORY_ERRORS.notGit)
  if (!canInitializeGitIn(folder)) throw new Error(LOCAL_REPOSITORY_ERRORS.initRefused)
  await initializeGit(folder)
}

/** A repository in a disk's root or in the home folder would hold everything that the user owns. */
export function canInitializeGitIn(input: string): boolean {
  // Resolving first removes trailing slashes and dot segments, so "/srv/.." is recognized as the
  // root.
  const folder = path.resolve(input)
  return folder !== path.parse(folder).root && folder.toLowerCase() !== os.homedir().toLowerCase()
}

const candidateIdOf = (folder: string) => `cand_${shortHash(folder)}`

const toCandidate = ({ path: folder, tools, lastActiveAt }: AgentProjectFolder): DiscoveredProjectFolder => ({
  candidateId: candidateIdOf(folder),
  path: folder,
  name: nameOf(folder),
  tools,
  lastActiveAt: lastActiveAt === undefined ? null : new Date(lastActiveAt).toISOString(),
  repositoryId: null,
  projectLinks: [],
})

/**
 * A time from the tools wins even when it is null; lastSeenAt is used only for a folder that no
 * tool reported.
 */
const toRegisteredCandidate = (
  { id, path: folder, name, projectLinks = [], lastSeenAt }: LocalRepository,
  found: DiscoveredProjectFolder | undefined,
): DiscoveredProjectFolder => ({
  candidateId: candidateIdOf(folder),
  path: folder,
  name,
  tools: [...(found?.tools ?? []), 'quillon'],
  lastActiveAt: found ? found.lastActiveAt : lastSeenAt,
  repositoryId: id,
  projectLinks,
})
