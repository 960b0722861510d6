import { Bot, Sparkles } from 'lucide-react'
import type { Skill } from '../../../api/skills.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { categoryName, hueOfCategory } from './draft.ts'

/** Says that a skill comes with the platform. */
export const BuiltinBadge = () => (
  <Badge>
    <Sparkles aria-hidden />
    Quillon
  </Badge>
)

const LINE = 20
const EDGES = 16
export const skillRowHeight = ({ description }: Skill) => EDGES + LINE * (description ? 3 : 2)

export function SkillRow({ skill }: { skill: Skill }) {
  const t = useText()
  const { name, isBuiltin, category, description, prompt, agentCount } = skill
  return (
    <div className="flex min-w-0 items-center gap-4">
      <div className="min-w-0 flex-1 leading-5">
        <div className="flex min-w-0 items-center gap-2">
          <span className="truncate font-semibold">{name}</span>
          {isBuiltin && <BuiltinBadge />}
          {category && <Tag hue={hueOfCategory(category)}>{categoryName(category)}</Tag>}
        </div>
        {description && <p className="truncate text-muted">{description}</p>}
        <p className="truncate font-mono text-xs leading-5 text-faint">{prompt}</p>
      </div>
      <span className="flex shrink-0 items-center gap-1.5 text-xs text-muted tabular-nums">
        <Bot size={14} aria-hidden />
        <span aria-hidden>{agentCount}</span>
        <span className="sr-only">{t('skills.panel.agents', { count: agentCount })}</span>
      </span>
    </div>
  )
}
