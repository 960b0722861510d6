/*
 * Shows one piece of project knowledge with its axis, origin and date, and swaps the text for a
 * form while it is edited. The card doesn't know whether it is being edited beyond having been
 * given a form, so the parent decides that and handles onEdit.
 */
import { Pencil } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ProjectKnowledgeEntry } from '../../../api/projects.ts'
import { useText } from '../../../core/i18n.ts'
import { formatDate } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { lookOfAxis } from './axes.ts'

/**
 * An axis without a label of its own shows its raw name, so unfamiliar keys stay readable.
 */
export function AxisTag({ axis }: { axis: string }) {
  const t = useText()
  const { hue, label, hint } = lookOfAxis(axis)
  return (
    <Tooltip text={t(hint)}>
      <Tag hue={hue}>{label ? t(label) : axis}</Tag>
    </Tooltip>
  )
}

interface Props {
  entry: ProjectKnowledgeEntry
  /**
   * Undefined leaves the pencil out. It is also hidden while a form is there, so editing can't be
   * started twice.
   */
  onEdit: (() => void) | undefined
  /** The form, while the insight is written anew. */
  form: ReactNode
}

export function InsightCard({ entry: { key, insight, source, updatedAt }, onEdit, form }: Props) {
  const t = useText()
  // A text key, or nothing for an axis without a label. The edit button then names the raw key,
  // just as the tag does.
  const axis = lookOfAxis(key).label
  return (
    <li className="group rounded-lg border border-line bg-floor p-4">
      <div className="flex min-h-7 flex-wrap items-center gap-x-3 gap-y-1">
        <AxisTag axis={key} />
        <span className="text-xs text-muted">
          {t(source === 'wizard-refinement' ? 'projectKnowledge.sourceAuto' : 'projectKnowledge.sourceManual')}
          {' · '}
          {updatedAt
            ? formatDate(updatedAt, { day: 'numeric', month: 'short', year: 'numeric' })
            : t('projectKnowledge.updatedUnknown')}
        </span>
        {onEdit && !form && (
          <IconButton
            size="sm"
            icon={<Pencil />}
            label={t('common.edit')}
            about={axis ? t(axis) : key}
            className="ml-auto group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:hover)]:opacity-0"
            onClick={onEdit}
          />
        )}
      </div>
      <div className="mt-2">
        {form ?? <p className="text-md leading-5.5 whitespace-pre-line select-text wrap-anywhere">{insight}</p>}
      </div>
    </li>
  )
}
