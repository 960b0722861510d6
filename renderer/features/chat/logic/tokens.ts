import type { ChatReference } from '../../../api/chat.ts'
import type { MentionData } from '../../../contexts/mention-data.ts'
import type { Translate } from '../../../core/i18n.ts'
import { getMentionCandidates } from '../../../ui/editor/mentions/candidates.ts'
import type { MentionItem } from '../../../ui/editor/mentions/item.ts'
import { getMentionInsertLabel, toPlainReferenceText } from '../../../ui/editor/mentions/reference-text.ts'
import type { Hue } from '../../../ui/format/hues.ts'
import type { ChatRosterEntry } from '../contract.ts'

/** What a mention or reference is in the text: `@Marie-Durand`, `#task:42`. An address such as ada@acme.test names nobody. */
const TOKEN = /(?<![\p{L}\p{N}._%+-])(?:#(?:task|project|scope|folder|doc):\S+|@[^\s@#]+)/gu
const WORD = /[\p{L}\p{N}_-]/u
const COMPLETE = /^(?:@|#[a-z]+:)./

/** What the tokens of a text stand for, by token. */
type TokenTable = ReadonlyMap<string, ChatReference>

const toReference = (item: MentionItem): ChatReference => ({
  id: item.id,
  category: item.category,
  label: getMentionInsertLabel(item),
  token: toPlainReferenceText(item),
})

/** Everybody of the conversation, then whatever is known of the workspace. */
export function buildTokenTable(members: readonly ChatRosterEntry[], data: MentionData): TokenTable {
  const people = members
    .filter(({ kind }) => kind !== 'tool')
    .map(({ userId, name }) => toReference({ id: userId, label: name, category: 'member' }))
  const others = getMentionCandidates(data, '#', '').map(toReference)
  return new Map([...people, ...others].map((reference) => [reference.token, reference]))
}

/** Where the token ends: the comma behind a name is no part of it, unless somebody is called so. */
function cut(found: string, table: TokenTable): string {
  for (let end = found.length; end > 1; end--) {
    const token = found.slice(0, end)
    if (table.has(token) && !WORD.test(found.charAt(end))) return token
  }
  return found.replace(/[^\p{L}\p{N}_-]+$/u, '')
}

interface TextPart {
  text: string
  isToken: boolean
}

/** The text in its order, cut at every token. */
export function splitAtTokens(text: string, table: TokenTable = new Map()): TextPart[] {
  const parts: TextPart[] = []
  let done = 0
  const add = (end: number, isToken: boolean) => {
    if (end > done) parts.push({ text: text.slice(done, end), isToken })
    done = end
  }
  for (const { 0: found, index } of text.matchAll(TOKEN)) {
    const token = cut(found, table)
    if (!COMPLETE.test(token)) continue
    add(index, false)
    add(index + token.length, true)
  }
  add(text.length, false)
  return parts
}

/** What a message names, so that it reaches them: each once, in the order of the table. */
export function buildMessageReferences(text: string, table: TokenTable): ChatReference[] {
  const named = new Set(splitAtTokens(text, table).flatMap((part) => (part.isToken ? [part.text] : [])))
  return [...table.values()].filter(({ token }) => named.has(token))
}

/** A space is needed where two pieces would otherwise read as one word, and a mention be lost. */
export const wouldMerge = (before: string, after: string) =>
  Boolean(before && after) && /[\p{L}\p{N}_.%+-]$/u.test(before) && /^[\p{L}\p{N}_@#-]/u.test(after)

const KINDS = {
  '#task:': ['task', 'appChat.unknownTask'],
  '#project:': ['project', 'appChat.unknownProject'],
  '#scope:': ['scope', 'appChat.unknownScope'],
  '#folder:': ['folder', 'appChat.unknownFolder'],
  '#doc:': ['document', 'appChat.unknownDocument'],
} as const

const HUES: Record<string, Hue> = {
  member: 'blue',
  task: 'amber',
  project: 'emerald',
  scope: 'violet',
  folder: 'blue',
  document: 'cyan',
}

/** How a token shows: by the name of what it stands for, as soon as that is known. */
export function showToken(token: string, table: TokenTable, t: Translate): { label: string; hue: Hue } {
  const known = table.get(token)
  if (known) return { label: known.label, hue: HUES[known.category] ?? 'cyan' }
  const kind = Object.entries(KINDS).find(([prefix]) => token.startsWith(prefix))
  if (!kind) return { label: token, hue: 'blue' }
  const [prefix, [category, text]] = kind
  return { label: t(text, { id: token.slice(prefix.length) }), hue: HUES[category]! }
}
