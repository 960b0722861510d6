/*
 * Checks how files are read: the language found from a path, the highlighting, and the overlay's
 * place above a card.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { Modal } from '../../../ui/Modal.tsx'
import { FileContentOverlay } from './FileContentOverlay.tsx'
import { highlightCode } from './highlight.ts'
import { languageForPath } from './languages.ts'

// Covers whole names without an extension, a path with backslashes, and names that tell nothing
// and give `undefined`.
it.each([
  ['docs/guide/intro.md', 'markdown'],
  ['Dockerfile', 'dockerfile'],
  ['ops\\build.dockerfile', 'dockerfile'],
  ['Makefile', 'makefile'],
  ['.env', 'bash'],
  ['README', undefined],
  ['data.xyz', undefined],
])('knows the language of %s', (path, language) => {
  expect(languageForPath(path)).toBe(language)
})

it('keeps every letter in its line, in what runs over several too', () => {
  const code = 'const a = `one\n\n  two ${b} <b>`\n/* three\n four */'
  const lines = highlightCode(code, 'typescript')
  expect(lines.map((pieces) => pieces.map(({ text }) => text).join('')).join('\n')).toBe(code)
  expect(lines[3]![0]).toMatchObject({ text: '/* three', look: 'hljs-comment' })
  expect(highlightCode('no language knows this', undefined)).toHaveLength(1)
})

it('closes the file by Escape, and not what lies below it', async () => {
  const [closeCard, closeFile] = [vi.fn(), vi.fn()]
  const card = (file?: ReactNode) => (
    <Modal isOpen title="A card" onClose={closeCard}>
      {file}
    </Modal>
  )
  // The card opens first and the file after it, so that the file is the upper layer when Escape is
  // pressed.
  const { rerender } = render(card())
  rerender(card(<FileContentOverlay path="src/a.ts" file={{ is: 'failed' }} onClose={closeFile} />))
  await screen.findByRole('dialog', { name: 'src/a.ts' })
  await userEvent.keyboard('{Escape}')
  expect([closeFile.mock.calls.length, closeCard.mock.calls.length]).toEqual([1, 0])
})
