import { Bot, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import type { Skill } from '../../../api/skills.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { categoryName, hueOfCategory } from './draft.ts'
import { BuiltinBadge } from './SkillRow.tsx'

interface Props {
  skill: Skill | undefined
  mayDelete: boolean
  onClose(): void
  onDelete(): void
  /** Shows and edits what the skill says. */
  children(skill: Skill): ReactNode
}

function Summary({ skill }: { skill: Skill }) {
  const t = useText()
  const { isBuiltin, category, description, agentCount } = skill
  return (
    <div className="grid gap-2 rounded-lg border border-line bg-elevated p-3">
      <div className="flex flex-wrap items-center gap-2">
        {isBuiltin && (
          <Tooltip text={t('skills.builtinTooltip')}>
            <BuiltinBadge />
          </Tooltip>
        )}
        {category && <Tag hue={hueOfCategory(category)}>{categoryName(category)}</Tag>}
        <Badge>
          <Bot aria-hidden />
          {t('skills.panel.agents', { count: agentCount })}
        </Badge>
      </div>
      {description && <p className="wrap-anywhere text-muted select-text">{description}</p>}
    </div>
  )
}

/** One skill beside the library. It stays in sight while it leaves. */
export function SkillDetail({ skill, mayDelete, onClose, onDelete, children }: Props) {
  const t = useText()
  const [last, setLast] = useState(skill)
  if (skill && skill !== last) setLast(skill)
  const shown = skill ?? last
  if (!shown) return null
  return (
    <SlidePanel open={skill !== undefined} onClose={onClose} title={shown.name} width={480}>
      <div className="grid gap-5">
        <Summary skill={shown} />
        {children(shown)}
        {mayDelete && !shown.isBuiltin && (
          <section className="grid justify-items-start gap-2">
            <SectionHeading title={t('skills.panel.dangerZone')} level={3} />
            <Button variant="danger" onClick={onDelete}>
              <Trash2 size={14} aria-hidden />
              {t('skills.panel.deleteSkill')}
            </Button>
          </section>
        )}
      </div>
    </SlidePanel>
  )
}
