/*
 * Renders the two three-way button rows of the editor, one for a tool decision and one for a
 * capability level. Each builds a translated option list and spreads its props unchanged into
 * ChoiceButtons, so the parent holds the value and learns of a press through onChange.
 */
import { useText } from '../../../core/i18n.ts'
import type { CapabilityAccessLevel, ToolDecision } from '../../../api/tool-access.ts'
import { ChoiceButtons } from '../../../ui/ChoiceButtons.tsx'

interface Props<Value extends string> {
  /** What is decided about, for screen readers. */
  label: string
  /** Null where there is no one answer. */
  value: Value | null
  disabled: boolean
  onChange(value: Value): void
}

/** Allow, ask first, or deny. */
export function DecisionControl(props: Props<ToolDecision>) {
  const t = useText()
  // Without `as const` each value would widen to a plain string and no longer fit ToolDecision.
  const options = [
    { value: 'allow', label: t('agent.toolAccess.decisionAllowShort'), tone: 'success' },
    { value: 'ask', label: t('agent.toolAccess.decisionAskShort'), tone: 'warning' },
    { value: 'deny', label: t('agent.toolAccess.decisionDenyShort') },
  ] as const
  return <ChoiceButtons<ToolDecision> {...props} options={options} />
}

/** Nothing, reading, or acting too. */
export function CapabilityLevelControl(props: Props<CapabilityAccessLevel>) {
  const t = useText()
  const options = [
    { value: 'none', label: t('agent.toolAccess.levelPlain.none') },
    { value: 'read', label: t('agent.toolAccess.levelPlain.read'), tone: 'cyan' },
    { value: 'act', label: t('agent.toolAccess.levelPlain.act'), tone: 'accent' },
  ] as const
  return <ChoiceButtons<CapabilityAccessLevel> {...props} options={options} />
}
