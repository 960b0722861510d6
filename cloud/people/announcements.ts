import type { Announcement } from '../../renderer/api/announcements.ts'
import type { Cloud } from '../server/cloud.ts'

/** What the platform tells people in the program; everybody, unless it has an audience. */
export const announcements = (cloud: Cloud) => cloud.table<Announcement & { audience?: string[] }>('announcements')
