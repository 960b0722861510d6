/*
 * Draws the effort options as a row of equal segments with a highlight that slides under the
 * chosen one. The component holds no state: the position follows from `value` and `options`, and a
 * press only calls `onChange`.
 */
import type { ReasoningEffort } from '../../../../../shared/runners.ts'
import { useText } from '../../../../core/i18n.ts'
import type { ReasoningOption } from '../../rules/reasoning.ts'

interface Props {
  /**
   * The empty string stands for no explicit effort; it is also the value of the single fallback
   * segment.
   */
  value: ReasoningEffort | ''
  options: ReasoningOption[]
  onChange(value: ReasoningEffort | ''): void
  disabled: boolean
  /**
   * Takes the place of the chosen option's label above the bar, and only while `disabled` is true.
   */
  disabledReason: string
}

/** How long a model may think, on one line. */
export function ReasoningEffortSelect({ value, options, onChange, disabled, disabledReason }: Props) {
  const t = useText()
  // At least one segment is guaranteed, which keeps the width division away from zero and makes
  // the `shown[at]!` lookup valid.
  const shown: ReasoningOption[] =
    options.length > 0 ? options : [{ value: '', label: t('desktop.localRunners.reasoning.default') }]
  // A value that is not among the options gives -1, which is raised to 0, so the first segment is
  // marked. With 4 options and index 2 the highlight is 25% wide and moves by 200% of its own
  // width, which is half of the track.
  const at = Math.max(
    0,
    shown.findIndex((option) => option.value === value),
  )
  return (
    <div className="grid gap-1.5">
      <div className="flex flex-wrap justify-between gap-x-3 text-xs leading-4">
        <span className="font-semibold text-muted">{t('desktop.localRunners.reasoning.title')}</span>
        <span className="text-faint">{disabled ? disabledReason : shown[at]!.label}</span>
      </div>
      <div
        role="group"
        aria-label={t('desktop.localRunners.reasoning.title')}
        className={`relative flex h-8 rounded-lg border border-line bg-floor p-0.5 ${disabled ? 'opacity-50' : ''}`}
      >
        <div className="pointer-events-none absolute inset-0.5">
          <div
            className="h-full rounded-md bg-press transition-transform duration-200"
            style={{ width: `${100 / shown.length}%`, transform: `translateX(${at * 100}%)` }}
          />
        </div>
        {shown.map((option, index) => (
          <button
            key={option.value}
            type="button"
            disabled={disabled}
            aria-pressed={index === at}
            className="relative min-w-0 flex-1 truncate rounded-md px-1 text-xs font-medium text-muted transition-colors enabled:hover:text-ink aria-pressed:text-ink"
            onClick={() => onChange(option.value)}
          >
            {option.label}
          </button>
        ))}
      </div>
    </div>
  )
}
