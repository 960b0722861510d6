/** As rules are stored: without blanks at their ends, and without empty ones. */
export const cleanRules = (rules: readonly string[]) => rules.map((rule) => rule.trim()).filter(Boolean)

/** Equal texts mean that nothing has to be saved. */
export const rulesKey = (rules: readonly string[]) => JSON.stringify(cleanRules(rules))

/**
 * What two people made of the same rules: mine, without those that the other has deleted and I left alone, and with
 * those that the other has added.
 */
export function mergeRules(base: readonly string[], mine: readonly string[], theirs: readonly string[]): string[] {
  const kept = mine.filter((rule) => !base.includes(rule) || theirs.includes(rule))
  return [...kept, ...theirs.filter((rule) => !base.includes(rule) && !mine.includes(rule))]
}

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
