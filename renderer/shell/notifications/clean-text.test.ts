/*
 * Checks the cleaning functions with pairs of message and expected line, then with limits on
 * length, and finally with input built to make regular expressions backtrack.
 */
import { expect, it } from 'vitest'
import { cleanAttentionText, cleanNotificationText, stripMarkdown } from './clean-text.ts'

const json = (value: unknown) => JSON.stringify(value)

// Each row is a name, a message and the line expected. In the object without a title, cardId is
// dropped as an id and the other fields are joined. In the last cut-off input, the first line of
// content holds only a # and is skipped, so "Invoice 12" is taken from the second.
it.each<[string, unknown, string]>([
  ['no text', { title: 'x' }, ''],
  ['plain text', ' Ready  for review ', 'Ready for review'],
  ['markdown', '## **Done**\n- see [the *page*](https://x.test)\n- `a_b_c`', 'Done see the page a_b_c'],
  ['an object', json({ projectId: 'p', title: ' Invoice 12 ' }), 'Invoice 12'],
  ['an object in a text', json(json({ name: 'Invoice 12' })), 'Invoice 12'],
  ['an object without a title', json({ cardId: 'c', amount: 12, tags: ['a'] }), 'amount: 12 · tags: ["a"]'],
  ['an object that was cut off', '{"cardId":"c","subject":"Say \\"hi\\" to', 'Say "hi" to'],
  ['a tool with its input', `create_card: ${json({ title: 'Invoice 12' })}`, 'create_card: Invoice 12'],
  ['a tool with an input cut off', 'create_card: {"content":"# \\n# Invoice 12\\nmore', 'create_card: Invoice 12'],
  ['a text with a colon', 'Note: nothing to do', 'Note: nothing to do'],
])('reads %s', (_, message, line) => {
  expect(cleanNotificationText(message)).toBe(line)
})

it('cuts long texts, and leaves the verb of a tool out of what an agent asks for', () => {
  // The mark of the cut counts towards the limit: 9 letters and the ellipsis make 10.
  expect(cleanNotificationText('x'.repeat(500), 10)).toBe(`${'x'.repeat(9)}…`)
  expect(cleanAttentionText('Create card: Invoice 12')).toBe('Invoice 12')
  expect(cleanAttentionText('Which provider: A or B?')).toBe('Which provider: A or B?')
})

it('takes no time over hostile texts', () => {
  const start = performance.now()
  // Eight pieces in three shapes give 24 texts: bare, as a broken object, and as a broken object
  // behind a colon.
  for (const piece of ['**', '_a', '[', '![', '`', ' #', '"title":"\\', '- '])
    for (const text of [piece.repeat(50_000), `{${piece.repeat(50_000)}`, `x: {${piece.repeat(50_000)}`])
      cleanNotificationText(text)
  expect(performance.now() - start).toBeLessThan(2000)
  expect(stripMarkdown('* * *\n> quoted\n1. first')).toBe('quoted first')
})
