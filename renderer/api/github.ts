import { text } from '../core/i18n.ts'
import { currentPublicPageUrl } from '../core/outside-links.ts'
import type { TextKey } from '../core/texts.ts'
import { callJson, workspaceApiPath, query } from './client.ts'
import type { Project } from './projects.ts'
import { soundRows } from './sound-replies.ts'

export interface GithubConnectionStatus {
  workspaceConnected: boolean
  /** `manual_token` when the workspace uses a token of its own. */
  authMode?: string | null
  installationAccountLogin?: string | null
  installationAccountType?: string | null
  connectedAt?: string | null
  repositoryCreationAvailable?: boolean
  repositoryCreationUnavailableReason?: string | null
  /** Of a project. */
  repo?: { id: string; fullName: string } | null
  repoAccessible?: boolean
}

export interface GithubRepository {
  id: string
  fullName: string
  description?: string | null
  visibility: string
  pushedAt?: string | null
  cloneUrl?: string | null
}

export interface InstructionImportPreview {
  repository: string
  ref: string
  items: {
    kind: 'rule' | 'skill'
    path: string
    name: string
    slug?: string
    description?: string
    content: string
  }[]
  warnings: string[]
  truncated: boolean
}

export interface RepositoryFilter {
  q?: string
  page?: number
  limit?: number
}
const repositoryQuery = ({ q, page, limit }: RepositoryFilter) => query({ q: q?.trim(), page, limit })

/** The page to open; never one that is not GitHub's, whatever the reply says. */
async function postGithubConnectSession(address: string): Promise<string> {
  const { url } = await callJson<{ url?: unknown }>(
    'POST',
    address + query({ returnTo: currentPublicPageUrl() }),
    'github.workspacePanel.connectError',
  )
  if (typeof url !== 'string' || !url.startsWith('https://github.com/'))
    throw new Error(text('github.workspacePanel.connectError'))
  return url
}

export const createGithubConnectSession = (org: string, ws: string) =>
  postGithubConnectSession(workspaceApiPath(org, ws)`/plugins/github/connect-session`)

export const createProjectGithubConnectSession = (org: string, ws: string, projectId: string) =>
  postGithubConnectSession(workspaceApiPath(org, ws)`/projects/${projectId}/github/connect-session`)

export const getGithubStatus = (org: string, ws: string) =>
  callJson<GithubConnectionStatus>(
    'GET',
    workspaceApiPath(org, ws)`/plugins/github/status`,
    'plugins.errors.fetchInstalled',
  )

/** One without a name can't be looked for, chosen or linked. */
async function readRepositories(address: string, fallback: TextKey) {
  const reply = await callJson<{ data: GithubRepository[] }>('GET', address, fallback, { lists: ['data'] })
  return { ...reply, data: soundRows(reply.data, fallback, { texts: ['fullName'] }) }
}

export const listGithubRepositories = (org: string, ws: string, filter: RepositoryFilter = {}) =>
  readRepositories(
    workspaceApiPath(org, ws)`/plugins/github/repositories` + repositoryQuery(filter),
    'agent.instructions.import.githubLoadError',
  )

export const previewGithubInstructionImport = (
  org: string,
  ws: string,
  source: { mode: 'workspace'; repository: string } | { mode: 'public'; url: string },
) =>
  callJson<InstructionImportPreview>(
    'POST',
    workspaceApiPath(org, ws)`/plugins/github/instruction-import/preview`,
    'agent.instructions.import.previewError',
    { lists: ['items'], plain: { warnings: [] }, isLong: true, json: source },
  )

export const getProjectGithubStatus = (org: string, ws: string, projectId: string) =>
  callJson<GithubConnectionStatus>(
    'GET',
    workspaceApiPath(org, ws)`/projects/${projectId}/github/status`,
    'api.projects.notFound',
  )

export const listProjectGithubRepositories = (
  org: string,
  ws: string,
  projectId: string,
  filter: RepositoryFilter = {},
) =>
  readRepositories(
    workspaceApiPath(org, ws)`/projects/${projectId}/github/repositories` + repositoryQuery(filter),
    'plugins.errors.fetchInstalled',
  )

export const linkProjectGithubRepository = (
  org: string,
  ws: string,
  projectId: string,
  { id, fullName }: Pick<GithubRepository, 'id' | 'fullName'>,
) =>
  callJson<Project>(
    'PUT',
    workspaceApiPath(org, ws)`/projects/${projectId}/github/repository`,
    'api.projects.updateError',
    {
      json: { repoId: id, fullName },
    },
  )

export const createProjectGithubRepository = (
  org: string,
  ws: string,
  projectId: string,
  repository: { name: string; description?: string; private: boolean },
) =>
  callJson<{ project: Project; repository: GithubRepository }>(
    'POST',
    workspaceApiPath(org, ws)`/projects/${projectId}/github/repository`,
    'github.create.error',
    { json: repository },
  )

export const unlinkProjectGithubRepository = (org: string, ws: string, projectId: string) =>
  callJson<Project>(
    'DELETE',
    workspaceApiPath(org, ws)`/projects/${projectId}/github/repository`,
    'api.projects.updateError',
  )
