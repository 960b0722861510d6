/*
 * Talks to the cloud about the boards of a project, their saved views, the places of cards on them
 * and the cards of their mind maps. Most functions only build an address and pass the reply on.
 * Views are different: whatever is listed, created or updated goes through readView, which marks a
 * view that could not be read in full, and updateScopeView refuses to save settings over a marked
 * one. The marks are kept by view id in sound-replies.ts and are shared by all callers.
 */
import { toldCard, type Card } from './cards.ts'
import { call, callJson, callList, given, inTime, workspaceApiPath } from './client.ts'
import { fillParts } from './plain-parts.ts'
import { noteReading, refuseReadInPart } from './sound-replies.ts'

/** A board of a project. */
export interface Scope {
  id: string
  projectId: string
  name: string
  description?: string
  isDefault: boolean
  type: 'kanban' | 'list' | 'timeline'
  /** Its place among the boards of the project. */
  order?: number
  defaultPipelineId?: string | null
}

export type ViewType = 'board' | 'list' | 'calendar' | 'stats' | 'pipeline' | 'mindmap'

/** A saved view of a scope. */
export interface ScopeView {
  id: string
  scopeId: string
  name: string
  type: ViewType
  isDefault: boolean
  settings: {
    /** The cockpit layout that a stats view shows. */
    cockpitViewId?: string
    /** The workflow that a pipeline view shows. */
    pipelineId?: string
    mindmap?: { layoutVersion: number; positions: Record<string, { x: number; y: number }> }
    [key: string]: unknown
  }
}

/** A card's place in one scope. */
export interface ScopeTask {
  /**
   * The row has an id of its own beside that of the card. Adding, moving and removing take a
   * taskId, not this one.
   */
  id: string
  taskId: string
  columnId?: string | null
  order: number
}

export interface MindmapCard extends Card {
  /** Empty when the card stands in no column. */
  columnId: string
  mindmap: { isRoot: boolean; rootCardId: string; depth: number }
}

/**
 * workspaceApiPath returns a tag for the template that follows, so it gets the ids apart from the
 * fixed text. With parentheses around the template it would be handed one finished string instead.
 */
export const listProjectScopes = (orgSlug: string, wsSlug: string, projectId: string) =>
  callList<Scope>('GET', workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes`, 'api.scopes.fetchError')

export const getProjectScope = (orgSlug: string, wsSlug: string, projectId: string, scopeId: string) =>
  callJson<Scope>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}`,
    'api.scopes.notFound',
  )

export const createProjectScope = (orgSlug: string, wsSlug: string, projectId: string, scope: Partial<Scope>) =>
  callJson<Scope>('POST', workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes`, 'api.scopes.createError', {
    json: scope,
  })

export const updateProjectScope = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  scopeId: string,
  changes: Partial<Scope>,
) =>
  callJson<Scope>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}`,
    'api.scopes.updateError',
    { json: changes },
  )

export const deleteProjectScope = (orgSlug: string, wsSlug: string, projectId: string, scopeId: string) =>
  call('DELETE', workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}`, 'api.scopes.deleteError')

/**
 * The reply may leave out columnId and parts of mindmap. Both are filled in here, so callers can
 * rely on the stricter MindmapCard.
 */
export async function listScopeMindmapCards(orgSlug: string, wsSlug: string, projectId: string, scopeId: string) {
  const cards = await callList<Omit<MindmapCard, 'columnId'> & { columnId?: string | null }>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/mindmap-cards`,
    'api.scopes.fetchMindmapCardsError',
  )
  return cards.map((card): MindmapCard => {
    // What holds when the reply tells nothing about the place in the map. A card `c` with a parent
    // and no mindmap gets isRoot false, rootCardId `c` and depth 0: it is grouped under itself,
    // though it is no root.
    const plain = { isRoot: !card.parentTaskId, rootCardId: card.id, depth: 0 }
    // The order of the spreads decides. Fields that came in card.mindmap win over the plain ones,
    // so { depth: 2 } changes the depth alone, and a missing mindmap spreads nothing. columnId and
    // mindmap come after toldCard so that they replace whatever it returns for them.
    return { ...toldCard(card), columnId: card.columnId ?? '', mindmap: { ...plain, ...card.mindmap } }
  })
}

/** Its settings are saved as a whole. There may be none yet, but not in a view that has lost its name too. */
function readView(view: ScopeView) {
  const { id, name, settings } = view
  // An array also has the type `object`, so it needs a check of its own. Null settings pass here:
  // { name: 'Figures', settings: null } is sound, while settings of [] or 'x' are not.
  const isOther = settings != null && (typeof settings !== 'object' || Array.isArray(settings))
  // This has to look at the values as they came, before fillParts puts {} in the place of missing
  // settings. Afterwards, settings that were lost would look like settings that nobody made. A
  // sound reading clears an earlier mark.
  noteReading(`view ${id}`, isOther || typeof name !== 'string')
  return fillParts(view, { settings: {} })
}
const listViews = async (address: string) =>
  (await callList<ScopeView>('GET', address, 'api.scopes.fetchViewsError')).map(readView)

export const listScopeViews = (orgSlug: string, wsSlug: string, projectId: string, scopeId: string) =>
  listViews(workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/views`)

/** The views of all scopes. */
export const listProjectViews = (orgSlug: string, wsSlug: string, projectId: string) =>
  listViews(workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/views`)

/**
 * The new view is read like a listed one, so it has settings even if the reply left them null, and
 * its mark is right from the start.
 */
export const createScopeView = async (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  scopeId: string,
  view: Partial<ScopeView>,
) =>
  readView(
    await callJson<ScopeView>(
      'POST',
      workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/views`,
      'api.scopes.createViewError',
      { json: view },
    ),
  )

export async function updateScopeView(
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  scopeId: string,
  viewId: string,
  changes: Partial<ScopeView>,
) {
  // Settings replace the stored ones as a whole, so they are held back with status 422 before
  // anything is sent. Empty settings are refused too, as {} is truthy. A change of name or of
  // isDefault alone still goes out.
  if (changes.settings) refuseReadInPart(`view ${viewId}`, 'api.scopes.updateViewError')
  // The reply renews the mark: if a mere change of name brings back a sound view, its settings can
  // be saved again without another listing.
  return readView(
    await callJson<ScopeView>(
      'PATCH',
      workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/views/${viewId}`,
      'api.scopes.updateViewError',
      { json: changes },
    ),
  )
}

export const deleteScopeView = (orgSlug: string, wsSlug: string, projectId: string, scopeId: string, viewId: string) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/views/${viewId}`,
    'api.scopes.deleteViewError',
  )

export const listScopeTasks = (orgSlug: string, wsSlug: string, projectId: string, scopeId: string) =>
  callList<ScopeTask>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/tasks`,
    'api.scopes.fetchTasksError',
  )

export const addScopeTask = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  scopeId: string,
  taskId: string,
  columnId?: string | null,
) =>
  callJson<ScopeTask>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/tasks`,
    'api.scopes.addTaskError',
    { json: { taskId, ...given({ columnId }) } },
  )

/**
 * `json` comes after the spread of inTime(), so none of those options can take the place of what
 * is sent.
 */
export const moveScopeTask = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  scopeId: string,
  taskId: string,
  place: { columnId: string; order?: number },
) =>
  callJson<ScopeTask>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/tasks/${taskId}`,
    'api.scopes.moveTaskError',
    { ...inTime(), json: place },
  )

export const removeScopeTask = (orgSlug: string, wsSlug: string, projectId: string, scopeId: string, taskId: string) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/tasks/${taskId}`,
    'api.scopes.removeTaskError',
  )
