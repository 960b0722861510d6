import type { InstructionImportPreview } from '../../../api/github.ts'
import type { Skill } from '../../../api/skills.ts'

export type InstructionImportItem = InstructionImportPreview['items'][number]

export const keyOfItem = ({ kind, path }: InstructionImportItem) => `${kind}:${path}`

const isKnown = (item: InstructionImportItem, library: readonly Skill[]) =>
  library.some(({ slug }) => slug === item.slug)

/** A skill that the workspace lacks can only be taken by those who may create it. */
export const mayTake = (item: InstructionImportItem, library: readonly Skill[], mayCreate: boolean) =>
  item.kind === 'rule' || mayCreate || isKnown(item, library)

/** What is picked after a look into the repository: all that can be. */
export const pickedAtFirst = (items: readonly InstructionImportItem[], library: readonly Skill[], mayCreate: boolean) =>
  new Set(items.filter((item) => mayTake(item, library, mayCreate)).map(keyOfItem))

const sameRule = (rule: string) => rule.trim().replaceAll(/\s+/g, ' ').toLowerCase()

/** The texts of the rules among the items that the agent does not follow yet. */
export function newRules(items: readonly InstructionImportItem[], rules: readonly string[]): string[] {
  const known = new Set(rules.map(sameRule))
  return items
    .filter(({ kind }) => kind === 'rule')
    .map(({ content }) => content.trim())
    .filter((rule) => rule && !known.has(sameRule(rule)))
}
