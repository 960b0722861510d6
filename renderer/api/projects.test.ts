/*
 * Checks the requests that the project calls send and what they make of the answers, against a
 * fake cloud. Most of it is tables for `proveRoutes`: a row holds the method and path, the call,
 * the key of the error text and, where it matters, the body sent, the reply and the value that the
 * call gives. The blocks at the end use `fakeCloud` and `answer` directly, because they look at an
 * error's fields, at a repaired draft or at several requests in a row.
 */
import { describe, expect, it } from 'vitest'
import { text } from '../core/i18n.ts'
import * as columns from './project-columns.ts'
import * as drafts from './project-drafts.ts'
import * as settings from './project-settings.ts'
import * as projects from './projects.ts'
import { answer, AT, fakeCloud, jsonOf, proveRoutes, sent } from '../../tests/support/api-calls.ts'
import * as scopes from './scopes.ts'

/**
 * For deletions, which have no value to give back.
 */
const nothing = { gives: undefined }
/**
 * What most calls here take first: the organisation and workspace from `AT`, then the project `p`.
 * `as const` keeps it a tuple, without which TypeScript would not let it be spread into separate
 * parameters.
 */
const IN = [...AT, 'p'] as const
const name = { name: 'A' }
/**
 * Has no `updatedAt`, so it is also the body expected when an entry that carries one is saved.
 */
const entry = { key: 'scope', insight: 'i', source: 'manual' }

describe('projects', () => {
  proveRoutes([
    ['POST {ws}/projects', () => projects.createProject(...AT, ' A '), 'api.projects.createError', { body: name }],
    [
      'POST {ws}/projects',
      () => projects.createProject(...AT, { name: ' A ', kindKey: 'case' }),
      'api.projects.createError',
      { body: { name: 'A', kindKey: 'case' } },
    ],
    ['PATCH {ws}/projects/p', () => projects.updateProject(...IN, name), 'api.projects.updateError', { body: name }],
    [
      'DELETE {ws}/projects/p?documents=archive',
      () => projects.deleteProject(...IN, { documents: 'archive' }),
      'api.projects.deleteError',
      nothing,
    ],
    [
      'POST {ws}/projects/import',
      () => projects.importProject(...AT, name),
      'api.projects.importError',
      { body: name },
    ],
    [
      'PATCH {ws}/projects/p/knowledge',
      () => projects.saveProjectKnowledge(...IN, [{ ...entry, updatedAt: 'x' }]),
      'api.projects.saveKnowledgeError',
      { body: { entries: [entry] } },
    ],
    [
      'POST {ws}/projects/p/members',
      () => projects.addProjectMember(...IN, ' Ada@Acme.test '),
      'api.projects.addMemberError',
      { body: { email: 'ada@acme.test' } },
    ],
  ])
})

// Here `' A'` keeps its space, unlike the name of a new project: the column calls send what they
// are given. The bare name `'Review'` is wrapped into an object, and the reordered ids keep the
// order of the call.
describe('columns', () => {
  proveRoutes([
    [
      'POST {ws}/projects/p/columns',
      () => columns.createProjectColumn(...IN, { name: ' A', wipLimit: 2 }),
      'api.columns.createError',
      { body: { name: ' A', wipLimit: 2 } },
    ],
    [
      'POST {ws}/projects/p/columns/setup',
      () => columns.setupProjectColumns(...IN, ['A']),
      'api.columns.createError',
      { body: { names: ['A'] } },
    ],
    [
      'PATCH {ws}/projects/p/columns/c',
      () => columns.updateProjectColumn(...IN, 'c', name),
      'api.columns.updateError',
      { body: name },
    ],
    [
      'DELETE {ws}/projects/p/columns/c?moveCardsTo=d',
      () => columns.deleteProjectColumn(...IN, 'c', { moveCardsTo: 'd' }),
      'api.columns.deleteError',
      nothing,
    ],
    [
      'POST {ws}/projects/p/scopes/s/columns',
      () => columns.createScopeColumn(...IN, 's', 'Review'),
      'api.columns.createError',
      { body: { name: 'Review' } },
    ],
    [
      'PATCH {ws}/projects/p/scopes/s/columns/reorder',
      () => columns.reorderScopeColumns(...IN, 's', ['b', 'a']),
      'api.columns.reorderError',
      { body: { columnIds: ['b', 'a'] } },
    ],
  ])
})

