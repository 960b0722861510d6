/*
 * Checks editorJsonToMarkdown on small documents built by hand. The table of cases compares the
 * markdown letter by letter, the next test renders it to HTML to see that marks and blocks survive
 * being read back, and the last sets a time limit. They all go through convert, which wraps the
 * blocks in a document and passes it on as JSON text.
 */
import { expect, it } from 'vitest'
import type { EditorNode } from './document/node.ts'
import { editorJsonToMarkdown } from './editor-json.ts'
import { renderMarkdownToHtml } from './to-html.ts'

/**
 * Strings stand for text nodes without marks, which keeps the cases below short.
 */
const node = (
  type: string,
  content: (EditorNode | string)[] = [],
  attrs: Record<string, unknown> = {},
): EditorNode => ({
  type,
  attrs,
  content: content.map((child) => (typeof child === 'string' ? { type: 'text', text: child } : child)),
})
const p = (...content: (EditorNode | string)[]) => node('paragraph', content)
const marked = (text: string, type: string, attrs = {}): EditorNode => ({
  type: 'text',
  text,
  marks: [{ type, attrs }],
})
const convert = (...content: EditorNode[]) => editorJsonToMarkdown(JSON.stringify(node('doc', content)))

// Empty paragraphs leave no gap behind, a heading of level 9 is held to six signs, and one without
// a level gets one. The merged cell spans two columns, so its row is filled up with an empty cell.
it.each<[string, EditorNode[], string]>([
  ['blocks', [node('heading', ['Title'], { level: 2 }), p(), p('Text ')], '## Title\n\nText'],
  ['strange headings', [node('heading', [], { level: 9 }), node('heading', ['x'])], '######\n\n# x'],
  [
    'numbers',
    [node('orderedList', [node('listItem', [p('a')]), node('listItem', [p('b')])], { start: 3 })],
    '3. a\n4. b',
  ],
  [
    'tasks',
    [node('taskList', [node('taskItem', [p('a')], { checked: true }), node('taskItem', [p('b')])])],
    '- [x] a\n- [ ] b',
  ],
  ['quotes', [node('blockquote', [p('a'), p('b')])], '> a\n>\n> b'],
  ['code', [node('codeBlock', ['a *b*'], { language: 'ts' }), node('horizontalRule')], '```ts\na *b*\n```\n\n---'],
  [
    'tables, with the text of merged cells in the first',
    [
      node('table', [
        node('tableRow', [node('tableHeader', [p('a')]), node('tableHeader', [p('b')], { align: 'right' })]),
        node('tableRow', [node('tableCell', [p('1'), p('2|3')], { colspan: 2 })]),
      ]),
    ],
    String.raw`| a | b |
| --- | --: |
| 1<br>2\|3 | |`,
  ],
  [
    'pictures',
    [node('image', [], { src: 'https://a.test/x y.png', alt: 'a]b' })],
    String.raw`![a\]b](<https://a.test/x y.png>)`,
  ],
  ['unknown things', [node('callout', [p('a'), p('b')]), node('widget', ['c'])], 'a\n\nb\n\nc'],
  ['nothing', [p(), p()], ''],
])('writes %s', (_, content, markdown) => {
  expect(convert(...content)).toBe(markdown)
})

it('is read back as it was', () => {
  const markdown = convert(
    p(
      '2 * 3 * 4 [x] ',
      marked('bold ', 'bold'),
      marked('a_b', 'code'),
      ' ',
      marked('here', 'link', { href: 'https://a.test' }),
    ),
    p('- no list', node('hardBreak'), 'next'),
    node('bulletList', [node('listItem', [p('a'), node('bulletList', [node('listItem', [p('b')])])])]),
  )
  // Line ends are taken out, so the comparison rests on tags and words alone.
  const html = renderMarkdownToHtml(markdown).replaceAll('\n', '')
  expect(html).toBe(
    '<p>2 * 3 * 4 [x] <strong>bold</strong> <code>a_b</code> <a href="https://a.test">here</a></p>' +
      '<p>- no list<br>next</p><ul><li>a<ul><li>b</li></ul></li></ul>',
  )
})

it('takes no time for a hostile document', () => {
  // Writing also reads the result back, up to three times with growing care, so the limit covers
  // the parser too. Only the time is checked, not the text.
  const start = performance.now()
  convert(p('['.repeat(100_000)))
  expect(performance.now() - start).toBeLessThan(1000)
})
