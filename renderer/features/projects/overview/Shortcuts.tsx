/*
 * Draws a row of buttons, most of which open one of the project's panels by name, while the
 * meeting button starts `recordMeeting` directly. Two of them depend on the reader: the meeting
 * button needs that operation to exist, and the workflows button needs the `pipeline.read`
 * permission.
 */
import { Columns3, Tag, UsersRound, Video, Workflow, Zap, type LucideIcon } from 'lucide-react'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useProjectData, useProjectOperations, useProjectPlace } from '../page-context.ts'

/** Leads to whatever people set up in a project first. */
export function Shortcuts() {
  const t = useText()
  const { can } = usePermissions()
  const { members } = useProjectData()
  const { openPanel } = useProjectPlace()
  const { recordMeeting } = useProjectOperations()
  // A plain function that returns a button, called during rendering and not used as a component,
  // so it must not call hooks. `look` adds classes to the icon.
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
      {recordMeeting && (
        <Tooltip text={t('overview.meetingModeTooltip')} position="bottom">
          {shortcut(t('overview.meetingMode'), Video, recordMeeting, 'text-teal')}
        </Tooltip>
      )}
      {can('pipeline.read') && shortcut(t('pipelines.sidebar'), Workflow, () => openPanel('workflows'))}
      {shortcut(t('overview.columns'), Columns3, () => openPanel('columns'))}
      {shortcut(t('overview.automations'), Zap, () => openPanel('automations'))}
    </div>
  )
}
