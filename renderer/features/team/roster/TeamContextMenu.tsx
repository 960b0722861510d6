import { Archive, Copy, PanelRightOpen, Pause, Play, UserMinus } from 'lucide-react'
import type { Agent } from '../../../api/agents.ts'
import type { WorkspaceMember } from '../../../api/workspaces.ts'
import { useText } from '../../../core/i18n.ts'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import type { MenuPoint } from './CardActions.tsx'

export type TeamContextTarget = { point: MenuPoint } & (
  | { type: 'agent'; agent: Agent }
  | { type: 'member'; member: WorkspaceMember }
)

interface Props {
  target: TeamContextTarget | null
  canManage: boolean
  /** Whether the person may take this one out of the workspace. */
  mayRemove(member: WorkspaceMember): boolean
  onClose(): void
  onOpenAgent(agent: Agent): void
  onOpenMember(member: WorkspaceMember): void
  onDuplicateAgent(agent: Agent): void
  onToggleAgentStatus(agent: Agent): void
  onArchiveAgent(agent: Agent): void
  onRemoveMember(member: WorkspaceMember): void
}

/** What can be done with one card of the team. */
export function TeamContextMenu({ target, canManage, mayRemove, onClose, ...on }: Props) {
  const t = useText()
  if (!target) return null
  const entriesOfAgent = (agent: Agent): MenuEntry[] => {
    const open = {
      id: 'open',
      icon: <PanelRightOpen />,
      label: t('team.context.openAgent'),
      onSelect: () => on.onOpenAgent(agent),
    }
    if (!canManage || agent.isSystem) return [open]
    const isActive = agent.status === 'active'
    return [
      open,
      {
        id: 'duplicate',
        icon: <Copy />,
        label: t('team.context.duplicateAgent'),
        onSelect: () => on.onDuplicateAgent(agent),
      },
      {
        id: 'toggle',
        icon: isActive ? <Pause /> : <Play />,
        label: t(isActive ? 'team.context.pauseAgent' : 'team.context.activateAgent'),
        onSelect: () => on.onToggleAgentStatus(agent),
      },
      { id: 'line', type: 'separator' },
      {
        id: 'archive',
        icon: <Archive />,
        label: t('team.context.archiveAgent'),
        danger: true,
        onSelect: () => on.onArchiveAgent(agent),
      },
    ]
  }
  const entriesOfMember = (member: WorkspaceMember): MenuEntry[] => [
    {
      id: 'open',
      icon: <PanelRightOpen />,
      label: t('team.context.openMember'),
      onSelect: () => on.onOpenMember(member),
    },
    ...(mayRemove(member)
      ? ([
          { id: 'line', type: 'separator' },
          {
            id: 'remove',
            icon: <UserMinus />,
            label: t('team.memberDetail.remove'),
            danger: true,
            onSelect: () => on.onRemoveMember(member),
          },
        ] satisfies MenuEntry[])
      : []),
  ]
  const [kind, id, name] =
    target.type === 'agent'
      ? (['agent', target.agent.id, target.agent.name] as const)
      : (['member', target.member.userId, target.member.name || t('team.context.openMember')] as const)
  return (
    <ContextMenu
      open
      point={target.point}
      ariaLabel={t('team.context.actions')}
      items={target.type === 'agent' ? entriesOfAgent(target.agent) : entriesOfMember(target.member)}
      reference={{ kind, id, name, query: { panel: kind, id } }}
      onClose={onClose}
    />
  )
}
