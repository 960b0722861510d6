/*
 * Checks the two choices made over scanned items: which rules are new to the agent, and which
 * items are picked at first.
 */
import { expect, it } from 'vitest'
import type { Skill } from '../../../api/skills.ts'
import { newRules, pickedAtFirst, type InstructionImportItem } from './import-items.ts'

const rule = (path: string, content: string): InstructionImportItem => ({ kind: 'rule', path, name: path, content })
const skill = (slug: string): InstructionImportItem => ({ kind: 'skill', path: slug, name: slug, slug, content: '' })

it('adds no rule that differs from one of the agent’s only by case or blanks', () => {
  // The first becomes 'run the tests' once trimmed, joined and lowered, which the agent has; the
  // third is empty after trimming.
  const items = [rule('a', ' Run  the\ntests '), rule('b', 'Never guess.'), rule('c', '  ')]
  expect(newRules(items, ['run the tests'])).toEqual(['Never guess.'])
})

it('picks no skill that the person may not create', () => {
  const items = [rule('a', 'x'), skill('known'), skill('new')]
  const library = [{ slug: 'known' } as Skill]
  // The unknown skill is left out, while the rule needs no right at all.
  expect([...pickedAtFirst(items, library, false)]).toEqual(['rule:a', 'skill:known'])
  expect(pickedAtFirst(items, library, true).size).toBe(3)
})
