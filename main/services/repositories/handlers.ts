/*
 * Turns the untyped arguments of the page's calls into checked inputs for the registry and the
 * folder service; files.read passes its input on as it came. The assert functions copy the named
 * fields one by one, so anything else in the record stays behind. They settle only the form of an
 * input: whether a parent was chosen or a repository is known is decided in the services. Calls
 * that need a folder from the user go through withFolder, whose dialog result passes straight to a
 * service.
 */
import type {
  AuthorizeLocalFolderInput,
  CloneLocalRepositoryInput,
  CreateLocalRepositoryInput,
  ProjectLinkInput,
  ReadAgentConfigInput,
} from '../../../shared/bridge/repos.ts'
import type { DesktopLanguage } from '../../../shared/languages.ts'
import type { Handlers } from '../../handlers.ts'
import type { Dialogs } from '../../host.ts'
import { assertRecord, assertString, assertStringField, optionalStringField } from '../input.ts'
import { readRepoFile } from './file-reader.ts'
import type { ProjectFolderService } from './folders.ts'
import type { RepositoryRegistryService } from './registry.ts'

/**
 * Both limits are inclusive: 200 ids pass and 201 are refused, and an id may hold up to 500 UTF-16
 * units.
 */
const MAX_ITEMS = 200
const MAX_ITEM_ID = 500

/**
 * These fields lie flat beside the others in the create, clone and authorize inputs, while
 * repos.linkProject gets them as an argument of its own.
 */
function assertProjectLink(record: Record<string, unknown>): ProjectLinkInput {
  return {
    workspaceId: assertStringField(record, 'workspaceId'),
    projectId: assertStringField(record, 'projectId'),
    projectName: assertStringField(record, 'projectName'),
  }
}

const assertNewFolder = (record: Record<string, unknown>) => ({
  parentDirectory: assertStringField(record, 'parentDirectory'),
  directoryName: assertStringField(record, 'directoryName'),
  ...assertProjectLink(record),
})

export function assertCreateLocalRepositoryInput(input: unknown): CreateLocalRepositoryInput {
  const record = assertRecord(input)
  const { remoteUrl } = record
  // Null is refused, and an absent address leaves no remoteUrl key. An empty one passes, and
  // createRepository then adds no origin.
  if (remoteUrl !== undefined && typeof remoteUrl !== 'string') throw new Error('remoteUrl must be a string.')
  return { ...assertNewFolder(record), ...(remoteUrl === undefined ? {} : { remoteUrl }) }
}

function assertCloneLocalRepositoryInput(input: unknown): CloneLocalRepositoryInput {
  const record = assertRecord(input)
  return { ...assertNewFolder(record), remoteUrl: assertStringField(record, 'remoteUrl') }
}

function assertAuthorizeLocalFolderInput(input: unknown): AuthorizeLocalFolderInput {
  const record = assertRecord(input)
  const { initializeGit } = record
  if (initializeGit !== undefined && typeof initializeGit !== 'boolean')
    throw new Error('initializeGit must be a boolean.')
  // A missing flag becomes false, so the service gets a boolean either way.
  return {
    selectionId: assertStringField(record, 'selectionId'),
    ...assertProjectLink(record),
    initializeGit: initializeGit === true,
  }
}

export function assertReadAgentConfigInput(input: unknown): ReadAgentConfigInput {
  const record = assertRecord(input)
  const { itemIds } = record
  // The length is tested before the ids, so an oversized list is refused without a walk through
  // it. An empty list passes.
  const isList =
    Array.isArray(itemIds) &&
    itemIds.length <= MAX_ITEMS &&
    itemIds.every((id) => typeof id === 'string' && id.length <= MAX_ITEM_ID)
  if (!isList) throw new Error('itemIds must be a list of item ids.')
  const selectionId = optionalStringField(record, 'selectionId')
  const repositoryId = optionalStringField(record, 'repositoryId')
  // One of the two is enough, and both go on when both are given; an empty id counts as missing.
  if (!selectionId && !repositoryId) throw new Error('selectionId or repositoryId is required.')
  return { itemIds, ...(selectionId ? { selectionId } : {}), ...(repositoryId ? { repositoryId } : {}) }
}

/** What the native dialogs are called. */
const TITLES = {
  add: { fr: 'Autoriser un repository local', en: 'Authorize a local repository' },
  parent: { fr: 'Choisir le dossier parent du dépôt', en: 'Choose the folder that will hold the repository' },
  folder: { fr: 'Choisir le dossier du projet', en: 'Choose the project’s folder' },
} satisfies Record<string, Record<DesktopLanguage, string>>

interface Services {
  cloud: { getSession(): Promise<{ language: DesktopLanguage }> }
  repos: RepositoryRegistryService
  folders: ProjectFolderService
  dialogs: Dialogs
}

/** The page names no folder: it gets ids for what the user picks in the native dialogs. */
export function repositoryHandlers({ cloud, repos, folders, dialogs }: Services) {
  // The language is asked for at each call, so the title follows the session, and no dialog opens
  // if that fails. The result is null when no folder was picked, and accept then does not run.
  const withFolder = async <Result>(
    titles: Record<DesktopLanguage, string>,
    properties: ('openDirectory' | 'createDirectory')[],
    accept: (folder: string) => Promise<Result>,
  ): Promise<Result | null> => {
    const { language } = await cloud.getSession()
    const folder = await dialogs.choose({ title: titles[language], properties })
    return folder ? accept(folder) : null
  }
  // The assertions run while the arguments are being built, so a bad input throws before the
  // service is called. That throw is synchronous, not a rejected promise, and whoever calls a
  // handler has to expect both.
  return {
    'repos.list': () => repos.list(),
    'repos.add': () => withFolder(TITLES.add, ['openDirectory'], (folder) => repos.addRepository(folder)),
    'repos.selectParent': () =>
      withFolder(TITLES.parent, ['openDirectory', 'createDirectory'], (folder) => repos.rememberChosenParent(folder)),
    'repos.chooseFolder': () =>
      withFolder(TITLES.folder, ['openDirectory', 'createDirectory'], (folder) => folders.selectFolder(folder)),
    'repos.create': ([input]) => repos.createRepository(assertCreateLocalRepositoryInput(input)),
    'repos.clone': ([input]) => repos.cloneRepository(assertCloneLocalRepositoryInput(input)),
    'repos.remove': ([id]) => repos.removeRepository(assertString(id, 'repoId')),
    'repos.linkProject': ([id, link]) =>
      repos.linkProject(assertString(id, 'repoId'), assertProjectLink(assertRecord(link))),
    'repos.unlinkProject': ([id, input]) =>
      repos.unlinkProject(assertString(id, 'repoId'), assertStringField(assertRecord(input), 'workspaceId')),
    'repos.inspect': ([id]) => folders.inspectRepository(assertString(id, 'repoId')),
    'repos.authorizeFolder': ([input]) => folders.authorizeFolder(assertAuthorizeLocalFolderInput(input)),
    'repos.discover': () => folders.discoverProjects(),
    'repos.selectDiscovered': ([id]) => folders.selectDiscoveredFolder(assertString(id, 'candidateId')),
    'repos.readAgentConfig': ([input]) => folders.readAgentConfig(assertReadAgentConfigInput(input)),
    'files.read': ([input]) => readRepoFile(repos, input),
  } satisfies Handlers
}
