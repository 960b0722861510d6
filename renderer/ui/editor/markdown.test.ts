/*
 * Checks that markdown survives the way into the editor's document and back. The cases run through
 * open, which pairs a document with the writer that tracks it: an untouched document must give
 * back the same letters, and one rebuilt from JSON must still look the same as HTML. The last test
 * joins random cases, edits them at random and compares what the document says with what its
 * written markdown says when read again.
 */
import { getSchema } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { EditorState } from '@tiptap/pm/state'
import { expect, it } from 'vitest'
import { blocksOf } from '../markdown/document/blocks.ts'
import { saysSame } from '../markdown/document/compare.ts'
import type { EditorNode } from '../markdown/document/node.ts'
import { openMarkdown } from '../markdown/document/stored-markdown.ts'
import { renderMarkdownToHtml } from '../markdown/to-html.ts'
import { editorExtensions } from './extensions.ts'
import { CASES } from './markdown-cases.ts'

/**
 * The tests need no editor on a page: the schema is enough to build, change and check documents.
 */
const schema = getSchema(editorExtensions({ editable: true, placeholder: '' }))

function open(markdown: string) {
  const { nodes, track } = openMarkdown(markdown)
  // Markdown without blocks gets an empty paragraph, as the document must hold at least one block.
  const doc = schema.nodeFromJSON({ type: 'doc', content: nodes.length > 0 ? nodes : [{ type: 'paragraph' }] })
  // Building from JSON does not prove that the content fits the schema; check throws where it does
  // not.
  doc.check()
  return { doc, write: track(doc) }
}

/** What people see of a text, whatever blank lines its lists have. */
function shown(markdown: string) {
  // The content of a template stays inert, so images and scripts in a case are neither loaded nor
  // run.
  const template = document.createElement('template')
  template.innerHTML = renderMarkdownToHtml(markdown)
  for (const paragraph of template.content.querySelectorAll('li > p')) paragraph.replaceWith(...paragraph.childNodes)
  return template.innerHTML
    .replace(/<!--.*?-->/gs, '')
    .replace(/\s+/g, ' ')
    .replace(/> | </g, (sign) => sign.trim())
}

it.each(Object.entries(CASES))('%s stays to the letter', (_, markdown) => {
  const untouched = open(markdown)
  expect(untouched.write(untouched.doc)).toBe(markdown)

  // A word elsewhere changes that word only.
  const { doc, write } = open(`${markdown}\n\nFin`)
  const { tr } = EditorState.create({ doc })
  // The size counts the closing edge of the last paragraph, so one less is the place right behind
  // "Fin".
  expect(write(tr.insertText('x', doc.content.size - 1).doc)).toBe(`${markdown}\n\nFinx`)
})

it.each(Object.entries(CASES))('%s says the same when every block is written anew', (_, markdown) => {
  const { doc, write } = open(markdown)
  // The way through JSON makes new node objects, so the writer cannot recognise a block as the one
  // it tracked.
  expect(shown(write(schema.nodeFromJSON(doc.toJSON())))).toBe(shown(markdown))
})

it('keeps what nobody sees, and the line ends of other systems', () => {
  const defined = '[a]: https://a.test'
  const { doc, write } = open(defined)
  const { tr } = EditorState.create({ doc })
  expect(write(doc)).toBe(defined)
  expect(write(tr.insertText('x', 1).doc)).toBe(`x\n\n${defined}`)

  const foreign = open('- a\r\n- b\r\n\r\nc')
  expect(foreign.write(foreign.doc)).toBe('- a\r\n- b\r\n\r\nc')
  const change = EditorState.create({ doc: foreign.doc }).tr.insertText('!', foreign.doc.content.size - 1)
  expect(foreign.write(change.doc)).toBe('- a\r\n- b\r\n\r\nc!')
})

/** Numbers that look random and are the same every time. */
function createDice(seed: number) {
  let state = seed
  return (sides: number) => {
    // The product stays below 2^53, so the arithmetic is exact. From seed 99 the first state is
    // 1,663,893, and a throw with three sides gives 0.
    state = (state * 16_807) % 2_147_483_647
    return state % sides
  }
}
/**
 * The bar separates the pieces, so the bar itself has to be added at the end.
 */
const BITS =
  String.raw`*|_x_|1. |- |# |a < b|${'`'}|[x](y)|« é » :| |  |\|>|~~|&amp;|***|https://a.test|!|---|+|<b>|mot|[ ] |=|[1]|😀`
    .split('|')
    .concat('|')

/** One change that a person could make, somewhere in the text. */
function edit(doc: Node, dice: (sides: number) => number): Node {
  // Collects the caret positions in text outside code blocks. A paragraph at 0 that holds "ab"
  // gives 1, 2 and 3.
  const places: number[] = []
  doc.descendants((node, at) => {
    if (node.isTextblock && node.type.name !== 'codeBlock')
      for (let offset = 0; offset <= node.content.size; offset++) places.push(at + 1 + offset)
  })
  if (places.length === 0) return doc
  const at = places[dice(places.length)]!
  // Covers one to six positions but stays in the same block; at the end of a block the range is
  // empty.
  const end = Math.min(doc.resolve(at).end(), at + 1 + dice(6))
  const { tr } = EditorState.create({ doc })
  const kind = dice(7)
  try {
    if (kind < 3) tr.insertText(BITS[dice(BITS.length)]!, at)
    else if (kind === 3) tr.addMark(at, end, schema.marks[['bold', 'italic', 'strike', 'code'][dice(4)]!]!.create())
    else if (kind === 4) tr.split(at)
    else if (kind === 5) tr.delete(at, end)
    else tr.delete(doc.resolve(at).before(1), doc.resolve(at).after(1))
  } catch {
    // A change that does not fit at this place counts as none, and the transaction is dropped.
    return doc
  }
  return tr.doc
}
const said = (doc: Node) => (doc.toJSON() as EditorNode).content?.flatMap(blocksOf) ?? []

it('loses nothing, whatever is changed where', () => {
  const dice = createDice(99)
  const texts = Object.values(CASES).filter((markdown) => !markdown.startsWith('---'))
  // The dice carry on from run to run, so a failing run comes back only together with those before
  // it.
  for (let run = 0; run < Number(process.env['RUNS'] ?? 300); run++) {
    const markdown = Array.from({ length: 3 }, () => texts[dice(texts.length)]).join('\n\n')
    const { doc, write } = open(markdown)
    let now = doc
    // A throw of 0 to 2 makes one to three edits, each on the result of the one before.
    for (let times = dice(3); times >= 0; times--) now = edit(now, dice)
    const written = write(now)
    const [before, after] = [said(now), said(open(written).doc)]
    if (!saysSame(before, after)) expect.soft(after, `${run}: ${JSON.stringify(written)}`).toEqual(before)
  }
})
