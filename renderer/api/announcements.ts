import { call, callJsonOrNull, path } from './client.ts'
import { fillParts } from './plain-parts.ts'

/** Something that the platform tells everybody. */
export interface Announcement {
  id: string
  title: string
  /** Plain text; a line that is nothing but an image in markdown shows as one. */
  body: string
  ctaLabel?: string
  ctaUrl?: string
}

/** The next one that the person has not dismissed. */
export async function fetchNextAnnouncement(): Promise<Announcement | null> {
  const reply = await callJsonOrNull<{ announcement?: Announcement | null }>(
    'GET',
    path`/communications/announcements/next`,
    'api.announcementsLoadError',
  )
  if (!reply?.announcement) return null
  const announcement = fillParts(reply.announcement, { title: '', body: '' })
  // One that says nothing isn't worth a word.
  return announcement.title || announcement.body ? announcement : null
}

export const dismissAnnouncement = (id: string) =>
  call('POST', path`/communications/announcements/${id}/dismiss`, 'api.announcementsDismissError', { json: {} })
