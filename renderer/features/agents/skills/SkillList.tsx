import { BookOpen, Copy, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { Skill } from '../../../api/skills.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import { List } from '../../../ui/rows/List.tsx'
import { SkillRow, skillRowHeight } from './SkillRow.tsx'

interface Props {
  skills: readonly Skill[]
  /** Names the list, so that it opens where it was left. */
  place: string
  currentId: string | undefined
  mayDelete: boolean
  onOpen(skill: Skill): void
  onDelete(skill: Skill): void
}

interface OpenMenu {
  skill: Skill
  point: { x: number; y: number }
  row: HTMLElement
}

export function SkillList({ skills, place, currentId, mayDelete, onOpen, onDelete }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [menu, setMenu] = useState<OpenMenu | null>(null)

  const copyPrompt = ({ prompt }: Skill) =>
    copyToClipboard(prompt).then(
      () => addNotification({ type: 'success', message: t('common.copiedToClipboard') }),
      () => addNotification({ type: 'error', message: t('common.copyFailed') }),
    )
  const entriesFor = (skill: Skill): MenuEntry[] => [
    {
      id: 'open-skill',
      label: t('contextMenu.openSkill'),
      icon: <BookOpen size={14} aria-hidden />,
      onSelect: () => onOpen(skill),
    },
    {
      id: 'copy-prompt',
      label: t('contextMenu.copySkillPrompt'),
      icon: <Copy size={14} aria-hidden />,
      onSelect: () => void copyPrompt(skill),
    },
    ...(mayDelete && !skill.isBuiltin
      ? [
          { id: 'before-delete', type: 'separator' as const },
          {
            id: 'delete-skill',
            label: t('skills.panel.deleteSkill'),
            icon: <Trash2 size={14} aria-hidden />,
            danger: true,
            onSelect: () => onDelete(skill),
          },
        ]
      : []),
  ]
  return (
    <>
      <List
        label={t('skills.title')}
        place={place}
        rows={skills}
        nameOf={({ name }) => name}
        rowHeight={skillRowHeight}
        currentId={currentId}
        onOpen={onOpen}
        onMenu={(skill, point, row) => setMenu({ skill, point, row })}
        fadesIn
      >
        {(skill) => <SkillRow skill={skill} />}
      </List>
      {menu && (
        <ContextMenu
          open
          point={menu.point}
          items={entriesFor(menu.skill)}
          ariaLabel={t('toolbar.moreActions')}
          triggerRef={{ current: menu.row }}
          reference={{
            kind: 'skill',
            id: menu.skill.id,
            name: menu.skill.name,
            query: { skillPanel: `detail:${menu.skill.id}` },
          }}
          onClose={() => setMenu(null)}
        />
      )}
    </>
  )
}
