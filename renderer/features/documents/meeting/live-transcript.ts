/*
 * Sends recorded pieces to the cloud one at a time and hands the text of each answer to the
 * caller. A piece heard during a request goes into a single slot, where a newer one replaces it,
 * and it is sent when that request settles.
 */
import { transcribeMeetingChunk } from '../../../api/meetings.ts'
import { audioFileExtensionForMime } from '../../../ui/voice/recorder.ts'
import type { MeetingProject } from './asked.ts'

export type LiveStatus = 'idle' | 'syncing' | 'delayed'

const LONGEST_MS = 25_000

interface Options {
  project: MeetingProject
  startedAt: number
  onText(text: string): void
  onStatus(status: LiveStatus): void
}

/** Has short pieces of a recording written down while it goes on. When the cloud is slow, only the newest one waits. */
export function createLiveTranscript({ project, startedAt, onText, onStatus }: Options) {
  const { orgSlug, wsSlug, projectId } = project
  const ending = new AbortController()
  let sequence = 0
  let isBusy = false
  let waiting: File | null = null

  const send = async (heard: File) => {
    isBusy = true
    onStatus('syncing')
    // Counted at sending, so a replaced piece leaves no gap in the numbers.
    const number = sequence++
    const name = `meeting-live-${number}${audioFileExtensionForMime(heard.type)}`
    const file = new File([heard], name, { type: heard.type })
    const details = {
      sequence: number,
      elapsedMs: Date.now() - startedAt,
      startedAt: new Date(startedAt).toISOString(),
    }
    // Both `end` and 25 seconds of waiting reject the request; the piece is then dropped and not
    // sent again.
    const signal = AbortSignal.any([ending.signal, AbortSignal.timeout(LONGEST_MS)])
    let isLate = false
    try {
      onText((await transcribeMeetingChunk(orgSlug, wsSlug, projectId, file, details, { signal })).text)
    } catch {
      isLate = true
    }
    isBusy = false
    // Once ended, a settling request leaves the waiting piece unsent.
    if (ending.signal.aborted) return
    const next = waiting
    waiting = null
    if (next) void send(next)
    else onStatus(isLate ? 'delayed' : 'idle')
  }
  return {
    hear(file: File) {
      if (!isBusy) return void send(file)
      waiting = file
      onStatus('delayed')
    },
    end: () => ending.abort(),
  }
}
