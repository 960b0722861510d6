import type { Announcement } from '../../renderer/api/announcements.ts'
import type { Cloud } from '../server/cloud.ts'

interface AnnouncementRow extends Announcement {
  audience?: string[]
  /** For who reads French. */
  inFrench?: Omit<Announcement, 'id'>
}

/** What the platform tells people in the program; everybody, unless it has an audience. */
export const announcements = (cloud: Cloud) => cloud.table<AnnouncementRow>('announcements')
