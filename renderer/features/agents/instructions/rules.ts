/** As rules are stored: without blanks at their ends, and without empty ones. */
export const cleanRules = (rules: readonly string[]) => rules.map((rule) => rule.trim()).filter(Boolean)

/** Equal texts mean that nothing has to be saved. */
export const rulesKey = (rules: readonly string[]) => JSON.stringify(cleanRules(rules))

export interface RuleList {
  rules: readonly string[]
  /** The one in the editor. */
  selected: number
}

const select = (rules: readonly string[], at: number): RuleList => ({
  rules,
  selected: Math.max(0, Math.min(at, rules.length - 1)),
})

export const addRule = ({ rules }: RuleList) => select([...rules, ''], rules.length)
export const duplicateRule = ({ rules, selected }: RuleList) =>
  select(rules.toSpliced(selected + 1, 0, rules[selected]!), selected + 1)
export const deleteRule = ({ rules, selected }: RuleList) => select(rules.toSpliced(selected, 1), selected)
export const writeRule = ({ rules, selected }: RuleList, rule: string) => select(rules.with(selected, rule), selected)
/** The stored rules have changed: the same place stays in the editor. */
export const takeRules = ({ selected }: RuleList, rules: readonly string[]) => select(rules, selected)
