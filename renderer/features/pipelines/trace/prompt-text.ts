/*
 * Turns the plain text of traced prompts and answers into structured pieces: headed sections,
 * conversation turns, tool lists, plan steps, rules and decisions. The functions keep no shared
 * state and work from the text alone, largely line by line with anchored patterns. A line that
 * does not fit the expected form is left out of the tool, plan and rule lists, while the
 * conversation and decision parsers return null, so that a caller can tell "not this format" from
 * a result. Tool definitions are read separately, from a bare string or an object.
 */
import { isRecord, type Fields } from '../test-run/events.ts'
import { parseJson } from './found-json.ts'

/** What a trace consists of, or null for a plain text. An event that was written down whole is taken out of its cover. */
export function parseTraceContent(text: string): Fields | null {
  // Arrays pass the test below as well, since only null and primitives are turned away.
  const parsed = parseJson(text)
  if (typeof parsed !== 'object' || parsed === null) return null
  const { data } = parsed as Fields
  return typeof data === 'object' && data !== null ? (data as Fields) : (parsed as Fields)
}

export type PromptSectionKind = 'preamble' | 'objective' | 'plan' | 'rules' | 'tools' | 'format' | 'other'
export interface PromptSection {
  title: string
  content: string
  type: PromptSectionKind
}

/**
 * The first match wins, so the order decides titles that fit several kinds: "Mission plan" is an
 * objective, and "Tool instructions" falls under rules because that row stands before tools.
 */
const SECTION_WORDS: readonly (readonly [PromptSectionKind, RegExp])[] = [
  ['objective', /objective|goal|mission/],
  ['plan', /plan|strategy/],
  ['rules', /rule|behavior|constraint|instruction/],
  ['tools', /tool|available/],
  ['format', /format|response|output|schema/],
]

export const classifyPromptSection = (title: string): PromptSectionKind =>
  SECTION_WORDS.find(([, words]) => words.test(title.toLowerCase()))?.[0] ?? 'other'

export function splitPromptSections(text: string): PromptSection[] {
  // The untitled first section takes the lines before any heading, and guarantees that there is a
  // last section to push to.
  const sections: { title: string; type: PromptSectionKind; lines: string[] }[] = [
    { title: '', type: 'preamble', lines: [] },
  ]
  for (const line of text.split('\n')) {
    // The blank after the two signs is required, so a "###" heading stays part of the section's
    // content.
    if (/^##\s/.test(line)) {
      const title = line.slice(2).trim()
      sections.push({ title, type: classifyPromptSection(title), lines: [] })
    } else sections.at(-1)!.lines.push(line)
  }
  // Sections without content are dropped here, among them the preamble of a text that begins with
  // a heading.
  return sections
    .map(({ lines, ...section }) => ({ ...section, content: lines.join('\n').trim() }))
    .filter(({ content }) => content)
}

export interface ConversationBlock {
  role: 'assistant' | 'tool' | 'instruction'
  content: string
}

/** What was said in turn, or null where nobody answered anybody. */
export function parseConversationBlocks(text: string): ConversationBlock[] | null {
  // Splitting at a lookahead keeps each marker at the head of its piece, where the role is read
  // from it.
  const blocks = text
    .split(/(?=\[(?:assistant|tool)\])/)
    .map((piece) => piece.trim())
    .filter(Boolean)
    .map((piece): ConversationBlock => {
      const role = (['assistant', 'tool'] as const).find((name) => piece.startsWith(`[${name}]`))
      // The 2 counts the brackets: for "[tool] x" the slice starts at 4 + 2 = 6. Text without a
      // marker becomes an instruction.
      return role ? { role, content: piece.slice(role.length + 2).trim() } : { role: 'instruction', content: piece }
    })
  return blocks.some(({ role }) => role !== 'instruction') ? blocks : null
}

export interface ToolEntry {
  name: string
  permission: string
  description: string
}

export const parseToolList = (text: string): ToolEntry[] =>
  text.split('\n').flatMap((line) => {
    // The dash must open the line, so indented parameter lines below a tool are passed over. The
    // name may contain colons, as in "board:get".
    const [, name, permission, description] = /^- ([\w:]+)[ \t]*\[(\w+)\]:(.*)$/.exec(line) ?? []
    return name && permission && description?.trim() ? [{ name, permission, description: description.trim() }] : []
  })

export interface PlanStep {
  number: number
  description: string
  tools: string[]
}

/** "Read the card (tools: get_card, list_cards)": what is to be done, and with what. */
function splitTools(text: string): Omit<PlanStep, 'number'> {
  const start = text.endsWith(')') ? text.search(/\(tools?:/) : -1
  // A start of 0 would leave no description, so it is treated like no match and the whole text is
  // kept. In the example above, start is 14, and the names run from after the colon up to the
  // closing bracket.
  const named = start < 1 ? '' : text.slice(text.indexOf(':', start) + 1, -1).trim()
  if (!named) return { description: text, tools: [] }
  return { description: text.slice(0, start).trim(), tools: named.split(',').map((tool) => tool.trim()) }
}

export function parsePlanSection(text: string): { steps: PlanStep[]; readFirst?: string } {
  const steps: PlanStep[] = []
  let readFirst: string | undefined
  for (const line of text.split('\n')) {
    // The number is taken from the text rather than counted, so gaps and repeats survive.
    const [, number, rest = ''] = /^(\d+)\.\s(.*)$/.exec(line) ?? []
    if (number && rest.trim()) steps.push({ number: Number(number), ...splitTools(rest.trim()) })
    // A later line of this kind replaces an earlier one. If nothing follows the colon, the field
    // is left out of the result.
    if (/^Read first:/i.test(line)) readFirst = line.slice('Read first:'.length).trim()
  }
  return { steps, ...(readFirst && { readFirst }) }
}

export interface PromptRule {
  number: string
  label: string
  description: string
}

/** "3. **NEVER GUESS**: ask instead". */
export const parseRules = (text: string): PromptRule[] =>
  text.split('\n').flatMap((line) => {
    // The label needs at least two characters, all of them capitals, underscores or blanks, so "3.
    // Lower: no" is no rule. The asterisks are optional.
    const [, number, label, description] = /^(\d+)\.\s+(?:\*\*)?([A-Z][A-Z_ ]+)(?:\*\*)?:(.*)$/.exec(line) ?? []
    return number && label ? [{ number, label: label.trim(), description: description!.trim() }] : []
  })

/** The steps of an answer that consists of one decision a line, or null. */
export function parseDecisionLines(text: string): Fields[] | null {
  const steps: Fields[] = []
  for (const line of text.split('\n')) {
    const trimmed = line.trim()
    if (!trimmed) continue
    const step = trimmed.startsWith('{') ? parseJson(trimmed) : undefined
    // One line that is no object with a "done" key rejects the whole text. The value of "done"
    // does not matter here.
    if (!isRecord(step) || !('done' in step)) return null
    steps.push(step)
  }
  return steps.length ? steps : null
}

const definitionField = (definition: unknown, name: 'name' | 'description'): string | null => {
  if (!isRecord(definition)) return null
  // A name or description on the definition itself goes before the one nested under "function".
  const { [name]: own, function: inner } = definition
  if (typeof own === 'string') return own
  return isRecord(inner) && typeof inner[name] === 'string' ? inner[name] : null
}
export const toolDefinitionName = (definition: unknown) =>
  typeof definition === 'string' ? definition : definitionField(definition, 'name')
export const toolDefinitionDescription = (definition: unknown) => definitionField(definition, 'description')
