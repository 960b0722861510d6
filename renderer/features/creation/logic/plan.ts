import type { AgentConfigSummary, LocalRepository } from '../../../../shared/bridge/repos.ts'
import { isFolderName } from '../../../../shared/folder-names.ts'
import type { GithubConnectionStatus, GithubRepository } from '../../../api/github.ts'
import type { ImportSource } from './agent-config.ts'
import type { CreationForm, LocalFolderChoice } from './form.ts'
import { githubHttpsCloneUrl, slugifyFolderName } from './paths.ts'

/** What the choices of the form meet: this computer, GitHub, and the folders that are there already. */
export interface Surroundings {
  isDesktop: boolean
  github: GithubConnectionStatus | undefined
  repositories: readonly LocalRepository[]
  /** What the clone that is there already carries for agents. */
  cloneConfig: AgentConfigSummary | undefined
  /** The chosen folder's repository on GitHub, when the workspace reaches it. */
  remote: GithubRepository | undefined
}

export type LocalPlan =
  | { does: 'create'; folderName: string }
  | { does: 'clone'; folderName: string; remoteUrl: string }
  | { does: 'link'; repositoryId: string }
  | { does: 'authorize'; selectionId: string; initializeGit: boolean }

type GithubPlan = { does: 'create'; name: string; isPrivate: boolean } | { does: 'link'; repository: GithubRepository }

/** What happens once the project exists. */
export interface CreationPlan {
  github: GithubPlan | null
  local: LocalPlan | null
  importFrom: ImportSource | null
  /** The source still lacks its repository or folder. */
  isSourceOpen: boolean
}

export const canCreateOnGithub = ({ github }: Pick<Surroundings, 'github'>) =>
  Boolean(github?.workspaceConnected && github.repositoryCreationAvailable)

export const createsOnGithub = ({ createsGithub, createsLocal }: CreationForm, around: Surroundings) =>
  canCreateOnGithub(around) && (createsGithub ?? createsLocal)

/** The clone of the chosen repository that this computer has already. */
export const existingCloneOf = (
  { repository }: Pick<CreationForm, 'repository'>,
  repositories: readonly LocalRepository[],
) =>
  repository
    ? repositories.find(({ exists, git }) => exists && git.githubFullNames.includes(repository.fullName.toLowerCase()))
    : undefined

const isUsable = ({ folder }: LocalFolderChoice) => folder.isGitRepository || folder.canInitializeGit

const toFolder = (choice: LocalFolderChoice): LocalPlan =>
  choice.is === 'registered'
    ? { does: 'link', repositoryId: choice.repositoryId }
    : { does: 'authorize', selectionId: choice.selectionId, initializeGit: !choice.folder.isGitRepository }

const NOTHING: CreationPlan = { github: null, local: null, importFrom: null, isSourceOpen: false }

export function planOf(form: CreationForm, around: Surroundings): CreationPlan {
  if (form.kind === 'case') return NOTHING
  const { isDesktop } = around
  if (form.source === 'blank') {
    const folderName = slugifyFolderName(form.folderName)
    const github = {
      does: 'create',
      name: folderName || slugifyFolderName(form.name),
      isPrivate: form.isPrivate,
    } as const
    return {
      ...NOTHING,
      github: createsOnGithub(form, around) ? github : null,
      local: isDesktop && form.createsLocal ? { does: 'create', folderName } : null,
    }
  }
  if (form.source === 'github') {
    const { repository } = form
    if (!repository) return { ...NOTHING, isSourceOpen: true }
    const clone = existingCloneOf(form, around.repositories)
    const remoteUrl = repository.cloneUrl || githubHttpsCloneUrl(repository.fullName)
    const local: LocalPlan = clone
      ? { does: 'link', repositoryId: clone.id }
      : { does: 'clone', folderName: slugifyFolderName(form.cloneName), remoteUrl }
    const isLocal = isDesktop && form.clones
    return {
      ...NOTHING,
      github: { does: 'link', repository },
      local: isLocal ? local : null,
      importFrom:
        isLocal && clone && around.cloneConfig
          ? { config: around.cloneConfig, place: { repositoryId: clone.id } }
          : null,
    }
  }
  const { folder: choice } = form
  if (!choice) return { ...NOTHING, isSourceOpen: true }
  const place = choice.is === 'registered' ? { repositoryId: choice.repositoryId } : { selectionId: choice.selectionId }
  return {
    github: around.remote ? { does: 'link', repository: around.remote } : null,
    local: toFolder(choice),
    importFrom: { config: choice.folder.agentConfig, place },
    isSourceOpen: !isUsable(choice),
  }
}

/** What keeps the plan from being carried out, said before anything is created. */
export function obstacleTo(
  { github, local }: Pick<CreationPlan, 'github' | 'local'>,
  parentDirectory: string,
): 'project.create.repository.locationRequired' | 'project.create.repository.nameRefused' | null {
  const isNew = local?.does === 'create' || local?.does === 'clone'
  if (isNew && (!parentDirectory || !local.folderName)) return 'project.create.repository.locationRequired'
  const names = [isNew && local.folderName, github?.does === 'create' && github.name]
  return names.some((name) => name !== false && !isFolderName(name)) ? 'project.create.repository.nameRefused' : null
}
