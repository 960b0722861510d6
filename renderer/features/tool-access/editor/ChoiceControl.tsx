import { useText } from '../../../core/i18n.ts'
import type { CapabilityAccessLevel, ToolDecision } from '../../../api/tool-access.ts'

const TONES = {
  success: 'aria-pressed:bg-success/16 aria-pressed:text-success',
  warning: 'aria-pressed:bg-warning/16 aria-pressed:text-warning',
  plain: 'aria-pressed:bg-press aria-pressed:text-ink',
  accent: 'aria-pressed:bg-accent/20 aria-pressed:text-accent-text',
  cyan: 'aria-pressed:bg-cyan/16 aria-pressed:text-cyan',
}

interface Props<Value extends string> {
  /** What is decided about, for screen readers. */
  label: string
  options: readonly { value: Value; label: string; tone: keyof typeof TONES }[]
  /** Null where there is no one answer. */
  value: Value | null
  disabled: boolean
  onChange(value: Value): void
}

function ChoiceControl<Value extends string>({ label, options, value, disabled, onChange }: Props<Value>) {
  return (
    <div
      role="group"
      aria-label={label}
      className="flex h-7 w-max shrink-0 rounded-md border border-line bg-floor/40 p-0.5"
    >
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === value}
          disabled={disabled}
          onClick={() => onChange(option.value)}
          className={`rounded-sm px-2.5 text-xs leading-4 font-medium text-muted transition hover:text-ink disabled:pointer-events-none disabled:not-aria-pressed:opacity-50 ${TONES[option.tone]}`}
        >
          {option.label}
        </button>
      ))}
    </div>
  )
}

type Given<Value extends string> = Omit<Props<Value>, 'options'>

/** Allow, ask first, or deny. */
export function DecisionControl(props: Given<ToolDecision>) {
  const t = useText()
  const options = [
    { value: 'allow', label: t('agent.toolAccess.decisionAllowShort'), tone: 'success' },
    { value: 'ask', label: t('agent.toolAccess.decisionAskShort'), tone: 'warning' },
    { value: 'deny', label: t('agent.toolAccess.decisionDenyShort'), tone: 'plain' },
  ] as const
  return <ChoiceControl<ToolDecision> {...props} options={options} />
}

/** Nothing, reading, or acting too. */
export function CapabilityLevelControl(props: Given<CapabilityAccessLevel>) {
  const t = useText()
  const options = [
    { value: 'none', label: t('agent.toolAccess.levelPlain.none'), tone: 'plain' },
    { value: 'read', label: t('agent.toolAccess.levelPlain.read'), tone: 'cyan' },
    { value: 'act', label: t('agent.toolAccess.levelPlain.act'), tone: 'accent' },
  ] as const
  return <ChoiceControl<CapabilityAccessLevel> {...props} options={options} />
}
