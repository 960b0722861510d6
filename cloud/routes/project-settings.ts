/*
 * Keeps three lists for a project: labels, custom fields and automations. They all run through
 * keepList, which registers the same four routes for each and takes what differs as functions: the
 * table, how a body is read, and what to clean up after a removal. A write passes through the
 * list's own read function and the shared check of the name before it reaches the table. Rows go
 * out without their projectId.
 */
import { AUTOMATION_TRIGGER_EVENTS } from '../../renderer/api/project-settings.ts'
import type { CustomField, ProjectAutomation, ProjectLabel } from '../../renderer/api/project-settings.ts'
import { Refusal, requiredText, type Api, type Routes, type WorkspaceCall } from '../server/api.ts'
import { cardsOf } from '../projects/cards.ts'
import { fieldsOf } from '../server/input.ts'
import { automations, customFields, labels } from '../projects/project-settings.ts'
import { projectOf } from '../projects/projects.ts'
import type { Table } from '../server/table.ts'

type Row = { id: string; projectId: string; name: string }

/** The four routes of a list that a project keeps. */
function keepList<Kept extends Row>(
  api: Api,
  path: string,
  table: () => Table<Kept>,
  read: (call: WorkspaceCall) => Partial<Kept>,
  nameCode: string,
  forget: (row: Kept) => void = () => {},
) {
  const address = `/projects/:projectId/${path}`
  const known = (call: WorkspaceCall) => {
    const row = table().get(call.params['id'] ?? '')
    // One comparison covers two cases: an unknown id gives undefined, and a row of another project
    // gives a different id. Both end in the same 404.
    if (row?.projectId !== projectOf(call).id) throw new Refusal(404, 'NOT_FOUND', 'There is no such thing.')
    return row
  }
  const shown = ({ projectId: _, ...row }: Kept) => row
  const checked = (call: WorkspaceCall) => {
    const fields = read(call)
    // The name is checked only where the body has one, so a patch may leave it out. An addition
    // demands it separately.
    return 'name' in call.body ? { ...fields, name: requiredText(call.body, 'name', nameCode) } : fields
  }
  api.workspace.get(address, 'project.read', (call) => {
    const project = projectOf(call)
    return table()
      .filter(({ projectId }) => projectId === project.id)
      .map(shown)
  })
  api.workspace.post(address, 'project.update', (call) => {
    const name = requiredText(call.body, 'name', nameCode)
    // Name and projectId come after the checked fields, so the row belongs to the project in the
    // address whatever the body says.
    return shown(table().add({ ...checked(call), name, projectId: projectOf(call).id } as Kept))
  })
  api.workspace.patch(`${address}/:id`, 'project.update', (call) =>
    shown(table().change(known(call).id, checked(call) as Partial<Kept>)),
  )
  api.workspace.delete(`${address}/:id`, 'project.update', (call) => {
    const row = known(call)
    table().remove(row.id)
    // Runs after the removal and gets the removed row, because its id and projectId are needed to
    // find what still refers to it.
    forget(row)
  })
}

const routes: Routes = (api, cloud) => {
  keepList(
    api,
    'labels',
    () => labels(cloud),
    ({ body }) => {
      const fields = fieldsOf<ProjectLabel>(body, { name: 'text', color: 'text' })
      // Takes a hash sign and exactly six hex digits in either case: #1a2B3c passes, #abc does
      // not. A missing colour is let through, so a patch can change the name alone.
      if (fields.color !== undefined && !/^#[\da-f]{6}$/i.test(fields.color))
        throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This is no colour.')
      return fields
    },
    'LABEL_NAME_REQUIRED',
    ({ id, projectId }) => {
      // Cards hold label ids, so the removed id is filtered out of each card in the project;
      // otherwise they would point at a label that is gone.
      for (const card of cardsOf(cloud, projectId)) card.labelIds = card.labelIds.filter((label) => label !== id)
    },
  )
  keepList(
    api,
    'custom-fields',
    () => customFields(cloud),
    ({ body }) => {
      const rules = { name: 'text', type: ['text', 'number', 'select', 'date'], required: 'flag', options: 'texts' }
      const fields = fieldsOf<CustomField>(body, rules as never)
      // Looks at this body alone: whoever sends the type select must send at least one option
      // along with it.
      if (fields.type === 'select' && !fields.options?.length)
        throw new Refusal(400, 'CUSTOM_FIELD_OPTION_REQUIRED', 'A choice has options.')
      // The key is the name in lower case, with each run of other characters turned into one
      // underscore: "Due Date (EU)" becomes "due_date_eu_".
      return fields.name ? { key: fields.name.toLowerCase().replace(/\W+/g, '_'), required: false, ...fields } : fields
    },
    'CUSTOM_FIELD_NAME_REQUIRED',
    ({ id, projectId }) => {
      // Values on a card are stored under the field's id, not under its key.
      for (const card of cardsOf(cloud, projectId)) delete card.customFields[id]
    },
  )
  keepList(
    api,
    'automations',
    () => automations(cloud),
    ({ body }) => {
      const rules = { enabled: 'flag', trigger: AUTOMATION_TRIGGER_EVENTS, condition: 'record', action: 'record' }
      const fields = fieldsOf<ProjectAutomation>(body, rules as never)
      // A body with a trigger gets enabled and an empty condition as defaults, and values that
      // were sent win over them. This list passes no forget, so a removal touches no cards.
      return fields.trigger ? { enabled: true, condition: {}, ...fields } : fields
    },
    'INVALID_REQUEST_BODY',
  )
}
export default routes
