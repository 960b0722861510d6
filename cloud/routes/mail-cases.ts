/*
 * Serves the endpoints for a project's mail contacts, the workspace's mail retention policy, legal
 * holds and case exports. Handlers first resolve the project or row that the call names, then
 * check the body, then change rows in the stores that belong to this cloud; a failed check throws
 * a Refusal with a status and a code. Answers pass through small mappers that leave out ids the
 * client has no use for. An export is the one job that outlives its request: the POST queues a
 * row, and the client asks for it later by the export's own id.
 */
import type { MailRetentionPolicy } from '../../renderer/api/mail-cases.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { sendFile } from '../server/files.ts'
import { bare, fieldsOf, rowOf, textOf } from '../server/input.ts'
import { isOnHold, legalHolds } from '../mail/legal-holds.ts'
import { caseContacts, caseExports, playExport, retentionOf } from '../mail/mail-cases.ts'
import { assertSeen, membersOfProject, projectOf } from '../projects/projects.ts'

const routes: Routes = (api, cloud) => {
  const toContact = (row: ReturnType<typeof contactOf>) => {
    const { projectId: _, ...contact } = bare(row)
    return contact
  }
  // The lookup by id knows nothing of the project in the path, so the row's project is compared
  // afterwards. Both failures carry the same 404 code, which keeps a contact of another project
  // from looking different from a missing one.
  const contactOf = (call: WorkspaceCall) => {
    const row = rowOf(call, caseContacts(cloud), call.params['contactId'], 'MAIL_CONTACT_NOT_FOUND')
    if (row.projectId !== projectOf(call).id) throw new Refusal(404, 'MAIL_CONTACT_NOT_FOUND', 'Not in this project.')
    return row
  }
  api.workspace.get('/plugins/email/mail/projects/:projectId/contacts', 'plugin.read', (call) => {
    const { id } = projectOf(call)
    return caseContacts(cloud)
      .filter(({ projectId }) => projectId === id)
      .map(toContact)
  })
  api.workspace.post('/plugins/email/mail/projects/:projectId/contacts', 'plugin.configure', (call) => {
    const { id: projectId, workspaceId } = projectOf(call)
    const displayName = requiredText(call.body, 'displayName')
    // Stored in lower case so that the comparison below also finds an address typed with other
    // capitals.
    const email = requiredText(call.body, 'email').toLowerCase()
    // Duplicates count within one project only, and against every address of a contact; the same
    // person may be a party to several projects.
    const isKnown = caseContacts(cloud).find(
      (row) => row.projectId === projectId && row.contact.emails.some((address) => address.email === email),
    )
    if (isKnown) throw new Refusal(409, 'MAIL_CONTACT_EXISTS', 'They are a party already.')
    const contact = { displayName, emails: [{ email }] }
    const role = textOf(call.body['role']) || 'client'
    return toContact(caseContacts(cloud).add({ workspaceId, projectId, role, contact }))
  })
  api.workspace.patch('/plugins/email/mail/projects/:projectId/contacts/:contactId', 'plugin.configure', (call) => {
    const row = contactOf(call)
    // The row is edited in place. A missing or empty text keeps the former value, so neither field
    // can be blanked here.
    row.role = textOf(call.body['role']) || row.role
    row.contact.displayName = textOf(call.body['displayName']) || row.contact.displayName
    return toContact(row)
  })
  api.workspace.delete('/plugins/email/mail/projects/:projectId/contacts/:contactId', 'plugin.configure', (call) => {
    caseContacts(cloud).remove(contactOf(call).id)
  })

  api.workspace.get('/plugins/email/mail/retention-policy', 'plugin.read', ({ workspace }) =>
    retentionOf(cloud, workspace.id),
  )
  api.workspace.put('/plugins/email/mail/retention-policy', 'workspace.manage_settings', ({ workspace, body }) => {
    const fields = fieldsOf<MailRetentionPolicy>(body, {
      enabled: 'flag',
      retainDays: 'number',
      deleteAfterRetention: 'flag',
      preserveAudit: 'flag',
    })
    // The 30 serves the range check alone. What gets merged below is `fields`, so a request that
    // leaves the days out does not set them to 30.
    const { retainDays = 30 } = fields
    // Both ends are allowed: 30 and 36500 pass, while 29, 36501 and 30.5 are refused.
    if (!Number.isInteger(retainDays) || retainDays < 30 || retainDays > 36_500)
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'From 30 to 36500 days.')
    return Object.assign(retentionOf(cloud, workspace.id), fields)
  })

  /** Only the owners of a project place a hold on it, or lift it. */
  const ownedProject = (call: WorkspaceCall) => {
    const project = projectOf(call)
    const isOwner = membersOfProject(cloud, project.id).some(
      ({ userId, role }) => userId === call.user.id && role === 'owner',
    )
    // Ownership is not the only way in: the permission to manage workspace settings is enough as
    // well.
    if (!isOwner && !call.permissions.includes('workspace.manage_settings'))
      throw new Refusal(403, 'AUTHORIZATION_OWNER_REQUIRED', 'Only an owner of the project decides on this.')
    return project
  }
  const reasonIn = ({ body }: WorkspaceCall) => {
    const reason = requiredText(body, 'reason')
    if (reason.length < 3) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'Say why.')
    return reason
  }
  // A hold is stored under its project's id, which the caller has in the path already, so the
  // answer omits it.
  const toHold = ({ id: _, ...hold }: NonNullable<ReturnType<ReturnType<typeof legalHolds>['get']>>) => hold
  api.workspace.get('/plugins/email/mail/projects/:projectId/legal-hold', 'plugin.read', (call) => {
    const hold = legalHolds(cloud).get(projectOf(call).id)
    return hold && toHold(hold)
  })
  api.workspace.post('/plugins/email/mail/projects/:projectId/legal-hold', 'plugin.configure', (call) => {
    const { id } = ownedProject(call)
    if (isOnHold(cloud, id)) throw new Refusal(409, 'LEGAL_HOLD_ACTIVE', 'There is a hold already.')
    const reference = textOf(call.body['reference']) || null
    return toHold(legalHolds(cloud).put({ id, status: 'active', reason: reasonIn(call), reference }))
  })
  api.workspace.post('/plugins/email/mail/projects/:projectId/legal-hold/release', 'plugin.configure', (call) => {
    const { id } = ownedProject(call)
    // Called for its refusal alone: a release with fewer than three characters of reason ends here
    // with a 400, before the state of the hold is looked at.
    reasonIn(call)
    // Only the boolean true confirms; the text "true" does not.
    if (!isOnHold(cloud, id) || call.body['confirmed'] !== true)
      throw new Refusal(409, 'LEGAL_HOLD_NOT_ACTIVE', 'There is no hold to lift, or nobody confirmed it.')
    // The row stays and merely changes status, so the GET above goes on answering with the
    // released hold.
    return toHold(legalHolds(cloud).change(id, { status: 'released' }))
  })

  const toExport = (row: ReturnType<typeof exportOf>) => {
    const { projectId: _p, fileId: _f, ...asked } = bare(row)
    return asked
  }
  const exportOf = (call: WorkspaceCall) => {
    const row = rowOf(call, caseExports(cloud), call.params['exportId'], 'MAIL_EXPORT_NOT_FOUND')
    // This path names no project, so access is decided by the project stored in the row.
    assertSeen(call, row.projectId, 'MAIL_EXPORT_NOT_FOUND')
    return row
  }
  api.workspace.post('/plugins/email/mail/projects/:projectId/exports', 'plugin.configure', (call) => {
    const { id: projectId, workspaceId } = projectOf(call)
    const nothing = { downloadReady: false, fileName: null, fileId: null, lastError: null }
    const row = caseExports(cloud).add({ workspaceId, projectId, status: 'queued', ...nothing })
    // The handler does not await the export. The client follows it by asking for the row again.
    cloud.play(() => playExport(cloud, row))
    return toExport(row)
  })
  api.workspace.get('/plugins/email/mail/case-exports/:exportId', 'plugin.read', (call) => toExport(exportOf(call)))
  api.workspace.get('/plugins/email/mail/case-exports/:exportId/download', 'plugin.read', (call) =>
    sendFile(cloud, call.response, exportOf(call).fileId),
  )
}
export default routes
