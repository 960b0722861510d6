/*
 * Sends the recording of a meeting and works with the transcript and the report made from it.
 * transcribeMeetingChunk gets the text of single pieces during the recording, and finalizeMeeting
 * sends the files at the end and gets the meeting with its document. Mind the ids afterwards: the
 * transcript and the report go by the document's id, the speakers by the meeting's.
 */
import { callJson, form, workspaceApiPath } from './client.ts'
import type { Document } from './documents.ts'

/** A recorded meeting; its report is a document. */
export interface MeetingRecord {
  id: string
  documentId: string
  speakers: { id: string; label: string; segmentCount: number; displayName: string }[]
  /** Names that people gave to the speakers. */
  speakerMap?: Record<string, string>
  segments: { speakerId: string; startMs: number; text: string }[]
}

/**
 * Both halves come back together, so a caller can renew the meeting and its document from one
 * reply.
 */
interface MeetingWithDocument {
  meeting: MeetingRecord
  document: Document
}

/** One piece of a recording that still goes on. */
export const transcribeMeetingChunk = (
  org: string,
  ws: string,
  projectId: string,
  file: File,
  { sequence, elapsedMs, startedAt }: { sequence: number; elapsedMs?: number; startedAt?: string },
  { signal }: { signal?: AbortSignal } = {},
) =>
  callJson<{ text: string }>(
    'POST',
    workspaceApiPath(org, ws)`/projects/${projectId}/meetings/live-transcription`,
    'api.meetings.liveTranscriptionError',
    { form: form({ file, sequence, elapsedMs, startedAt: startedAt || undefined }), signal },
  )

export interface FinishedMeeting {
  title?: string
  startedAt?: string
  endedAt?: string
  timezone?: string
  liveTranscript?: string
  durationMs?: number
  partDurationsMs?: number[]
}

/**
 * Empty texts are turned into undefined, so they count as not given. durationMs is passed as it
 * is, so a 0 is not lost. The durations of the parts go as one field of JSON: `[1000, 2500]`
 * becomes the text `[1000,2500]`.
 */
export const finalizeMeeting = (
  org: string,
  ws: string,
  projectId: string,
  files: readonly File[],
  { title, startedAt, endedAt, timezone, liveTranscript, durationMs, partDurationsMs }: FinishedMeeting = {},
) =>
  callJson<MeetingWithDocument>(
    'POST',
    workspaceApiPath(org, ws)`/projects/${projectId}/meetings/finalize`,
    'api.meetings.finalizeError',
    {
      isLong: true,
      form: form({
        files,
        title: title || undefined,
        startedAt: startedAt || undefined,
        endedAt: endedAt || undefined,
        timezone: timezone || undefined,
        liveTranscript: liveTranscript || undefined,
        durationMs,
        partDurationsMs: partDurationsMs && JSON.stringify(partDurationsMs),
      }),
    },
  )

export const getMeetingTranscript = (org: string, ws: string, documentId: string) =>
  callJson<MeetingRecord>(
    'GET',
    workspaceApiPath(org, ws)`/documents/${documentId}/meeting-transcript`,
    'api.meetings.fetchError',
    { lists: ['speakers'] },
  )

/**
 * Takes the id of the MeetingRecord, not its documentId.
 */
export const updateMeetingSpeakers = (org: string, ws: string, meetingId: string, speakerMap: Record<string, string>) =>
  callJson<MeetingWithDocument>(
    'PATCH',
    workspaceApiPath(org, ws)`/meetings/${meetingId}/speakers`,
    'api.meetings.updateSpeakersError',
    { json: { speakerMap } },
  )

/** Has the report written again from the transcript. */
export const refreshMeetingReport = (org: string, ws: string, documentId: string) =>
  callJson<MeetingWithDocument>(
    'POST',
    workspaceApiPath(org, ws)`/documents/${documentId}/meeting-report`,
    'api.meetings.reportError',
    { isLong: true, json: { mode: 'refresh' } },
  )
