/*
 * Holds the calls for projects themselves: listing, creating, changing, deleting, exporting and
 * duplicating them, with their members, context brief and knowledge. The functions turn their
 * arguments into a path and a body for the shared client, and pass on the key of the text for a
 * failure. Two refusals get errors of their own here, so that a page can react to them: a project
 * that cannot be opened, and one whose documents stand in the way of its deletion.
 * `duplicateProject` is the one that strings several requests together.
 */
import { UserFacingError } from '../core/errors.ts'
import { text } from '../core/i18n.ts'
import { call, callJson, callList, inTime, workspaceApiPath, query } from './client.ts'
import type { Document } from './documents.ts'
import { memberNeedsInvitation, ProjectUnavailableError } from './errors.ts'
import { createProjectColumn, listProjectColumns } from './project-columns.ts'

/** How the page of a project is arranged. */
export interface ProjectExperienceConfig {
  schemaVersion: 1
  modules: string[]
  defaultModule: string
}

export interface Project {
  id: string
  name: string
  description: string | null
  deadline?: string | null
  /** "case" for a case; any other value is an ordinary project. */
  kindKey?: string
  ownerId?: string
  myRole: 'owner' | 'member' | 'viewer'
  experienceConfig?: ProjectExperienceConfig
  settings?: Record<string, unknown>
  defaultPipelineId?: string | null
  /** Made by the set-up flow. */
  createdBySetup?: boolean
  /** What a case is filed under. */
  referenceCode?: string | null
  /** A restricted one is for its members alone. */
  accessMode?: 'workspace' | 'restricted'
  lifecycleState?: string
  githubRepoFullName?: string | null
  createdAt: string
  updatedAt: string
}

export interface ProjectMember {
  userId: string
  email: string
  name: string
  jobTitle?: string | null
  role: 'owner' | 'member' | 'agent'
  /** Read as "viewer" when absent. */
  pilotageRole?: 'viewer' | 'reviewer' | 'owner'
  isAgent: boolean
}

export interface PortfolioEntry {
  id: string
  name: string
  totalCards: number
  overdueCount: number
  dueSoonCount: number
  highPriorityCount: number
}
export interface PortfolioAttentionCard {
  kind: 'overdue' | 'due_soon' | 'high_priority'
  taskId: string
  title: string
  projectId: string
  projectName: string
  /** Year-month-day, or empty. */
  dueDate: string
}
export interface ProjectPortfolio {
  projects: PortfolioEntry[]
  attentionCards: PortfolioAttentionCard[]
}

export interface ProjectTemplate {
  id: string
  columnKeys: string[]
}

/** What agents read of a project before they work on one of its cards. */
export interface ProjectContextBrief {
  status: 'fresh' | 'stale' | 'refreshing' | 'failed' | 'missing'
  quality: 'useful' | 'sparse' | 'empty'
  lastSyncedAt: string | null
  /** What the brief was made of. */
  signalCounts: Record<
    | 'cards'
    | 'documents'
    | 'comments'
    | 'checklistItems'
    | 'attentions'
    | 'missionRuns'
    | 'pipelineRuns'
    | 'mediaAssets',
    number
  >
  topicCount: number
  referenceCount: number
  document: Document | null
  digest: string | null
  error?: string
}

export interface ProjectKnowledgeEntry {
  key: string
  insight: string
  /** "manual" when written by hand. */
  source: string
  updatedAt?: string
}

/**
 * `name` is taken out because `ProjectInput` requires it while the other fields are optional
 * there.
 */
type Fields = Omit<Project, 'name'> & {
  /** People who belong to it from the start, beside who creates it. */
  memberIds: string[]
  presetKey: string
}
/**
 * The added `undefined` lets a form pass a field it has no value for, even where the compiler
 * tells an absent property from an undefined one.
 */
export type ProjectInput = { name: string } & { [Field in keyof Fields]?: Fields[Field] | undefined }

/**
 * Lets lists and pages sort or show `name` as text when an answer has none.
 */
const PLAIN = { name: '' }

export const listWorkspaceProjects = (orgSlug: string, wsSlug: string) =>
  callList<Project>('GET', workspaceApiPath(orgSlug, wsSlug)`/projects`, 'api.projects.fetchError', {
    ...inTime(),
    plain: PLAIN,
  })

