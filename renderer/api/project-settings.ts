/*
 * Reads and changes the labels, custom fields and automations of a project through the cloud's
 * API. The functions keep no state between calls: they build a path below the workspace with
 * `workspaceApiPath` and hand it to `callList`, `callJson` or `call`, together with the key of the
 * text for a failure. Where an answer may lack a part or give it as null, the `plain` option names
 * what stands in for it, so that callers can read `condition` or `options` without testing first.
 */
import type { CardPriority, CardStatus } from './cards.ts'
import { call, callJson, callList, workspaceApiPath } from './client.ts'

export interface ProjectLabel {
  id: string
  name: string
  /** "#" and six hexadecimal digits. */
  color: string
}

/** A field that a project adds to its cards; the values stand in the card's `customFields`. */
export interface CustomField {
  id: string
  key: string
  name: string
  type: 'text' | 'number' | 'select' | 'date'
  required: boolean
  /** For `select` only. */
  options?: string[]
}

/** What can start an automation, in the order in which it is offered. */
export const AUTOMATION_TRIGGER_EVENTS = [
  'task_moved',
  'task_created',
  'checklist_complete',
  'task_status_changed',
  'task_assigned',
  'task_added_to_board',
] as const
/**
 * Derived from the list above, so an event added there widens this type too, and its place in the
 * list is its place in the offer.
 */
export type AutomationTrigger = (typeof AUTOMATION_TRIGGER_EVENTS)[number]

export interface ProjectAutomation {
  id: string
  name: string
  enabled: boolean
  trigger: AutomationTrigger
  condition: { toColumnId?: string }
  /**
   * The type does not tie `type` to the field it needs: `move_card` without `columnId` compiles,
   * so whoever builds or reads an action has to check for it.
   */
  action: {
    type: 'move_card' | 'set_status' | 'set_priority' | 'assign_user' | 'archive_card'
    columnId?: string
    status?: CardStatus
    priority?: CardPriority
    userId?: string
  }
}

export const listProjectLabels = (orgSlug: string, wsSlug: string, projectId: string) =>
  callList<ProjectLabel>('GET', workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/labels`, 'common.loadingError')

export const createProjectLabel = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  label: Omit<ProjectLabel, 'id'>,
) =>
  callJson<ProjectLabel>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/labels`,
    'api.labels.createError',
    { json: label },
  )

/**
 * `labelId` in the path picks the label, and the body holds just what is passed: `{ name: 'A' }`
 * says nothing about the colour.
 */
export const updateProjectLabel = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  labelId: string,
  changes: Partial<ProjectLabel>,
) =>
  callJson<ProjectLabel>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/labels/${labelId}`,
    'api.labels.updateError',
    { json: changes },
  )

export const deleteProjectLabel = (orgSlug: string, wsSlug: string, projectId: string, labelId: string) =>
  call('DELETE', workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/labels/${labelId}`, 'api.labels.deleteError')

const FIELD = { plain: { name: '', options: [] } }

export const listProjectCustomFields = (orgSlug: string, wsSlug: string, projectId: string) =>
  callList<CustomField>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/custom-fields`,
    'common.loadingError',
    FIELD,
  )

export const createProjectCustomField = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  field: Partial<CustomField>,
) =>
  callJson<CustomField>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/custom-fields`,
    'api.customFields.createError',
    { ...FIELD, json: field },
  )

export const updateProjectCustomField = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  fieldId: string,
  changes: Partial<CustomField>,
) =>
  callJson<CustomField>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/custom-fields/${fieldId}`,
    'api.customFields.updateError',
    { ...FIELD, json: changes },
  )

export const deleteProjectCustomField = (orgSlug: string, wsSlug: string, projectId: string, fieldId: string) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/custom-fields/${fieldId}`,
    'api.customFields.deleteError',
  )

export const listProjectAutomations = (orgSlug: string, wsSlug: string, projectId: string) =>
  callList<ProjectAutomation>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/automations`,
    'api.automations.fetchError',
    { records: ['action'], plain: { condition: {} } },
  )

export const createProjectAutomation = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  automation: Partial<ProjectAutomation>,
) =>
  callJson<ProjectAutomation>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/automations`,
    'api.automations.createError',
    // An answer that says only that it is stored means this one.
    { json: automation, plain: { condition: {}, action: {}, ...automation } },
  )

/**
 * Unlike at creation, the changes do not stand in for a bare answer, since they are only a part of
 * the automation; just `condition` and `action` are filled.
 */
export const updateProjectAutomation = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  automationId: string,
  changes: Partial<ProjectAutomation>,
) =>
  callJson<ProjectAutomation>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/automations/${automationId}`,
    'api.automations.updateError',
    { json: changes, plain: { condition: {}, action: {} } },
  )

export const deleteProjectAutomation = (orgSlug: string, wsSlug: string, projectId: string, automationId: string) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/automations/${automationId}`,
    'api.automations.deleteError',
  )
