/*
 * Condenses the input of a tool into a few lines of text. `summarizeToolInput` lets `partsOf` pick
 * the pieces by tool id; a piece that has nothing to say is an empty string, and these are dropped
 * before the rest is joined. A tool without a case of its own is told field by field.
 */
import { text } from '../../core/i18n.ts'
import { fieldLabel } from './fields.ts'
import { collapseSpaces, stripProposalMarkdown, truncateAtWord } from './short-text.ts'
import { getToolDisplayName } from './tool-name.ts'

export type ToolFields = Readonly<Record<string, unknown>>

/** How much of a text is shown of a document or a description, and of anything else. */
export const LONG = 420
const SHORT = 260
const MOST_TITLES = 10
const MOST_ITEMS = 12

const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i

export const isFields = (value: unknown): value is ToolFields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
/**
 * Anything but a string reads as empty, so callers need one test for missing, blank and wrongly
 * typed fields.
 */
export const trimmedOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/**
 * The markup goes before the cut: the limit then counts only words that are shown, and no half of
 * a link or of a code block is left at the end.
 */
export const contentPreview = (content: unknown) =>
  truncateAtWord(stripProposalMarkdown(typeof content === 'string' ? content : ''), LONG)

/** `dueDate` reads "Due Date" where no text names it. */
function humanizeFieldKey(key: string) {
  const label = fieldLabel(key)
  return label.charAt(0).toUpperCase() + label.slice(1)
}

/**
 * An empty result means that the field is left out. That goes for UUIDs, numbers that aren't
 * finite, null, objects, empty lists and lists that hold anything but strings.
 */
function valueText(value: unknown): string {
  if (typeof value === 'string') return UUID.test(value) ? '' : truncateAtWord(value, SHORT)
  if (typeof value === 'number') return Number.isFinite(value) ? String(value) : ''
  if (typeof value === 'boolean') return text(value ? 'common.yes' : 'common.no')
  if (!Array.isArray(value) || !value.every((item) => typeof item === 'string')) return ''
  // Of 14 strings 12 are shown and 2 counted. Up to 12 this is zero or less, and nothing is added.
  const more = value.length - MOST_ITEMS
  return value.slice(0, MOST_ITEMS).join(', ') + (more > 0 ? text('toolProposal.moreItems', { count: more }) : '')
}

const anyFields = (input: ToolFields) =>
  Object.entries(input).flatMap(([key, value]) => {
    // Ids tell a reader nothing, so `id` and keys like `cardId` are skipped whatever they hold.
    // The capital letter matters: `paid` stays.
    const said = key === 'id' || key.endsWith('Id') ? '' : valueText(value)
    return said ? [`${humanizeFieldKey(key)}: ${said}`] : []
  })

function cardLines({ cards }: ToolFields) {
  if (!Array.isArray(cards) || !cards.length) return []
  // A card that is no object or has no title gives an empty string and drops out here, but
  // `cards.length` still counts it.
  const titles = (cards as unknown[]).map((card) => (isFields(card) ? trimmedOf(card['title']) : '')).filter(Boolean)
  // Only one of the two is told, and the overflow comes first: 11 titles among 12 cards make both
  // numbers 1, and the line speaks of 1 more card.
  const [more, untitled] = [titles.length - MOST_TITLES, cards.length - titles.length]
  return [
    text('toolProposal.cardsToCreate', { count: cards.length }),
    ...titles.slice(0, MOST_TITLES).map((title) => `• ${title}`),
    more > 0
      ? text('toolProposal.moreCards', { count: more })
      : untitled > 0
        ? text('toolProposal.untitledCards', { count: untitled })
        : '',
  ]
}

function accessParts({ toolIds, reason }: ToolFields) {
  // Blank entries and those that aren't strings are dropped. If no id is left, the request isn't
  // described at all, even if it has a reason.
  const ids = Array.isArray(toolIds) ? toolIds.filter((id) => trimmedOf(id) !== '').map(String) : []
  if (!ids.length) return []
  const why = truncateAtWord(collapseSpaces(trimmedOf(reason)), SHORT)
  return [
    text('toolProposal.requestToolAccess', { tools: ids.map(getToolDisplayName).join(', ') }),
    why && text('toolProposal.requestToolAccessReason', { value: why }),
    text('toolProposal.requestToolAccessNote'),
  ]
}

/** A skill or an agent: its name, its address and what it is for. */
const recordParts = (input: ToolFields, kind: string) => [
  trimmedOf(input['name']),
  trimmedOf(input['slug']) && `Slug · ${trimmedOf(input['slug'])}`,
  kind,
  truncateAtWord(trimmedOf(input['description']), LONG),
]

function partsOf(input: ToolFields, toolId: string): string[] {
  const title = trimmedOf(input['title'])
  // Missing fields become empty strings here, so the cases below needn't check their types.
  const [docType, category, mode] = ['docType', 'category', 'autonomyMode'].map((key) => trimmedOf(input[key]))
  switch (toolId) {
    case 'create_mission_document':
      return [title, docType ? text('toolProposal.type', { value: docType }) : '', contentPreview(input['content'])]
    case 'update_mission_document':
      return [title, contentPreview(input['content'])]
    case 'create_card':
      return [title, truncateAtWord(collapseSpaces(trimmedOf(input['description'])), LONG)]
    case 'create_skill':
    case 'update_skill':
      return recordParts(input, category ? text('toolProposal.category', { value: category }) : '')
    case 'create_agent':
      return recordParts(input, mode ? text('toolProposal.autonomy', { value: mode }) : '')
    case 'request_tool_access':
      return accessParts(input)
    case 'create_cards_bulk':
      return cardLines(input)
    default:
      return anyFields(input)
  }
}

/**
 * These tools get an empty line between their pieces. `create_cards_bulk` has to stay out:
 * `richPreview` splits its summary at each line break and would get empty lines.
 */
const BY_PARAGRAPH = [
  'create_mission_document',
  'update_mission_document',
  'create_card',
  'create_skill',
  'update_skill',
  'create_agent',
  'request_tool_access',
]

/** What a tool gets, in a few lines; null when nothing of it can be read. */
export const summarizeToolInput = (input: ToolFields, toolId: string): string | null =>
  partsOf(input, toolId)
    .filter(Boolean)
    .join(BY_PARAGRAPH.includes(toolId) ? '\n\n' : '\n') || null
