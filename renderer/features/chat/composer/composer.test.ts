/*
 * Checks the path of a text through the composer: splitting it into tokens, finding whom it names,
 * offering menu entries and editing it in a real editor. The first two tables call plain functions
 * with a small fixed workspace. The later tests build an editor with the same kinds of nodes as
 * the box and compare its serialized text after each step, so their order within a test matters.
 */
import { Editor } from '@tiptap/core'
import Document from '@tiptap/extension-document'
import HardBreak from '@tiptap/extension-hard-break'
import Paragraph from '@tiptap/extension-paragraph'
import Text from '@tiptap/extension-text'
import { UndoRedo } from '@tiptap/extensions'
import { expect, it } from 'vitest'
import type { MentionData } from '../../../contexts/mention-data.ts'
import { loadTexts, text } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import type { ChatRosterEntry } from '../contract.ts'
import {
  createTokenNode,
  removeTokenBeforeCaret,
  insertToken,
  serializeComposer,
  showText,
  type ShowToken,
} from './document.ts'
import { buildTokenTable, buildMessageReferences, splitAtTokens } from '../logic/tokens.ts'
import { itemsFor, readTyped } from './typed.ts'

// The labels of the slash commands are searched as well, so the texts must be there before a case
// runs.
await loadTexts('chat')

/**
 * The userId carries a prefix, which the first table strips from the references before comparing.
 */
const person = (name: string): ChatRosterEntry => ({
  id: name,
  userId: `user of ${name}`,
  kind: 'human',
  name,
  detail: '',
  busy: false,
  canDm: true,
})
/**
 * Fourteen people, more than the twelve a bare "@" is expected to offer. Some names begin others,
 * as P1 does P10, so a match that stops too early would show.
 */
const members = ['Marie', 'Marie Durand', 'Scout (beta)', ...Array.from({ length: 11 }, (_, at) => `P${at}`)].map(
  person,
)
/**
 * The task has the id 42 and the number 7, which tells apart what a token refers to: "#task:42"
 * goes by the id.
 */
const data: MentionData = {
  projects: [{ id: 'p', name: 'Website' }],
  tasks: [{ id: '42', title: 'Basket', number: 7, projectId: 'p' }],
  documents: [{ id: 'd', title: 'Budget' }],
}

it.each([
  ['@Marie-Durand, look at #task:42.', ['Marie Durand', '42']],
  ['(@Marie) and @Marie again', ['Marie']],
  ['@Marie’s list, @P10!', ['Marie', 'P10']],
  ['@Scout-(beta) reads', ['Scout (beta)']],
  ['write to ada@Marie.test or @Mariette', []],
  ['#task:420 #doc:d', ['d']],
])('%j reaches whom it names, and nobody else', (words, expected) => {
  const found = buildMessageReferences(words, buildTokenTable(members, data)).map(({ id }) =>
    id.replace('user of ', ''),
  )
  expect(found).toEqual(expected)
  // Splitting must lose nothing: the parts joined together give the input again.
  expect(
    splitAtTokens(words)
      .map((part) => part.text)
      .join(''),
  ).toBe(words)
})

it.each([
  ['@', ['@', 12]],
  ['Hello @ma', ['@', 2]],
  ['mail@ma', null],
  ['oui / non', null],
  ['and/or', null],
  ['/', ['/', 5]],
  ['/tas', ['/', 1]],
  ['/Tas', ['/', 1]],
  ['/tas bas', null],
  ['see /task bas', ['/', 1]],
  ['/doc \n', null],
  ['first\n#bud', ['#', 1]],
  ['/member marie d', ['/', 1]],
])('after %j the menu offers %j', (before, expected) => {
  const known = { ...data, members: members.map(({ userId: id, name }) => ({ id, name })) }
  // Takes the first reading that offers anything and keeps its trigger with the number of entries.
  // For "/tas" no command is complete, so the plain "/" reading counts and finds one.
  const shown = readTyped(before)
    .map((typed) => [typed.trigger, itemsFor(typed, known, text).length] as const)
    .find(([, count]) => count > 0)
  expect(shown ?? null).toEqual(expected)
})

/**
 * The text goes in through showText, which starts an empty box afresh, so it can't be undone by
 * the tests.
 */
function open(words = '') {
  const shown = createStore<ShowToken>((token) => ({ label: token, hue: 'blue' }))
  const extensions = [Document, Paragraph, Text, HardBreak, UndoRedo, createTokenNode(shown)]
  const editor = new Editor({ element: document.createElement('div'), extensions })
  showText(editor, words)
  return { editor, shown }
}

it('undoes a mention alone, and shows its name when it comes', () => {
  const { editor, shown } = open('Hello @Ma')
  editor.commands.setTextSelection(7)
  editor.commands.setContent('Hello @Ma')
  editor.commands.setTextSelection(10)
  insertToken(editor, '@Marie-Durand', 3)
  editor.commands.insertContent('look!')
  expect(serializeComposer(editor)).toBe('Hello @Marie-Durand look!')
  editor.commands.undo()
  expect(serializeComposer(editor)).toBe('Hello @Marie-Durand ')
  editor.commands.undo()
  expect(serializeComposer(editor)).toBe('Hello ')
  editor.commands.redo()
  // Only the drawn label changes here; the stored token remains what is serialized.
  shown.set(() => () => ({ label: 'Marie', hue: 'blue' as const }))
  expect(editor.view.dom.textContent).toBe('Hello Marie ')
  expect(removeTokenBeforeCaret(editor)).toBe(true)
  expect(serializeComposer(editor)).toBe('Hello ')
  expect(removeTokenBeforeCaret(editor)).toBe(false)
})

it('keeps lines and mentions apart, and forgets what was sent', () => {
  const { editor } = open('one\ntwo #task:42 three')
  expect(serializeComposer(editor)).toBe('one\ntwo #task:42 three')
  // The space between a mention and the next word may be deleted; the mention stays one.
  editor.commands.setTextSelection(10)
  // "one" starts at 1, the break is at 4, "two " starts at 5 and the token takes 9 to 10, so this
  // removes the blank behind it. Serializing puts one back to keep the token from merging with
  // "three".
  editor.commands.deleteRange({ from: 10, to: 11 })
  expect(serializeComposer(editor)).toBe('one\ntwo #task:42 three')
  // A message that could not be sent comes back before what was typed since; the caret stays there.
  showText(editor, '')
  editor.commands.insertContent('later')
  editor.commands.setTextSelection(3)
  // The old document has size 7 with the caret at 3, so 4 lie behind it. The new size is 13, and
  // 13 - 4 = 9 is again the place after "la".
  showText(editor, 'first\nlater')
  editor.commands.insertContent('!')
  expect(serializeComposer(editor)).toBe('first\nla!ter')
  showText(editor, '')
  editor.commands.undo()
  expect(serializeComposer(editor)).toBe('')
})
