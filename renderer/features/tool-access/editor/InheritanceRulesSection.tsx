/*
 * Offers three select fields that set how new safe tools, new sensitive tools and degraded tools
 * are treated. Each field has its own narrower set of answers and reports just its own key, which
 * the receiver of onChange has to merge into the rules it holds.
 */
import type { ToolAccessInheritance } from '../../../api/tool-access.ts'
import { useText } from '../../../core/i18n.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { ToolAccessSectionHeader } from './ToolAccessInfoTip.tsx'

/**
 * One type parameter ties the choices, the current value and the callback together, so a field
 * cannot report an answer that its rule does not know.
 */
interface RuleProps<Value extends string> {
  label: string
  values: readonly Value[]
  value: Value
  disabled: boolean
  onChange(value: Value): void
}

/**
 * The bound on Value keeps the translation keys built below to four known endings. Everything but
 * values passes straight on to SelectField.
 */
function Rule<Value extends 'allow' | 'ask' | 'review' | 'deny'>({ values, ...field }: RuleProps<Value>) {
  const t = useText()
  const options = values.map((value) => ({
    value,
    label: t(`agent.toolAccess.inheritance.${value}`),
    description: t(`agent.toolAccess.inheritanceHint.${value}`),
  }))
  return <SelectField {...field} options={options} dropdownMinWidth={210} />
}

interface Props {
  inheritance: ToolAccessInheritance
  disabled: boolean
  /**
   * Gets one changed key at a time, for example { degradedTools: 'deny' }; the other two must be
   * kept as they were.
   */
  onChange(changes: Partial<ToolAccessInheritance>): void
}

/** What happens to tools that come later. */
export function InheritanceRulesSection({ inheritance, disabled, onChange }: Props) {
  // The lists differ on purpose of the types: 'allow' is offered for safe tools only, 'ask' for
  // sensitive ones only, and degraded tools can just be reviewed or denied.
  const t = useText()
  return (
    <section>
      <ToolAccessSectionHeader
        title={t('agent.toolAccess.inheritanceTitle')}
        description={t('agent.toolAccess.inheritanceHint')}
        tooltip={t('agent.toolAccess.inheritanceTooltip')}
      />
      <div className="@container">
        <div className="grid gap-3 @lg:grid-cols-3">
          <Rule
            label={t('agent.toolAccess.inheritanceSafe')}
            values={['allow', 'review', 'deny']}
            value={inheritance.safeNewTools}
            disabled={disabled}
            onChange={(safeNewTools) => onChange({ safeNewTools })}
          />
          <Rule
            label={t('agent.toolAccess.inheritanceSensitive')}
            values={['ask', 'review', 'deny']}
            value={inheritance.sensitiveNewTools}
            disabled={disabled}
            onChange={(sensitiveNewTools) => onChange({ sensitiveNewTools })}
          />
          <Rule
            label={t('agent.toolAccess.inheritanceDegraded')}
            values={['review', 'deny']}
            value={inheritance.degradedTools}
            disabled={disabled}
            onChange={(degradedTools) => onChange({ degradedTools })}
          />
        </div>
      </div>
    </section>
  )
}
