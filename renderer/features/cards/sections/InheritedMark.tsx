import { CornerDownRight, RotateCcw } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'

interface Props {
  /** Of the value. */
  name: string
  isInherited: boolean
  /** For a subtask with a value of its own: takes the parent's again. A failure has been told. */
  onReset: (() => Promise<void>) | undefined
}

/** Whether a subtask has a value from its parent. */
export function InheritedMark({ name, isInherited, onReset }: Props) {
  const t = useText()
  if (onReset)
    return (
      <Tooltip text={t('card.inheritance.reset')}>
        <button
          type="button"
          aria-label={`${t('card.inheritance.reset')}: ${name}`}
          className="relative grid size-4 place-items-center rounded-xs text-faint transition before:absolute before:-inset-1 hover:bg-press hover:text-ink"
          onClick={() => void onReset().catch(() => {})}
        >
          <RotateCcw size={12} aria-hidden />
        </button>
      </Tooltip>
    )
  if (!isInherited) return null
  return (
    <span className="inline-flex items-center gap-1 text-2xs text-faint">
      <CornerDownRight size={10} aria-hidden />
      {t('card.inheritance.inherited')}
    </span>
  )
}
