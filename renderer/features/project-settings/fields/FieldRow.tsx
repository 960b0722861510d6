/*
 * Draws one custom field as a list row with its icon, name, type, a short preview of its choices
 * and the actions the user has. It keeps no state: both actions are callbacks from the panel, and
 * a missing callback leaves its button out.
 */
import { Asterisk, Trash2 } from 'lucide-react'
import type { CustomField } from '../../../api/project-settings.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { FIELD_TYPES } from './kinds.ts'

/**
 * How many options are shown as chips before the rest is summed up in one.
 */
const SHOWN_OPTIONS = 4

interface Props {
  field: CustomField
  /**
   * Disables the toggle while a change to this field is under way, so a second click can't be
   * based on the old value.
   */
  isBusy: boolean
  onToggle: (() => void) | undefined
  onDelete: (() => void) | undefined
}

export function FieldRow({ field: { name, type, required, options }, isBusy, onToggle, onDelete }: Props) {
  const t = useText()
  // A type that isn't in the list gets the first entry's icon, and the line below the name falls
  // back to the raw type.
  const { Icon } = FIELD_TYPES.find((kind) => kind.type === type) ?? FIELD_TYPES[0]
  const all = options ?? []
  // Zero or negative when all options fit, and then no extra chip is added. Six options give four
  // chips and "+2"; four options give just the four.
  const more = all.length - SHOWN_OPTIONS
  const chips = type === 'select' ? [...all.slice(0, SHOWN_OPTIONS), ...(more > 0 ? [`+${more}`] : [])] : []
  return (
    <li className="group flex min-h-13 items-center gap-3 px-3 py-2">
      <Icon size={16} aria-hidden className="shrink-0 text-faint" />
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium">{name}</p>
        <p className="text-xs leading-4 text-muted">{textFor(`customFields.fieldType.${type}`, type)}</p>
        {chips.length > 0 && (
          <p className="mt-1 flex flex-wrap gap-1">
            {chips.map((option) => (
              <span key={option} className="max-w-40 truncate rounded-sm bg-press px-1.5 py-0.5 text-2xs text-muted">
                {option}
              </span>
            ))}
          </p>
        )}
      </div>
      {required && <Badge variant="accent">{t('customFields.required')}</Badge>}
      {onToggle && (
        <IconButton
          size="sm"
          icon={<Asterisk />}
          label={t(required ? 'customFields.optional' : 'customFields.makeRequired')}
          about={name}
          selected={required}
          disabled={isBusy}
          onClick={onToggle}
        />
      )}
      {onDelete && (
        <IconButton
          size="sm"
          icon={<Trash2 />}
          label={t('common.delete')}
          about={name}
          className="group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:hover)]:opacity-0"
          onClick={onDelete}
        />
      )}
    </li>
  )
}
