/*
 * Turns meeting recordings into documents and keeps both records in step. Finalizing adds the
 * document first and then a meeting row that points to it; later routes get from one to the other
 * through `documentId`. New reports and speaker renames both end in `rewrite`, which stores the
 * text and tells the cockpit. The words come from `spoken` and `newMeeting`, which are given a
 * language and, for live text, a sequence number, but not the audio.
 */
import { Refusal, type Routes, type WorkspaceCall } from '../server/api.ts'
import { addDocument, documents, toDocument, type DocumentRow } from '../documents/documents.ts'
import { readForm } from '../server/files.ts'
import { fieldsOf, now, rowOf, textOf } from '../server/input.ts'
import { meetings, newMeeting, renameSpeaker, reportOf, spoken, type MeetingRow } from '../chat/meetings.ts'
import { projectOf } from '../projects/projects.ts'
import { tellCockpit } from '../server/rooms.ts'
import { documentOf } from './documents.ts'

const MAX_PARTS = 60

const toMeeting = ({ workspaceId: _, ...meeting }: MeetingRow) => meeting

const routes: Routes = (api, cloud) => {
  // The document is resolved first, with the role in `needed`, so its checks come before the
  // meeting lookup. An ordinary document has no meeting row and ends in the 404.
  const meetingOf = (call: WorkspaceCall, needed?: 'editor') => {
    const document = documentOf(call, needed)
    const meeting = meetings(cloud).find(({ documentId }) => documentId === document.id)
    if (!meeting) throw new Refusal(404, 'MEETING_NOT_FOUND', 'This is no meeting.')
    return meeting
  }

  // Raises the revision by one with each rewrite, from 4 to 5 for example, even if the text is the
  // same. The `!` relies on both callers having resolved the document through `documentOf`.
  const rewrite = (call: WorkspaceCall, meeting: MeetingRow, text: Pick<DocumentRow, 'content' | 'contentFormat'>) => {
    const { id, contentRevision, workspaceId } = documents(cloud).get(meeting.documentId)!
    const document = documents(cloud).change(id, { ...text, contentRevision: contentRevision + 1, updatedAt: now() })
    tellCockpit(cloud, workspaceId, 'document', id)
    return { meeting: toMeeting(meeting), document: toDocument(cloud, document, call.user.id) }
  }

  api.workspace.post('/projects/:projectId/meetings/live-transcription', 'document.create', async (call) => {
    projectOf(call)
    const form = await readForm(call.request)
    // A form field can also be plain text, so being present is not enough.
    if (!(form.get('file') instanceof File)) throw new Refusal(400, 'UPLOAD_FILE_MISSING', 'A recording is required.')
    await cloud.pause(0.6)
    return { text: spoken(call.user.language, Number(form.get('sequence') ?? 0)) }
  })
  api.workspace.post('/projects/:projectId/meetings/finalize', 'document.create', async (call) => {
    const project = projectOf(call)
    const form = await readForm(call.request)
    const parts = form.getAll('files')
    if (!parts.length) throw new Refusal(400, 'UPLOAD_FILE_MISSING', 'A recording is required.')
    // Sixty parts pass and 61 are refused, before the pause and before anything is stored.
    if (parts.length > MAX_PARTS)
      throw new Refusal(400, 'MEETING_AUDIO_TOO_MANY_PARTS', 'The recording has too many parts.')
    await cloud.pause(2.5)
    const { language } = call.user
    // The same result feeds both the report and the meeting row, so the two agree.
    const heard = newMeeting(language)
    const title = textOf(form.get('title')) || (language === 'fr' ? 'Réunion' : 'Meeting')
    const document = addDocument(cloud, {
      workspaceId: call.workspace.id,
      ownerId: call.user.id,
      contextType: 'project',
      contextId: project.id,
      projectId: project.id,
      title,
      docType: 'meeting',
      content: reportOf(heard, language),
    })
    // Needs the id of the document just added, hence the order.
    const meeting = meetings(cloud).add({ workspaceId: call.workspace.id, documentId: document.id, ...heard })
    return { meeting: toMeeting(meeting), document: toDocument(cloud, document, call.user.id) }
  })

  api.workspace.get('/documents/:documentId/meeting-transcript', 'document.read', (call) => toMeeting(meetingOf(call)))
  api.workspace.post('/documents/:documentId/meeting-report', 'document.update', async (call) => {
    const meeting = meetingOf(call, 'editor')
    await cloud.pause(2)
    // Replaces the whole content, including edits made to the document since the last report.
    return rewrite(call, meeting, { content: reportOf(meeting, call.user.language), contentFormat: 'markdown' })
  })
  api.workspace.patch('/meetings/:meetingId/speakers', 'document.update', (call) => {
    const meeting = rowOf(call, meetings(cloud), call.params['meetingId'], 'MEETING_NOT_FOUND')
    // The path names only the meeting, so the document is passed explicitly; this call is what
    // demands the editor role on it.
    documentOf(call, 'editor', meeting.documentId)
    const { speakerMap = {} } = fieldsOf<MeetingRow>(call.body, { speakerMap: 'record' })
    // The new map replaces the old one whole, so a speaker left out of it goes back to their
    // label.
    meeting.speakerMap = speakerMap
    const { contentFormat, ...document } = documents(cloud).get(meeting.documentId)!
    let { content } = document
    // Each rename works on the text left by the one before. `displayName` is the name to look for,
    // so it is updated only after the replacement: with label `Speaker 1`, shown as `Ana`, and an
    // empty map, `Ana` becomes `Speaker 1` again.
    for (const speaker of meeting.speakers) {
      const name = textOf(speakerMap[speaker.id]) || speaker.label
      content = renameSpeaker(content, speaker.displayName, name)
      speaker.displayName = name
    }
    return rewrite(call, meeting, { content, contentFormat })
  })
}
export default routes