// Covers the values that are easily lost or mistaken. A card whose `columnId` is null or absent
// reads as `''`, an empty column is left out when a task is added, `order: 0` is sent although it
// is falsy, and null settings of a view become `{}`.
describe('boards and views', () => {
  proveRoutes([
    [
      'POST {ws}/projects/p/scopes',
      () => scopes.createProjectScope(...IN, name),
      'api.scopes.createError',
      { body: name },
    ],
    [
      'PATCH {ws}/projects/p/scopes/s',
      () => scopes.updateProjectScope(...IN, 's', name),
      'api.scopes.updateError',
      { body: name },
    ],
    [
      'GET {ws}/projects/p/scopes/s/mindmap-cards',
      () => scopes.listScopeMindmapCards(...IN, 's'),
      'api.scopes.fetchMindmapCardsError',
      {
        reply: [{ columnId: null }, {}, { columnId: 'c' }],
        gives: ['', '', 'c'].map((columnId) => expect.objectContaining({ columnId, labelIds: [] }) as unknown),
      },
    ],
    [
      'POST {ws}/projects/p/scopes/s/views',
      () => scopes.createScopeView(...IN, 's', name),
      'api.scopes.createViewError',
      { body: name },
    ],
    [
      'PATCH {ws}/projects/p/scopes/s/views/v',
      () => scopes.updateScopeView(...IN, 's', 'v', name),
      'api.scopes.updateViewError',
      { body: name, reply: { id: 'v', name: 'A', settings: null }, gives: { id: 'v', name: 'A', settings: {} } },
    ],
    [
      'POST {ws}/projects/p/scopes/s/tasks',
      () => scopes.addScopeTask(...IN, 's', 't', ''),
      'api.scopes.addTaskError',
      { body: { taskId: 't' } },
    ],
    [
      'PATCH {ws}/projects/p/scopes/s/tasks/t',
      () => scopes.moveScopeTask(...IN, 's', 't', { columnId: 'c', order: 0 }),
      'api.scopes.moveTaskError',
      { body: { columnId: 'c', order: 0 } },
    ],
  ])
})

// `required: false` and `enabled: false` must reach the body, since dropping falsy values would
// make it impossible to switch something off. The automation rows answer with null parts, which
// have to come back as empty objects.
describe('labels, fields and automations', () => {
  const label = { name: 'A', color: '#112233' }
  proveRoutes([
    [
      'POST {ws}/projects/p/labels',
      () => settings.createProjectLabel(...IN, label),
      'api.labels.createError',
      { body: label },
    ],
    [
      'PATCH {ws}/projects/p/labels/l',
      () => settings.updateProjectLabel(...IN, 'l', name),
      'api.labels.updateError',
      { body: name },
    ],
    [
      'POST {ws}/projects/p/custom-fields',
      () => settings.createProjectCustomField(...IN, name),
      'api.customFields.createError',
      { body: name },
    ],
    [
      'PATCH {ws}/projects/p/custom-fields/f',
      () => settings.updateProjectCustomField(...IN, 'f', { required: false }),
      'api.customFields.updateError',
      { body: { required: false } },
    ],
    [
      'GET {ws}/projects/p/automations',
      () => settings.listProjectAutomations(...IN),
      'api.automations.fetchError',
      { reply: [{ id: 'a', condition: null, action: {} }], gives: [{ id: 'a', condition: {}, action: {} }] },
    ],
    [
      'POST {ws}/projects/p/automations',
      () => settings.createProjectAutomation(...IN, name),
      'api.automations.createError',
      { body: name },
    ],
    [
      'PATCH {ws}/projects/p/automations/a',
      () => settings.updateProjectAutomation(...IN, 'a', { enabled: false }),
      'api.automations.updateError',
      { body: { enabled: false }, reply: { condition: null, action: null }, gives: { condition: {}, action: {} } },
    ],
  ])
})

// A project without a draft is answered with a blank body, which has to give null and not a
// failure to parse.
describe('framing drafts', () => {
  const framing = { name: 'A', description: '', contextDocuments: [] }
  const vision = { answers: {}, isFollowUp: false }
  // `refineProjectDraft` gives the raw `Response`; reading its JSON here lets its row be compared
  // like the others.
  const bodyOf = async (response: Promise<Response>) => (await response).json() as Promise<unknown>
  proveRoutes([
    [
      'GET {ws}/project-drafts/by-project/p',
      () => drafts.getProjectDraftByProject(...IN),
      'api.drafts.loadDraftFailed',
      { reply: ' ', gives: null },
    ],
    [
      'POST {ws}/project-drafts',
      () => drafts.createProjectDraft(...AT, framing),
      'api.drafts.createDraftFailed',
      { body: framing },
    ],
    [
      'PATCH {ws}/project-drafts/d/framing',
      () => drafts.saveProjectDraftFraming(...AT, 'd', framing),
      'wizard.error.saveBrief',
      { body: framing },
    ],
    [
      'POST {ws}/project-drafts/d/refine',
      () => bodyOf(drafts.refineProjectDraft(...AT, 'd')),
      'api.drafts.refineDraftFailed',
      { body: {} },
    ],
    [
      'POST {ws}/project-drafts/d/submit-vision',
      () => drafts.submitProjectDraftVision(...AT, 'd', vision),
      'api.drafts.submitVisionFailed',
      { body: vision },
    ],
    [
      'POST {ws}/project-drafts/d/regenerate-roadmap',
      () => drafts.regenerateProjectDraftRoadmap(...AT, 'd', 'shorter'),
      'api.drafts.regenerateRoadmapFailed',
      { body: { feedback: 'shorter' } },
    ],
    [
      'PATCH {ws}/project-drafts/d/roadmap',
      () => drafts.saveProjectDraftRoadmap(...AT, 'd', { phases: [] }),
      'api.drafts.saveRoadmapFailed',
      { body: { phases: [] } },
    ],
  ])
})

