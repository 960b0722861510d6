import type { Editor } from '@tiptap/core'
import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { expect, it, vi } from 'vitest'
import { loadTexts, text } from '../../core/i18n.ts'
import type { EditorNode } from '../markdown/document/node.ts'
import LoadedEditor from './Editor.tsx'
import { imageCommand, matchingCommands, SLASH_COMMANDS } from './menus/blocks.ts'
import { getPastedImageFiles } from './pasted-images.ts'
import { convertToParagraph } from './toolbar/formats.ts'
import { LinkForm } from './toolbar/LinkForm.tsx'
import type { RichTextEditorProps } from './types.ts'

await loadTexts('editor')

function open(content: string, props: Partial<RichTextEditorProps> = {}) {
  const opened: { editor?: Editor; address?: string } = {}
  const onChange = vi.fn<NonNullable<RichTextEditorProps['onChange']>>()
  function Address() {
    opened.address = useLocation().pathname + useLocation().search
    return null
  }
  render(
    <MemoryRouter initialEntries={['/o/acme/w/main']}>
      <LoadedEditor
        content={content}
        contentFormat="markdown"
        onChange={onChange}
        onEditorReady={(editor) => {
          opened.editor = editor
        }}
        {...props}
      />
      <Address />
    </MemoryRouter>,
  )
  return { editor: opened.editor!, onChange, address: () => opened.address }
}
const doc = (...content: object[]) => JSON.stringify({ type: 'doc', content })
const paragraph = (words: string, marks: object[] = []) => ({
  type: 'paragraph',
  content: [{ type: 'text', text: words, marks }],
})

it('says nothing of a text that is only looked at', () => {
  const { editor, onChange } = open('- [x] done')
  act(() => void editor.chain().focus('end').selectAll().run())
  expect(onChange).not.toHaveBeenCalled()
  act(() => void editor.commands.insertContentAt(4, '!'))
  expect(onChange.mock.lastCall![0].markdown()).toBe('- [x] d!one')
})

it.each([
  ['a node', doc(paragraph('kept'), { type: 'poll', content: [{ type: 'text', text: 'When?' }] })],
  ['a mark', doc(paragraph('kept', [{ type: 'glow' }]))],
  ['an attribute', doc({ ...paragraph('kept'), attrs: { side: 'left' } })],
])('shows a text with %s that it does not know, and lets nobody overwrite it', (_, content) => {
  open(content, { contentFormat: 'tiptap_json' })
  expect(screen.getByText('kept')).toBeTruthy()
  expect(screen.getByText(text('editor.unknownPart'))).toBeTruthy()
  expect(document.querySelector('[contenteditable]')).toBeNull()
})

it('gives back a stored document with its change', () => {
  const { editor, onChange } = open(
    doc({ type: 'heading', attrs: { level: 5 }, content: [{ type: 'text', text: 'a' }] }),
    {
      contentFormat: 'tiptap_json',
    },
  )
  act(() => void editor.commands.insertContentAt(2, 'b'))
  const { json, markdown } = onChange.mock.lastCall![0]
  const { type, content } = JSON.parse(json()) as EditorNode
  expect([type, content![0]]).toEqual([
    'doc',
    { type: 'heading', attrs: { level: 5 }, content: [{ type: 'text', text: 'ab' }] },
  ])
  expect(markdown()).toBe('##### ab')
})

it('asks before it fetches a picture from elsewhere, and takes no script for a link', () => {
  const { editor } = open('![a](https://a.test/x.png)\n\nbefore ![b](https://b.test/y.png) after')
  expect([...document.querySelectorAll('.md-held-image')].map((held) => held.textContent)).toEqual([
    text('markdown.showImage', { host: 'a.test' }),
    text('markdown.showImage', { host: 'b.test' }),
  ])
  expect(document.querySelector('.ProseMirror img[src]')).toBeNull()
  act(() => (document.querySelector('.md-held-image') as HTMLElement).click())
  expect(document.querySelector('.ProseMirror img')?.getAttribute('src')).toBe('https://a.test/x.png')
  expect(editor.chain().selectAll().setLink({ href: 'javascript:alert(1)' }).run()).toBe(false)
})

it('turns a bold heading into plain words', () => {
  const { editor, onChange } = open('# **a** b')
  act(() => void editor.commands.setTextSelection(2))
  act(() => void convertToParagraph(editor))
  expect(onChange.mock.lastCall![0].markdown()).toBe('a b')
})

it.each([
  ['selected words', { from: 1, to: 4 }, 'a.test', '[see](https://a.test) it'],
  ['no words, which writes the address', { from: 7, to: 7 }, 'a.test', 'see it[a.test](https://a.test)'],
  ['no words, unless it runs code', { from: 7, to: 7 }, 'javascript:alert(1)', undefined],
])('gives a link to %s', (_, selection, address, markdown) => {
  const { editor, onChange } = open('see it')
  act(() => void editor.commands.setTextSelection(selection))
  render(<LinkForm editor={editor} applyLabel="OK" onClose={() => {}} />)
  fireEvent.change(screen.getByLabelText(text('editorToolbar.linkUrl')), { target: { value: address } })
  act(() => screen.getByRole('button', { name: 'OK' }).click())
  expect(onChange.mock.lastCall?.[0].markdown()).toBe(markdown)
  expect(screen.queryByRole('alert') !== null).toBe(markdown === undefined)
})

it('follows what a read-only text names', async () => {
  const load = vi.fn(async () => ({ tasks: [{ id: 'c', title: 'Card', projectId: 'p' }] }))
  const link = { type: 'link', attrs: { href: '#task:c' } }
  const { address } = open(doc(paragraph('see', [link])), {
    contentFormat: 'tiptap_json',
    editable: false,
    mentions: { data: {}, load },
  })
  await act(async () => screen.getByText('see').click())
  expect(address()).toBe('/o/acme/w/main/projects/p?card=c')
})

it.each([
  ['hea', ['heading1', 'heading2', 'heading3']],
  ['tab', ['table', 'toc']],
  ['PUCES', ['bulletList']],
  ['api', []],
  ['visuel', ['image']],
])('finds blocks by %s', (query, names) => {
  const found = matchingCommands([...SLASH_COMMANDS, imageCommand(() => {})], query, text)
  expect(found.map(({ titleKey }) => titleKey)).toEqual(names.map((name) => `slashCommand.${name}.title`))
})

it('takes a pasted picture only where no words are pasted with it', () => {
  const file = new File(['x'], 'x.png', { type: 'image/png' })
  const clipboard = (words: string) =>
    ({
      getData: () => words,
      items: [
        { kind: 'string', type: 'text/plain' },
        { kind: 'file', type: 'image/png', getAsFile: () => file },
        { kind: 'file', type: 'text/csv', getAsFile: () => new File([], 'x.csv') },
      ],
    }) as unknown as DataTransfer
  expect(getPastedImageFiles(clipboard(' '))).toEqual([file])
  expect(getPastedImageFiles(clipboard('words'))).toEqual([])
  expect(getPastedImageFiles(null)).toEqual([])
})
