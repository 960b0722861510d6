import { createStore } from '../../../core/store.ts'

export interface MeetingProject {
  orgSlug: string
  wsSlug: string
  projectId: string
  projectName: string
}

/** The meeting that is being recorded, or about to be. It outlives the screen on which somebody has begun it. */
export const askedMeeting = createStore<{ project: MeetingProject; isOpen: boolean; title?: string } | null>(null)

/** There is one microphone: while a meeting goes on, this leads back to it. `title` is what somebody has typed already. */
export const askForMeeting = (project: MeetingProject, title = '') =>
  askedMeeting.set((now) => ({ ...(now ?? { project, title }), isOpen: true }))
