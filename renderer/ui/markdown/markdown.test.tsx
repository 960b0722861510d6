/*
 * Checks the way from markdown text to something clickable: file paths are found in plain text,
 * markdown becomes sanitized HTML, and links are mapped to paths inside the program. These groups
 * call the functions directly and compare exact results, two of them under a time limit. The last
 * group renders the component and tries clicks and keys, mostly through `show`, which supplies the
 * router and the notification context.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { NotificationProvider } from '../../contexts/notifications.tsx'
import { CLOUD_API_BASE_URL, PUBLIC_APP_ORIGIN } from '../../core/cloud-address.ts'
import { toInternalAppPath } from './app-links.ts'
import { isFileReference, normalizeFileReferencePath, splitFileReferences } from './file-references.ts'
import { OPEN_FILE_EVENT, registerFileViewer } from './file-viewer.ts'
import { MarkdownRenderer } from './MarkdownRenderer.tsx'
import { renderMarkdownToHtml } from './to-html.ts'

const references = (text: string) => splitFileReferences(text).flatMap((piece) => (piece.isReference ? piece.text : []))

describe('file references', () => {
  // An unknown ending counts when a directory stands before it: `srv/app/main.unknown` is found,
  // `run.unknown` is not. The leading slash of `/srv` stays outside the match, while a line,
  // column or `#L3-L9` suffix stays in it.
  it.each([
    ['see src/search/index.ts:42:7 (new)', ['src/search/index.ts:42:7']],
    ['/srv/app/main.unknown and notes.md', ['srv/app/main.unknown', 'notes.md']],
    ['run.unknown, Dockerfile, ../../etc/passwd.txt', []],
    ['[authorized-repo]/src/a.ts#L3-L9', ['[authorized-repo]/src/a.ts#L3-L9']],
  ])('in %j', (text, found) => {
    expect(references(text)).toEqual(found)
  })

  it('are bare paths in the end', () => {
    expect(normalizeFileReferencePath('`[authorized-repo]/@/src/a%20b.ts#L3-9`')).toBe('src/a b.ts')
    expect([isFileReference('Dockerfile'), isFileReference('https://a.test/b.ts')]).toEqual([true, false])
    // 258 characters of directories and 4 of file name make 262, refused although the form is that
    // of a path.
    expect(isFileReference(`${'a/'.repeat(129)}b.ts`)).toBe(false)
  })

  it('take no time to find in hostile texts', () => {
    const start = performance.now()
    // Each piece is repeated to about 500,000 characters, where `repeat` drops the fraction:
    // 166,666 times for `../`. The limit of one second holds for all nine runs together.
    for (const piece of ['a', 'a/', 'a.', '../', 'a ', 'a/a ', './@/', '[authorized-repo]/', `${'a'.repeat(1999)} `])
      references(piece.repeat(500_000 / piece.length))
    expect(performance.now() - start).toBeLessThan(1000)
  })
})

describe('the HTML', () => {
  // The row with `u\72l` needs `String.raw`: an ordinary template literal does not allow that
  // escape, and the backslash itself must reach the sanitizer, which drops the attribute for it.
  // `url(#a)` stays because it points into the same drawing.
  it.each([
    ['<img src=x onerror=alert(1)><script>alert(1)</script>', '<p><img src="x"></p>'],
    ['<p class="a md-note language-ts" style="color:red">x</p>', '<p class="md-note language-ts">x</p>'],
    ['<p class="fixed">x</p>', '<p>x</p>'],
    ['<input type="text"><button>x</button>', '<p>x</p>'],
    ['<video poster="https://a.test/p" src="https://a.test/v"></video>', '<p><video></video></p>'],
    ['<svg><image href="https://a.test/p"></image></svg>', '<p><svg><image></image></svg></p>'],
    ['<svg><rect mask="url(https://a.test/m)"></rect></svg>', '<p><svg><rect></rect></svg></p>'],
    [String.raw`<svg><rect fill="u\72l(https://a.test/m)"></rect></svg>`, '<p><svg><rect></rect></svg></p>'],
    [`<svg><rect mask="image-set('https://a.test/m' 1x)"></rect></svg>`, '<p><svg><rect></rect></svg></p>'],
    ['<svg><rect fill="url(#a)"></rect></svg>', '<p><svg><rect fill="url(#a)"></rect></svg></p>'],
    ['<map><area href="https://a.test/"></map>', '<p><map><area></map></p>'],
    ['<label for="a">x</label>', '<p><label>x</label></p>'],
    ['<dialog open>x</dialog>', 'x'],
    [`<b data-quillon-reference='{"kind":"card"}'>x</b>`, '<p><b>x</b></p>'],
  ])('of %s is safe, and fetches nothing', (markdown, html) => {
    expect(renderMarkdownToHtml(markdown).trim()).toBe(html)
  })

  it('of hostile texts takes no time, and no text is too much', () => {
    const start = performance.now()
    // 45,000 characters in one paragraph exceed the 5000 up to which emphasis is looked for, so
    // the signs stay text.
    for (const sign of ['*a ', '_a ', '~a ']) renderMarkdownToHtml(sign.repeat(15_000))
    // Words of 80,000 or 160,000 characters without a blank are taken as text in one step by the
    // parser's `inlineText`.
    for (const word of ['*_', 'http', 'a@']) renderMarkdownToHtml(word.repeat(40_000))
    expect(performance.now() - start).toBeLessThan(3000)
    // So many nested quotes make the parser throw; the text then comes back as written, escaped in
    // a `pre`.
    expect(renderMarkdownToHtml('>'.repeat(50_000))).toContain('&gt;&gt;')
  })

  it('keeps a signed address in brackets a link', () => {
    expect(renderMarkdownToHtml(`(https://a.test/?key=${'k'.repeat(1500)} )`)).toContain('<a href="https://a.test/')
  })

  it('keeps task lists, line breaks and framed tables', () => {
    const html = renderMarkdownToHtml('- [x] done\n\na\nb\n\n| a |\n|---|\n| 1 |')
    expect(html).toContain('type="checkbox"')
    expect(html).toContain('a<br>b')
    expect(html).toContain('<div class="md-table-wrap"><table>')
  })
})

// URL parsers read `%2e%2e` as `..` too, so `/o/acme/w/%2e%2e/settings` would end at
// `/o/acme/settings`. Both spellings give null, not the resolved path.
it.each([
  ['/o/acme/w/main/team?x#y', '/o/acme/w/main/team?x#y'],
  [`${PUBLIC_APP_ORIGIN}/o/acme/w/main`, '/o/acme/w/main'],
  ['/o/acme/w/main/../../../../super-admin', null],
  ['/o/acme/w/%2e%2e/settings', null],
  ['/o/acme/settings', null],
  ['https://elsewhere.test/o/acme/w/main', null],
  ['javascript:alert(1)', null],
])('the link %s leads to %s', (link, path) => {
  expect(toInternalAppPath(link)).toBe(path)
})

describe('on the screen', () => {
  it('only endless words are in the font for code', () => {
    const { container } = render(<MarkdownRenderer content={`See this:\n\n${'*_'.repeat(3000)}\n\nThat was all.`} />)
    const fonts = [...container.querySelectorAll('p')].map((line) => line.querySelector('.font-mono') !== null)
    expect(fonts).toEqual([false, true, false])
  })

  it('boxes of tasks are named by their words, and no column head is empty', () => {
    const { container } = render(<MarkdownRenderer content={'- [x] ship it\n\n|  | Price |\n|---|---|\n| A | 1 |'} />)
    expect(screen.getByRole('checkbox', { name: /ship it/ })).toBeTruthy()
    expect([...container.querySelectorAll('th')].map((head) => head.textContent)).toEqual(['Price'])
  })

  const Address = () => <output>{useLocation().pathname}</output>
  const show = (content: string, props: object = {}) =>
    render(
      <MemoryRouter>
        <NotificationProvider>
          <MarkdownRenderer content={content} {...props} />
          <Address />
        </NotificationProvider>
      </MemoryRouter>,
    )
  afterEach(() => vi.restoreAllMocks())

  it('links lead into the program, out of it, or to a file', () => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null)
    show('[in](/o/acme/w/main/team) [out](https://a.test/) [file](src/a.ts)')
    fireEvent.click(screen.getByText('in'))
    expect(screen.getByRole('status').textContent).toBe('/o/acme/w/main/team')
    fireEvent.click(screen.getByText('out'))
    expect(open).toHaveBeenCalledWith('https://a.test/', '_blank', 'noopener,noreferrer')

    const opened = vi.fn()
    window.addEventListener(OPEN_FILE_EVENT, opened, { once: true })
    // Without a registered viewer, `openFileInViewer` sends no event. The count lives in the
    // module, so it is taken back before other tests run.
    const unregister = registerFileViewer()
    fireEvent.click(screen.getByText('file'))
    unregister()
    expect((opened.mock.calls[0]![0] as CustomEvent).detail).toEqual({ path: 'src/a.ts' })
  })

  it('file references work with the keyboard, and headings stand below those of the screen', () => {
    const onFileLink = vi.fn()
    show('# Title\n\nsee src/a.ts:3', { onFileLink, headingOffset: 2 })
    fireEvent.keyDown(screen.getByRole('link'), { key: 'Enter' })
    expect(onFileLink).toHaveBeenCalledWith('src/a.ts', 'src/a.ts:3')
    expect(screen.getByRole('heading', { level: 3 }).getAttribute('data-md-heading-level')).toBe('1')

    // Nesting decides, not the written number: the first `##` becomes 2 + 1 = 3 and `####` below
    // it 2 + 2 = 4. The later `##` and `#` each empty the stack first, so both become 3.
    const { container } = show('## Why\n\n#### Money\n\n## What\n\n# All', { headingOffset: 2 })
    const levels = [...container.querySelectorAll('h1, h2, h3, h4, h5, h6')].map(({ tagName }) => tagName)
    expect(levels).toEqual(['H3', 'H4', 'H3', 'H3'])
  })

  it('images from elsewhere wait for a click that names their host', () => {
    const own = `${CLOUD_API_BASE_URL}/media/1`
    // In this template literal `/\\c.test` means `/\c.test`, and browsers take two leading slashes
    // of either kind as the start of a host.
    const { container } = show(`![a](https://a.test/x?secret) ![b](//b.test/y) ![c](${own})\n\n<img src="/\\c.test/z">`)
    const sources = () => [...container.querySelectorAll('img')].map(({ src }) => src)
    expect(sources()).toEqual([own])
    fireEvent.click(screen.getByRole('button', { name: /a\.test/ }))
    // Consent holds for one address: its image returns to its place before `own`, while `b.test`
    // still waits.
    expect(sources()).toEqual(['https://a.test/x?secret', own])
    expect(screen.getByRole('button', { name: /b\.test/ })).toBeTruthy()
    // The packaged page is a file, and such an address would be one too.
    expect(screen.getByRole('button', { name: /c\.test/ }).dataset['image']).toBe('https://c.test/z')
  })
})
