import { Columns3, Tag, UsersRound, Video, Workflow, Zap, type LucideIcon } from 'lucide-react'
import { useState } from 'react'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { useText } from '../../../core/i18n.ts'
import { isFilled, Slot } from '../../../shell/Slot.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useProjectData, useProjectPlace } from '../page-context.ts'

/** Leads to whatever people set up in a project first. */
export function Shortcuts() {
  const t = useText()
  const { orgSlug, wsSlug, projectId, project, members } = useProjectData()
  const { openPanel } = useProjectPlace()
  const updateSearchParams = useUpdateSearchParams()
  const [isMeeting, setMeeting] = useState(false)
  const shortcut = (label: string, Icon: LucideIcon, onPick: () => void, look = '') => (
    <Button variant="secondary" size="sm" onClick={onPick}>
      <Icon size={14} aria-hidden className={look} />
      {label}
    </Button>
  )
  return (
    <div className="flex flex-wrap gap-2">
      {shortcut(t('overview.members', { count: members.length }), UsersRound, () => openPanel('share'))}
      {shortcut(t('board.labels'), Tag, () => openPanel('labels'))}
      {isFilled('projectMeeting') && (
        <Tooltip text={t('overview.meetingModeTooltip')} position="bottom">
          {shortcut(t('overview.meetingMode'), Video, () => setMeeting(true), 'text-teal')}
        </Tooltip>
      )}
      {shortcut(t('pipelines.sidebar'), Workflow, () => openPanel('workflows'))}
      {shortcut(t('overview.columns'), Columns3, () => openPanel('columns'))}
      {shortcut(t('overview.automations'), Zap, () => openPanel('automations'))}
      {isMeeting && (
        <Slot
          name="projectMeeting"
          {...{ orgSlug, wsSlug, projectId }}
          projectName={project.name}
          onClose={() => setMeeting(false)}
          onDocument={(documentId) => {
            setMeeting(false)
            updateSearchParams((query) => {
              query.set('view', 'documents')
              query.set('document', documentId)
            })
          }}
        />
      )}
    </div>
  )
}
