import { useEffect, useEffectEvent } from 'react'
import { askForMeeting, type MeetingProject } from './asked.ts'

/** Hands the meeting over to what records it, which stays when the project's page goes. */
export default function ProjectMeeting({ onClose, ...project }: MeetingProject & { onClose(): void }) {
  const { orgSlug, wsSlug, projectId, projectName } = project
  const begin = useEffectEvent(() => {
    askForMeeting({ orgSlug, wsSlug, projectId, projectName })
    onClose()
  })
  useEffect(() => begin(), [])
  return null
}
