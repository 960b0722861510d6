/*
 * Keeps contacts, exports and retention policies of mail cases in tables of the cloud, and plays
 * out the export of a project's mail. An export waits a little, writes the conversations linked to
 * the project into one mailbox text, stores that as a file and notes the file on its row. The row
 * is changed in place, so its status tells how far the export has come.
 */
import type { MailCaseExport, MailRetentionPolicy, ProjectMailContact } from '../../renderer/api/mail-cases.ts'
import type { Cloud } from '../server/cloud.ts'
import { files } from '../server/files.ts'
import { isLinked, lastMessageAt, mailThreads } from './mail.ts'
import { projects } from '../projects/projects.ts'

interface ExportRow extends MailCaseExport {
  workspaceId: string
  projectId: string
  fileId: string | null
}

export const caseContacts = (cloud: Cloud) =>
  cloud.table<ProjectMailContact & { projectId: string; workspaceId: string }>('mailCaseContacts')
export const caseExports = (cloud: Cloud) => cloud.table<ExportRow>('mailCaseExports')
/** Under the id of the workspace. */
const retentionPolicies = (cloud: Cloud) => cloud.table<MailRetentionPolicy>('mailRetentionPolicies')

/**
 * Writes on first read: a workspace without a policy gets this default row, and later calls find
 * the same one.
 */
export const retentionOf = (cloud: Cloud, workspaceId: string): MailRetentionPolicy =>
  retentionPolicies(cloud).get(workspaceId) ??
  retentionPolicies(cloud).add({
    id: workspaceId,
    enabled: false,
    retainDays: 3650,
    deleteAfterRetention: false,
    preserveAudit: true,
  })

/** All mail of a project as one mailbox file, the way mail programs read it. */
function mailboxFile(cloud: Cloud, projectId: string) {
  const threads = mailThreads(cloud).filter((thread) => isLinked(thread, projectId))
  const messages = threads.flatMap((thread) => thread.messages.map((message) => ({ thread, message })))
  return messages
    .map(({ thread, message: { sender, recipients, subject, receivedAt, sentAt, body } }) => {
      // Mail sent from here has only a sending time, so that stands in where nothing was received.
      const date = new Date(receivedAt ?? sentAt ?? lastMessageAt(thread)).toUTCString()
      const to = (recipients.to ?? []).map(({ email }) => email).join(', ')
      const head = [`From: ${sender.name ?? ''} <${sender.email}>`, `To: ${to}`, `Date: ${date}`, `Subject: ${subject}`]
      // A body line that begins with "From " would be read as the start of the next message, so
      // "From here on" is stored as ">From here on".
      return `From ${sender.email} ${date}\n${head.join('\n')}\n\n${body.replace(/^From /gm, '>From ')}\n`
    })
    .join('\n')
}

export async function playExport(cloud: Cloud, row: ExportRow) {
  await cloud.pause(1)
  row.status = 'running'
  await cloud.pause(3)
  // Looked up only after the pauses, since the project can be deleted while the export waits.
  const project = projects(cloud).get(row.projectId)
  if (!project) {
    Object.assign(row, { status: 'failed', lastError: 'The project is gone.' })
    return
  }
  // A run of anything but letters and digits becomes one dash: "Web & Shop 2" gives
  // "web-shop-2.mbox".
  const fileName = `${project.name.replace(/[^\p{L}\p{N}]+/gu, '-').toLowerCase()}.mbox`
  const bytes = Buffer.from(mailboxFile(cloud, project.id))
  const file = files(cloud).add({ name: fileName, type: 'application/mbox', bytes })
  Object.assign(row, { status: 'completed', downloadReady: true, fileName, fileId: file.id })
}
