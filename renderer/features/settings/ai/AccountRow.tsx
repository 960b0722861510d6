/*
 * Draws one account as a list item with a radio button, a state badge, its models and optional
 * buttons to edit and remove it. It holds no state: the parent says which row is chosen, and a
 * press only calls onChoose. The rows share one radio name, so the browser treats them as a single
 * group. The buttons stand outside the label, so pressing them doesn't choose the account.
 */
import { Pencil, Trash2 } from 'lucide-react'
import type { AiModelSlots } from '../../../api/ai-config.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { MODEL_SLOTS } from './profile-form.ts'

/**
 * Each state gives the text key of the badge and then its look. The keys are also the type of the
 * `state` prop, so a new state needs an entry here.
 */
const STATES = {
  builtIn: ['aiConfig.builtInBadge', 'default'],
  active: ['aiConfig.active', 'success'],
  inactive: ['aiConfig.inactive', 'default'],
} as const

interface Props {
  name: string
  detail: string
  state: keyof typeof STATES
  models: AiModelSlots
  isChosen: boolean
  canChoose: boolean
  /** Why it can't be chosen, where the badge doesn't say it. */
  problem?: string | undefined
  onChoose(): void
  editLabel: string
  /**
   * Leaving out a handler leaves out its button, which is how rows become read-only.
   */
  onEdit?: () => void
  onRemove?: () => void
}

/** The models that an account is set to, each with its job. */
function AiProfileModelChips({ models }: { models: AiModelSlots }) {
  const t = useText()
  // A slot without a model gets no chip, and if none is set the whole line is dropped instead of
  // leaving an empty, spaced element.
  const set = MODEL_SLOTS.filter(([slot]) => models[slot])
  if (set.length === 0) return null
  return (
    <span className="mt-1 flex flex-wrap gap-x-3 gap-y-0.5 text-xs leading-4.5 text-muted">
      {set.map(([slot, word]) => (
        <span key={slot} className="wrap-anywhere">
          {t(`aiConfig.${word}`)} <code className="font-mono text-2xs text-ink">{models[slot]}</code>
        </span>
      ))}
    </span>
  )
}

/** One account: a press on it makes it the one that is used. */
export function AccountRow({ name, detail, state, models, isChosen, canChoose, problem, onChoose, ...actions }: Props) {
  const t = useText()
  const { editLabel, onEdit, onRemove } = actions
  const [label, look] = STATES[state]
  return (
    <li className={`flex items-center gap-1 pr-2 ${isChosen ? 'bg-accent/8' : ''}`}>
      <label
        className={`flex min-w-0 flex-1 items-start gap-3 py-3 pl-4 ${canChoose ? 'cursor-pointer' : 'cursor-not-allowed'}`}
      >
        <input
          type="radio"
          name="workspace-ai-account"
          className="quillon-radio mt-0.5"
          checked={isChosen}
          disabled={!canChoose}
          onChange={onChoose}
        />
        <span className="min-w-0">
          <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <span className="font-medium wrap-anywhere">{name}</span>
            <span className="text-xs text-muted">{detail}</span>
            <Badge variant={look}>{t(label)}</Badge>
          </span>
          {problem && <span className="mt-1 block text-xs leading-4.5 text-warning">{problem}</span>}
          <AiProfileModelChips models={models} />
        </span>
      </label>
      {onEdit && <IconButton icon={<Pencil />} label={editLabel} tooltip={t('common.edit')} onClick={onEdit} />}
      {onRemove && (
        <IconButton
          icon={<Trash2 />}
          label={t('aiConfig.deleteProfile', { name })}
          tooltip={t('common.delete')}
          className="hover:text-error"
          onClick={onRemove}
        />
      )}
    </li>
  )
}
