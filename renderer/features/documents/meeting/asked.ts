import { createStore } from '../../../core/store.ts'

export interface MeetingProject {
  orgSlug: string
  wsSlug: string
  projectId: string
  projectName: string
}

/** The meeting that is being recorded, or about to be. It outlives the screen on which somebody has begun it. */
export const askedMeeting = createStore<{ project: MeetingProject; isOpen: boolean } | null>(null)

/** There is one microphone: while a meeting goes on, this leads back to it. */
export const askForMeeting = (project: MeetingProject) =>
  askedMeeting.set((now) => ({ project: now?.project ?? project, isOpen: true }))
