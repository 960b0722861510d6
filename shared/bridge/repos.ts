/** A repository's project in one workspace; a repository has at most one a workspace. */
export interface LocalRepositoryProjectLink {
  workspaceId: string
  projectId: string
  projectName: string
  linkedAt: string
}

export interface LocalRepositoryGit {
  root: string
  /** The lines of the remote listing, without the user information of their addresses. */
  remotes: string[]
  /** Lower-case owner/name of the remotes that point at GitHub. */
  githubFullNames: string[]
}

export interface LocalRepository {
  /** `repo_` and 16 hexadecimal digits. */
  id: string
  name: string
  path: string
  git: LocalRepositoryGit
  authorizedAt: string
  lastSeenAt: string
  exists: boolean
  projectLinks?: LocalRepositoryProjectLink[]
}

/** Whole messages of refusals that the page explains in its own words. */
export const LOCAL_REPOSITORY_ERRORS = {
  folderExists: 'LOCAL_REPO_FOLDER_EXISTS',
  selectionExpired: 'LOCAL_REPO_SELECTION_EXPIRED',
  notGit: 'LOCAL_REPO_NOT_GIT',
  initRefused: 'LOCAL_REPO_INIT_REFUSED',
  cloneAccessDenied: 'LOCAL_REPO_CLONE_ACCESS_DENIED',
  cloneFailed: 'LOCAL_REPO_CLONE_FAILED',
  gitMissing: 'LOCAL_REPO_GIT_MISSING',
  parentNotChosen: 'LOCAL_REPO_PARENT_NOT_CHOSEN',
} as const

export interface AgentConfigItem {
  id: string
  kind: 'instructions' | 'skill' | 'memory'
  tool: string
  path: string
  name: string
  description: string | null
  size: number
}

export interface AgentConfigItemContent extends AgentConfigItem {
  content: string
  truncated: boolean
}

export interface AgentConfigSummary {
  items: AgentConfigItem[]
  mcpServers: { name: string; tool: string }[]
}

export interface LocalFolderInspection {
  path: string
  name: string
  isGitRepository: boolean
  isEmpty: boolean
  canInitializeGit: boolean
  githubFullNames: string[]
  suggestedName: string
  suggestedDescription: string | null
  repositoryId: string | null
  projectLinks: LocalRepositoryProjectLink[]
  agentConfig: AgentConfigSummary
}

/** A folder that the user chose: its id alone can authorize it later, once and within half an hour. */
export interface LocalFolderSelection {
  selectionId: string
  folder: LocalFolderInspection
}

export type DiscoveryTool = 'claude-code' | 'codex' | 'cursor' | 'quillon'

export interface DiscoveredProjectFolder {
  candidateId: string
  path: string
  name: string
  tools: DiscoveryTool[]
  lastActiveAt: string | null
  repositoryId: string | null
  projectLinks: LocalRepositoryProjectLink[]
}

export type ProjectLinkInput = Omit<LocalRepositoryProjectLink, 'linkedAt'>

export interface CreateLocalRepositoryInput extends ProjectLinkInput {
  parentDirectory: string
  directoryName: string
  remoteUrl?: string
}

export interface CloneLocalRepositoryInput extends ProjectLinkInput {
  parentDirectory: string
  directoryName: string
  remoteUrl: string
}

export interface AuthorizeLocalFolderInput extends ProjectLinkInput {
  selectionId: string
  initializeGit?: boolean
}

export interface ReadAgentConfigInput {
  selectionId?: string
  repositoryId?: string
  itemIds: string[]
}

/** Every null answers a dialog that the user cancelled. */
export interface ReposBridge {
  list(): Promise<LocalRepository[]>
  add(): Promise<LocalRepository | null>
  selectParent(): Promise<string | null>
  create(input: CreateLocalRepositoryInput): Promise<LocalRepository>
  remove(repositoryId: string): Promise<LocalRepository[]>
  linkProject(repositoryId: string, link: ProjectLinkInput): Promise<LocalRepository[]>
  unlinkProject(repositoryId: string, input: { workspaceId: string }): Promise<LocalRepository[]>
  chooseFolder(): Promise<LocalFolderSelection | null>
  inspect(repositoryId: string): Promise<LocalFolderInspection>
  authorizeFolder(input: AuthorizeLocalFolderInput): Promise<LocalRepository>
  clone(input: CloneLocalRepositoryInput): Promise<LocalRepository>
  discover(): Promise<DiscoveredProjectFolder[]>
  selectDiscovered(candidateId: string): Promise<LocalFolderSelection>
  readAgentConfig(input: ReadAgentConfigInput): Promise<AgentConfigItemContent[]>
}