export const getProjectPortfolio = (orgSlug: string, wsSlug: string) =>
  callJson<ProjectPortfolio>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/portfolio`,
    'api.projects.fetchPortfolioError',
    { lists: ['projects', 'attentionCards?'], plain: { attentionCards: [] } },
  )

export const getProject = (orgSlug: string, wsSlug: string, projectId: string) =>
  callJson<Project>('GET', workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}`, 'api.projects.notFound', {
    plain: PLAIN,
    // No access and no such project are one case to the caller. For other statuses `undefined`
    // leaves the failure to the client, with the text named above.
    refusal: (_, status) => (status === 403 || status === 404 ? new ProjectUnavailableError() : undefined),
  })

/**
 * Text alone is short for `{ name }`. The trimmed name comes after the spread, or the untrimmed
 * one would overwrite it. A name of spaces only is sent as `''`, so callers that need a name have
 * to check before.
 */
export const createProject = (orgSlug: string, wsSlug: string, input: string | ProjectInput) => {
  const fields = typeof input === 'string' ? { name: input } : input
  return callJson<Project>('POST', workspaceApiPath(orgSlug, wsSlug)`/projects`, 'api.projects.createError', {
    json: { ...fields, name: fields.name.trim() },
  })
}

/**
 * Sends the changes as they are; a new name is not trimmed here as it is at creation.
 */
export const updateProject = (orgSlug: string, wsSlug: string, projectId: string, changes: Partial<Project>) =>
  callJson<Project>('PATCH', workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}`, 'api.projects.updateError', {
    json: changes,
  })

/** A project that still holds documents stays until somebody decides about them. */
export interface ProjectDeletionBlockedError extends Error {
  code: 'HAS_DOCUMENTS' | 'HAS_DOCUMENT_LIBRARY_ITEMS'
  /**
   * Documents and folders together, or 0 when the cloud gave no usable number.
   */
  count: number
  documentCount: number
  folderCount: number
}
const isBlockingCode = (code: unknown) => code === 'HAS_DOCUMENTS' || code === 'HAS_DOCUMENT_LIBRARY_ITEMS'

/**
 * Tests the code and `count` only. The other two counts can be relied on because `deletionBlocked`
 * sets all of them at once; an error built elsewhere has to do the same.
 */
export const isProjectDeletionBlockedError = (error: unknown): error is ProjectDeletionBlockedError =>
  error instanceof Error &&
  isBlockingCode((error as Partial<ProjectDeletionBlockedError>).code) &&
  typeof (error as Partial<ProjectDeletionBlockedError>).count === 'number'

/** A count as the cloud writes it, a number or its text; 0 when it says nothing. */
function countOf(value: unknown) {
  // The type is tested first because `Number` alone would turn `true` into 1 and `[7]` into 7.
  // `'4'` gives 4; `'many'` becomes NaN and, like -1 or Infinity, ends as 0 in the next line.
  const count = typeof value === 'number' || (typeof value === 'string' && value.trim()) ? Number(value) : 0
  return Number.isFinite(count) && count > 0 ? count : 0
}

/**
 * Turns the body of a refused deletion into an error that `isProjectDeletionBlockedError`
 * recognises. With another code it gives `undefined`, and the refusal stays an ordinary one.
 */
function deletionBlocked(body: Record<string, unknown>) {
  if (!isBlockingCode(body['code'])) return undefined
  const folderCount = countOf(body['folderCount'])
  const documents = countOf(body['documentCount'])
  // The cloud's own total goes first; without one, 3 documents and 2 folders make 5.
  const count = countOf(body['count']) || documents + folderCount
  const message = count
    ? text('api.projects.deleteBlockedDocuments', { count })
    : text('api.projects.deleteBlockedDocumentsGeneric')
  // The reverse case: a total of 7 with 2 folders and no document count leaves 5 documents.
  // `Math.max` keeps the result at 0 when the folders outnumber the total.
  const documentCount = documents || Math.max(0, count - folderCount)
  // The error is returned, not thrown: the client rejects the call with it. The counts sit
  // directly on the error, where the guard looks for them.
  return Object.assign(new UserFacingError(message), { code: body['code'], count, documentCount, folderCount })
}

/**
 * Without `documents` the call asks for a plain deletion, which may be refused with the error
 * above. Once somebody has decided, the same call is made again with `archive` or `delete`, which
 * goes into the query string.
 */
export const deleteProject = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  { documents }: { documents?: 'archive' | 'delete' } = {},
) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}` + query({ documents }),
    'api.projects.deleteError',
    { refusal: deletionBlocked },
  )

