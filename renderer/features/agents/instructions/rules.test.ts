/*
 * Pins down which rule is selected after each list change, and which differences count as unsaved.
 */
import { expect, it } from 'vitest'
import { addRule, deleteRule, duplicateRule, rulesKey, type RuleList } from './rules.ts'

/**
 * The index comes first so that any number of rules can follow; with none, the list is empty.
 */
const list = (selected: number, ...rules: string[]): RuleList => ({ rules, selected })

it.each([
  ['a new rule is written next', addRule(list(0, 'a', 'b')), list(2, 'a', 'b', '')],
  ['a copy stands after its rule', duplicateRule(list(1, 'a', 'b', 'c')), list(2, 'a', 'b', 'b', 'c')],
  ['after the last rule goes, the new last one is shown', deleteRule(list(2, 'a', 'b', 'c')), list(1, 'a', 'b')],
  ['the only rule can go', deleteRule(list(0, 'a')), list(0)],
])('%s', (_name, found, wanted) => expect(found).toEqual(wanted))

it('has nothing to save when only blanks differ', () => {
  // Both sides reduce to 'a' and 'b'.
  expect(rulesKey([' a ', '', 'b'])).toBe(rulesKey(['a', 'b', '  ']))
  expect(rulesKey(['a'])).not.toBe(rulesKey(['b']))
})
