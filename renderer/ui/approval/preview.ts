/*
 * Makes a short preview of a proposal, with named fields for the tools it knows and plain text for
 * the others. The input comes first; if it is no object, the JSON in the agent's description
 * stands in for it, and a scan for single fields helps where that doesn't parse. When
 * `richPreview` returns null, the text of `formatToolProposalDescription` is put on one line and
 * cut.
 */
import type { ToolProposal } from '../../api/missions.ts'
import { text } from '../../core/i18n.ts'
import { contentPreview, isFields, LONG, summarizeToolInput, trimmedOf, type ToolFields } from './input-summary.ts'
import { truncateAtWord } from './short-text.ts'

type Asked = Pick<ToolProposal, 'toolId' | 'description' | 'input'>

/** What an agent asks for, short enough for a line or a small card. Whoever decides sees all of it in `Approval`. */
export type ToolProposalPreview =
  | { kind: 'mission_document'; title: string; docType?: string; preview?: string }
  | { kind: 'bulk_cards'; header: string; lines: string[] }
  | { kind: 'skill'; name: string; slug?: string; description?: string; category?: string }
  | { kind: 'agent'; name: string; slug?: string; description?: string; autonomyMode?: string }
  | { kind: 'plain'; text: string }

const PLAIN = 360
/**
 * These names go into a pattern as they are, so they must not hold characters with a meaning
 * there.
 */
const READ_ANYWAY = ['name', 'slug', 'description', 'category', 'title', 'content', 'docType', 'prompt']

/** The readable fields of an object that was cut off or is badly written. */
function lenientFieldScan(json: string): ToolFields | null {
  const found = READ_ANYWAY.flatMap((field) => {
    // Reads on to the first quote without a backslash before it, so escaped quotes stay part of
    // the value. A value whose closing quote was cut off doesn't match, and its field is left out.
    const said = new RegExp(String.raw`"${field}"\s*:\s*"((?:[^"\\]|\\[\s\S])*)"`).exec(json)?.[1]
    // Turns `The \"new\" plan` into `The "new" plan`. An empty value counts as not found.
    return said ? [[field, said.replaceAll(/\\(["\\])/g, '$1')] as const] : []
  })
  return found.length ? Object.fromEntries(found) : null
}

/** Agents like to end their words with what they hand to the tool. */
function parseProposalJson(description: string): ToolFields | null {
  // All from the first brace to the end is taken for JSON, so words after the object make the
  // parse fail and lead to the scan.
  const start = description.indexOf('{')
  if (start === -1) return null
  const json = description.slice(start)
  try {
    const value: unknown = JSON.parse(json)
    return isFields(value) ? value : null
  } catch {
    return lenientFieldScan(json)
  }
}

function descriptionLead(description: string) {
  // `Moves it: {"cardId": "c1"}` gives `Moves it`. A description that starts with the brace has no
  // lead and is returned whole, so that something is left to read.
  const start = description.indexOf('{')
  return (start === -1 ? '' : description.slice(0, start).trim().replace(/:$/, '').trimEnd()) || description
}

/** A proposal in plain words, on several lines. */
export function formatToolProposalDescription({ toolId, description, input }: Asked): string {
  // Each source gives way to the next when its summary is null. An input of nothing but ids is
  // such a case: the description then speaks for it.
  const written = parseProposalJson(description ?? '')
  return (
    (isFields(input) && summarizeToolInput(input, toolId)) ||
    (written && summarizeToolInput(written, toolId)) ||
    descriptionLead(description ?? '')
  )
}

/** The fields that say something. */
const filled = <Key extends string>(fields: Record<Key, string>) =>
  Object.fromEntries(Object.entries(fields).filter(([, said]) => said !== '')) as Partial<Record<Key, string>>

/**
 * Null means that there is no preview with fields, either because the tool has no case here or
 * because none of its fields says anything.
 */
function richPreview(toolId: string, input: ToolFields): ToolProposalPreview | null {
  const said = (key: string) => trimmedOf(input[key])
  const described = { name: said('name'), slug: said('slug'), description: truncateAtWord(said('description'), LONG) }
  switch (toolId) {
    case 'create_mission_document':
    case 'update_mission_document': {
      const preview = contentPreview(input['content'])
      // `filled` drops the empty fields, and that is what keeps the placeholder below alive:
      // `known` is spread after it, and an empty title would overwrite it.
      const known = filled({ title: said('title'), docType: said('docType'), preview })
      if (!Object.keys(known).length) return null
      return { kind: 'mission_document', title: text('toolProposal.untitledDocument'), ...known }
    }
    case 'create_cards_bulk': {
      // The first line of the summary is the number of cards, the others are titles and the rest.
      // Without cards the summary is null, and so there is no header.
      const [header, ...lines] = summarizeToolInput(input, toolId)?.split('\n') ?? []
      return header ? { kind: 'bulk_cards', header, lines } : null
    }
    case 'create_skill':
    case 'update_skill': {
      const known = filled({ ...described, category: said('category') })
      const name = text(toolId === 'update_skill' ? 'toolProposal.skillUpdate' : 'toolProposal.untitledSkill')
      return Object.keys(known).length ? { kind: 'skill', name, ...known } : null
    }
    case 'create_agent': {
      const known = filled({ ...described, autonomyMode: said('autonomyMode') })
      return Object.keys(known).length ? { kind: 'agent', name: text('toolProposal.newAgent'), ...known } : null
    }
    default:
      return null
  }
}

export function buildToolProposalPreview(proposal: Asked): ToolProposalPreview {
  const input = isFields(proposal.input) ? proposal.input : parseProposalJson(proposal.description ?? '')
  const plain = formatToolProposalDescription(proposal).replaceAll(/\n+/g, ' ').trim()
  // Both a missing input and a null from `richPreview` lead to the plain text.
  return (input && richPreview(proposal.toolId, input)) ?? { kind: 'plain', text: truncateAtWord(plain, PLAIN) }
}
