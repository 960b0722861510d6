/*
 * Works out what the text before the caret asks for and which entries answer it. readTyped lists
 * the possible readings, and itemsFor turns one of them into menu items, so a caller can go
 * through them until one offers something. Neither touches the editor; the length in a reading
 * tells how much a choice has to replace.
 */
import type { MentionData } from '../../../contexts/mention-data.ts'
import type { Translate } from '../../../core/i18n.ts'
import { getMentionCandidates } from '../../../ui/editor/mentions/candidates.ts'
import type { MentionCategory, MentionItem } from '../../../ui/editor/mentions/item.ts'

/** What people type after "/" to name something of one kind only. */
const CHAT_SLASH_COMMANDS = {
  document: {
    aliases: ['doc', 'docs', 'document', 'documents'],
    label: 'appChat.commandSelectDocument',
    detail: 'appChat.commandSelectDocumentDetail',
    offers: ['project', 'scope', 'folder', 'document'],
  },
  project: {
    aliases: ['project', 'projects', 'proj'],
    label: 'appChat.commandSelectProject',
    detail: 'appChat.commandSelectProjectDetail',
    offers: ['project'],
  },
  scope: {
    aliases: ['scope', 'scopes'],
    label: 'appChat.commandSelectScope',
    detail: 'appChat.commandSelectScopeDetail',
    offers: ['project', 'scope'],
  },
  task: {
    aliases: ['task', 'tasks', 'card', 'cards'],
    label: 'appChat.commandSelectTask',
    detail: 'appChat.commandSelectTaskDetail',
    offers: ['project', 'task'],
  },
  member: {
    aliases: ['member', 'members', 'user', 'users', 'agent', 'agents'],
    label: 'appChat.commandSelectMember',
    detail: 'appChat.commandSelectMemberDetail',
    offers: ['member'],
  },
} as const
type Command = keyof typeof CHAT_SLASH_COMMANDS
/**
 * The order of the keys above is the order in which the commands are offered.
 */
const NAMES = Object.keys(CHAT_SLASH_COMMANDS) as Command[]

/**
 * Needs a whole alias, in any case: "Cards" gives task, "tas" gives nothing.
 */
const commandCalled = (word: string) =>
  NAMES.find((name) => (CHAT_SLASH_COMMANDS[name].aliases as readonly string[]).includes(word.trim().toLowerCase()))

/** What stands before the caret and may ask for the menu. */
export interface Typed {
  trigger: '@' | '#' | '/'
  /**
   * Set only once a whole command was typed; while its name is still being written, the reading
   * has the trigger "/" alone.
   */
  command?: Command
  query: string
  /** How many signs a choice replaces. */
  length: number
}

/** The readings of the text before the caret, the likeliest first. */
export function readTyped(before: string): Typed[] {
  // Without a line break lastIndexOf gives -1, so the slice starts at 0 and takes everything.
  const line = before.slice(before.lastIndexOf('\n') + 1)
  const readings: Typed[] = []
  // A word that is no command ends it: "oui / non" is a sentence.
  for (const { 0: found, 1: word = '', index } of line.matchAll(/(?<!\S)\/([a-z-]+)(?=\s|$)/g)) {
    const command = commandCalled(word)
    const query = line.slice(index + found.length).trimStart()
    // In "see /task bas" the command is at 4, the query is "bas" and the length is 13 - 4 = 9. Of
    // several commands in a line, the last comes first.
    if (command) readings.unshift({ trigger: '/', command, query, length: line.length - index })
  }
  // The sign must start the line or follow a blank, so "mail@ma" gives nothing. A finished "/task"
  // is read here too, behind its command reading.
  const [open, trigger, query = ''] = /(?<!\S)([@#/])([^\s@#/]*)$/.exec(line) ?? []
  if (open) readings.push({ trigger: trigger as Typed['trigger'], query, length: open.length })
  return readings
}

/** Signs of the menu itself begin with this. */
const COMMAND_ID = 'slash:'

export function itemsFor({ trigger, command, query }: Typed, data: MentionData, t: Translate): MentionItem[] {
  if (command) {
    const offers: readonly MentionCategory[] = CHAT_SLASH_COMMANDS[command].offers
    // Members are found under "@", the other kinds under "#"; the filter then keeps what the
    // command offers.
    const found = getMentionCandidates(data, command === 'member' ? '@' : '#', query)
    return found.filter(({ category }) => offers.includes(category))
  }
  if (trigger !== '/') return getMentionCandidates(data, trigger, query)
  // An empty query is contained in every label, so a bare "/" lists all the commands.
  const wanted = query.trim().toLowerCase()
  return NAMES.map((name): MentionItem => {
    const { label, detail } = CHAT_SLASH_COMMANDS[name]
    return { id: COMMAND_ID + name, label: t(label), sublabel: t(detail), category: 'command', command: name }
  }).filter(({ label, sublabel = '', command: name = '' }) =>
    [label, sublabel, name].some((words) => words.toLowerCase().includes(wanted)),
  )
}