describe('a project that still holds documents', () => {
  fakeCloud()
  // Turns the rejection into a value, so that the tests can look at the error itself. Should the
  // deletion succeed, the value is no error and the checks on it fail.
  const delete_ = () => projects.deleteProject(...IN).catch((error: unknown) => error)
  // The first row has no total, so 3 documents and 2 folders make 5. The second gives its total as
  // text and a folder count that is no number: 4 in all, 0 folders, hence 4 documents. In the
  // third a negative total counts as 0, and nothing else is known.
  it.each([
    [
      { code: 'HAS_DOCUMENTS', documentCount: 3, folderCount: 2 },
      { count: 5, documentCount: 3, folderCount: 2 },
    ],
    [
      { code: 'HAS_DOCUMENT_LIBRARY_ITEMS', count: '4', folderCount: 'many' },
      { count: 4, documentCount: 4, folderCount: 0 },
    ],
    [
      { code: 'HAS_DOCUMENTS', count: -1 },
      { count: 0, documentCount: 0, folderCount: 0 },
    ],
  ])('%j', async (body, counts) => {
    answer({ status: 409, body })
    const error = await delete_()
    expect(projects.isProjectDeletionBlockedError(error)).toBe(true)
    // A total of 0 means that the number is unknown, and then the text must not name one.
    const message = counts.count
      ? text('api.projects.deleteBlockedDocuments', counts)
      : text('api.projects.deleteBlockedDocumentsGeneric')
    expect(error).toMatchObject({ ...counts, code: body.code, message })
  })

  // Has the same status and even a `count`, so only the code can tell the two refusals apart.
  it('is another matter than any other refusal', async () => {
    answer({ status: 409, body: { code: 'PROJECT_HAS_ACTIVE_WORK', count: 3 } })
    expect(projects.isProjectDeletionBlockedError(await delete_())).toBe(false)
  })
})

describe('a draft of a project', () => {
  fakeCloud()
  it('can be read with parts of its roadmap missing', async () => {
    // Three kinds of gap: a title that is null, a title that is absent, and a phase without any
    // deliverables. The first two must read as `''`, the last as an empty list.
    const phases = [{ name: 'Build', deliverables: [{ id: 'a', title: null }, { id: 'b' }] }, { name: 'Test' }]
    // The answer has no `refinementRounds` either; they are expected as an empty list.
    answer({ body: { id: 'd', framing: { name: 'Shop', description: '' }, roadmap: { phases } } })
    expect(await drafts.getProjectDraft(...AT, 'd')).toMatchObject({
      roadmap: { phases: [{ deliverables: [{ title: '' }, { title: '' }] }, { deliverables: [] }] },
      refinementRounds: [],
    })
  })
})

describe('duplicating a project', () => {
  fakeCloud()
  it('copies the columns that are not there yet, one after the other', async () => {
    // The answers are used in the order of the requests: the columns of the source, then those of
    // the new project, which already has `Old`, and then the creation of columns.
    answer({ body: [{ name: 'Doing' }, { name: 'Old' }, { name: 'Done' }] }, { body: [{ name: 'Old' }] }, { body: {} })
    // Only the `id` is read while duplicating, so the rest of the project can be missing. The
    // `create` passed below sends no request and therefore uses up none of the answers.
    const project = { id: 'new' } as projects.Project
    expect(await projects.duplicateProject(...IN, 'Copy', async () => project)).toBe(project)
    // Skips the two listings. What remains are the creations, cut down to the part of the path
    // after `/projects/`.
    const created = sent.slice(2).map((request) => [request.path.split('/projects/')[1], jsonOf(request)])
    // The order counts as well: `Doing` before `Done`, as in the source, with `Old` not made a
    // second time.
    expect(created).toEqual([
      ['new/columns', { name: 'Doing' }],
      ['new/columns', { name: 'Done' }],
    ])
  })
})
