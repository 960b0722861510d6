/*
 * Manages what surrounds a project's mail as a case: its contacts, the workspace's retention
 * policy, the project's legal hold, and exports of the case. Contacts and holds belong to one
 * project, while the retention policy is one for the workspace. An export takes several calls: it
 * is created, read again by its id until it is ready, and then downloaded. Each call stands alone
 * and keeps nothing, so the caller holds on to the ids.
 */
import { call, callJson, callJsonOrNull, callList, download } from './client.ts'
import { mailApiPath } from './mail.ts'

/** A party of a case. */
export interface ProjectMailContact {
  id: string
  role: string
  contact: { displayName: string; emails: { email: string }[] }
}

export interface MailRetentionPolicy {
  id: string
  enabled: boolean
  retainDays: number
  deleteAfterRetention: boolean
  preserveAudit: boolean
}

export interface ProjectLegalHold {
  /** `active`, or released. */
  status: string
  reason: string
  reference?: string | null
}

export interface MailCaseExport {
  id: string
  status: 'queued' | 'running' | 'completed' | 'failed'
  downloadReady: boolean
  fileName?: string | null
  lastError?: string | null
}

/**
 * A party that comes without its contact gets an empty name and no emails, so that
 * `contact.emails` can be looped over without a check.
 */
export const listProjectMailContacts = (org: string, ws: string, projectId: string) =>
  callList<ProjectMailContact>(
    'GET',
    mailApiPath(org, ws)`/projects/${projectId}/contacts`,
    'mail.caseManagement.loadError',
    { plain: { contact: { displayName: '', emails: [] } } },
  )

/**
 * What is sent is flat and has one email, while the record that comes back nests the name and a
 * list of emails under `contact`. Don't show the input in place of the reply.
 */
export const createProjectMailContact = (
  org: string,
  ws: string,
  projectId: string,
  contact: { displayName: string; email: string; role: string },
) =>
  callJson<ProjectMailContact>(
    'POST',
    mailApiPath(org, ws)`/projects/${projectId}/contacts`,
    'mail.caseManagement.saveError',
    { json: contact },
  )

/**
 * Only the name and the role can be changed here; the type has no field for an email.
 */
export const updateProjectMailContact = (
  org: string,
  ws: string,
  projectId: string,
  contactId: string,
  changes: { displayName?: string; role?: string },
) =>
  callJson<ProjectMailContact>(
    'PATCH',
    mailApiPath(org, ws)`/projects/${projectId}/contacts/${contactId}`,
    'mail.caseManagement.saveError',
    { json: changes },
  )

export const deleteProjectMailContact = (org: string, ws: string, projectId: string, contactId: string) =>
  call('DELETE', mailApiPath(org, ws)`/projects/${projectId}/contacts/${contactId}`, 'mail.caseManagement.deleteError')

export const getMailRetentionPolicy = (org: string, ws: string) =>
  callJson<MailRetentionPolicy>('GET', mailApiPath(org, ws)`/retention-policy`, 'mail.caseManagement.loadError')

export const saveMailRetentionPolicy = (org: string, ws: string, policy: Partial<MailRetentionPolicy>) =>
  callJson<MailRetentionPolicy>('PUT', mailApiPath(org, ws)`/retention-policy`, 'mail.caseManagement.saveError', {
    json: policy,
  })

/** Nothing while the project's mail may be deleted. */
export const getProjectLegalHold = (org: string, ws: string, projectId: string) =>
  callJsonOrNull<ProjectLegalHold>(
    'GET',
    mailApiPath(org, ws)`/projects/${projectId}/legal-hold`,
    'mail.caseManagement.loadError',
  )

export const placeProjectLegalHold = (org: string, ws: string, projectId: string, reason: string, reference?: string) =>
  callJson<ProjectLegalHold>(
    'POST',
    mailApiPath(org, ws)`/projects/${projectId}/legal-hold`,
    'mail.caseManagement.holdError',
    { json: { reason, reference } },
  )

/**
 * Releasing is a POST with a reason, not a DELETE, and it answers with the hold, so its new status
 * can be read from the reply. `confirmed` is always true, so the person must be asked beforehand.
 */
export const releaseProjectLegalHold = (org: string, ws: string, projectId: string, reason: string) =>
  callJson<ProjectLegalHold>(
    'POST',
    mailApiPath(org, ws)`/projects/${projectId}/legal-hold/release`,
    'mail.caseManagement.holdError',
    { json: { confirmed: true, reason } },
  )

/**
 * Emails and the audit are always part of an export; only the attachments can be left out. The
 * reply describes the export and is not the file: with `downloadReady` still false, pass its id to
 * getMailCaseExport until that turns true or the status is `failed`.
 */
export const createMailCaseExport = (org: string, ws: string, projectId: string, includeAttachments = true) =>
  callJson<MailCaseExport>(
    'POST',
    mailApiPath(org, ws)`/projects/${projectId}/exports`,
    'mail.caseManagement.exportError',
    {
      json: { includeEmails: true, includeAttachments, includeAudit: true },
    },
  )

export const getMailCaseExport = (org: string, ws: string, exportId: string) =>
  callJson<MailCaseExport>('GET', mailApiPath(org, ws)`/case-exports/${exportId}`, 'mail.caseManagement.exportError')

/**
 * The export's own `fileName` may be absent or null, so the caller has to settle on a name before
 * calling. Unlike creating an export, reading and downloading it need no project id.
 */
export const downloadMailCaseExport = (org: string, ws: string, exportId: string, filename: string) =>
  download(mailApiPath(org, ws)`/case-exports/${exportId}/download`, 'mail.caseManagement.exportError', filename)