/**
 * Typed as `unknown` on purpose of use: the result is not for reading here, but can be handed to
 * `importProject` as it is.
 */
export const exportProject = (orgSlug: string, wsSlug: string, projectId: string) =>
  callJson<unknown>('GET', workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/export`, 'api.projects.exportError')

export const importProject = (orgSlug: string, wsSlug: string, exported: unknown) =>
  callJson<Project>('POST', workspaceApiPath(orgSlug, wsSlug)`/projects/import`, 'api.projects.importError', {
    isLong: true,
    json: exported,
  })

export const listProjectTemplates = (orgSlug: string, wsSlug: string) =>
  callList<ProjectTemplate>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/templates`,
    'api.projects.fetchTemplatesError',
    { lists: ['columnKeys'] },
  )

/**
 * A new project with the same columns; cards, members and settings are not copied. `create` may give one that an
 * earlier attempt has begun.
 */
export async function duplicateProject(
  orgSlug: string,
  wsSlug: string,
  sourceId: string,
  name: string,
  create = () => createProject(orgSlug, wsSlug, name),
) {
  // Both run at once, since neither needs the other. If one of them fails the whole call does,
  // even when the project has been made; a `create` that gives that project again lets the next
  // attempt go on from there.
  const [columns, project] = await Promise.all([listProjectColumns(orgSlug, wsSlug, sourceId), create()])
  // Has to wait for the project's id. The columns may be there from its creation or from an
  // earlier attempt.
  const there = (await listProjectColumns(orgSlug, wsSlug, project.id)).map(({ name }) => name)
  // One at a time, so that the columns are created in the order of the source; requests sent
  // together could arrive in another. Only the name is passed on.
  for (const { name } of columns) {
    // A match is struck off, so it counts once. With A, A, B in the source and one A already
    // there, the first A uses it up, and the second A and B are created.
    const at = there.indexOf(name)
    // Two columns may have one name.
    if (at === -1) await createProjectColumn(orgSlug, wsSlug, project.id, name)
    else there.splice(at, 1)
  }
  return project
}

export const getProjectContextBrief = (orgSlug: string, wsSlug: string, projectId: string) =>
  callJson<ProjectContextBrief>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/context-brief`,
    'api.projects.contextBriefFetchError',
  )

/**
 * Gives the brief in the same shape as `getProjectContextBrief`, so it can replace the one on
 * show; its `status` tells whether it is fresh.
 */
export const refreshProjectContextBrief = (orgSlug: string, wsSlug: string, projectId: string) =>
  callJson<ProjectContextBrief>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/context-brief/refresh`,
    'api.projects.contextBriefRefreshError',
    { isLong: true },
  )

export const getProjectKnowledge = (orgSlug: string, wsSlug: string, projectId: string) =>
  callList<ProjectKnowledgeEntry>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/knowledge`,
    'api.projects.fetchKnowledgeError',
    { isSavedWhole: true, texts: ['key', 'insight'] },
  )

/**
 * Takes the complete list, not just the entry that changed, as the path names no single entry. The
 * fields are picked one by one to keep `updatedAt` out of the body.
 */
export const saveProjectKnowledge = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  entries: readonly ProjectKnowledgeEntry[],
) =>
  callList<ProjectKnowledgeEntry>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/knowledge`,
    'api.projects.saveKnowledgeError',
    { json: { entries: entries.map(({ key, insight, source }) => ({ key, insight, source })) } },
  )

export const listProjectMembers = (orgSlug: string, wsSlug: string, projectId: string) =>
  callList<ProjectMember>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/members`,
    'api.projects.fetchMembersError',
  )

/**
 * Trimmed and in lower case, so that one address typed in two ways is sent as the same one. Adding
 * goes by address, while `removeProjectMember` needs the user's id.
 */
export const addProjectMember = (orgSlug: string, wsSlug: string, projectId: string, email: string) =>
  callJson<ProjectMember>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/members`,
    'api.projects.addMemberError',
    { json: { email: email.trim().toLowerCase() }, refusal: memberNeedsInvitation },
  )

export const removeProjectMember = (orgSlug: string, wsSlug: string, projectId: string, userId: string) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/members/${userId}`,
    'api.projects.removeMemberError',
  )
