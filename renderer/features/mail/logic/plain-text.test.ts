/*
 * Sends text full of markup through the escaping and the markdown renderer together, then inspects
 * the parsed page.
 */
import { expect, test } from 'vitest'
import { renderMarkdownToHtml } from '../../../ui/markdown/to-html.ts'
import { plainTextAsMarkdown } from './plain-text.ts'

test('a stranger’s text shows to the letter', () => {
  const text =
    'From: Eve\n\n![x](https://evil.test/p.png) [a](https://evil.test)\n- [ ] pay\n# big <b>b</b>\nhttps://evil.test'
  const html = renderMarkdownToHtml(plainTextAsMarkdown(text))
  const page = new DOMParser().parseFromString(html, 'text/html')
  expect(page.querySelector('a, img, input, h1, b, li')).toBeNull()
  // The blank line splits paragraphs; the second has four lines, hence three breaks.
  expect(page.querySelectorAll('br')).toHaveLength(3)
  expect(page.body.textContent?.replaceAll(/\s/g, '')).toBe(text.replaceAll(/\s/g, ''))
})
