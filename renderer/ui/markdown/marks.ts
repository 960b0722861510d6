import { text } from '../../core/i18n.ts'
import { fontFor } from '../approval/letters.ts'
import { isFileReference, normalizeFileReferencePath, splitFileReferences } from './file-references.ts'

function mark(element: Element) {
  element.classList.add('md-file-ref')
  element.setAttribute('role', 'link')
  element.setAttribute('tabindex', '0')
  element.setAttribute('data-file-path', normalizeFileReferencePath(element.textContent))
}

const NEVER_SCANNED = 'pre, code, a, script, style, textarea, svg, math'

function textsIn(fragment: DocumentFragment, except: string) {
  const walker = document.createTreeWalker(fragment, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  return texts.filter(({ parentElement }) => !parentElement?.closest(except))
}

/** Makes the file paths of a text something to click on. */
export function markFileReferences(fragment: DocumentFragment) {
  for (const code of fragment.querySelectorAll('code'))
    if (!code.childElementCount && !code.closest('pre, svg, math') && isFileReference(code.textContent)) mark(code)

  for (const node of textsIn(fragment, NEVER_SCANNED)) {
    const pieces = splitFileReferences(node.data)
    if (!pieces.some(({ isReference }) => isReference)) continue
    node.replaceWith(
      ...pieces.map(({ text, isReference }) => {
        if (!isReference) return text
        const code = document.createElement('code')
        code.textContent = text
        mark(code)
        return code
      }),
    )
  }
}

/** Endless words get the font in which they can be broken into lines at once. */
export function calmEndlessWords(fragment: DocumentFragment) {
  for (const node of textsIn(fragment, 'pre, code, svg, math')) {
    const font = fontFor(node.data)
    if (!font) continue
    const words = document.createElement('span')
    words.className = font
    node.replaceWith(words)
    words.append(node)
  }
}

/** Lowers the headings, so that a text fits below the heading of its screen, whichever level it begins with. */
export function shiftHeadingLevels(fragment: DocumentFragment, offset: number) {
  /** The written levels of the headings under which this one stands. */
  const above: number[] = []
  for (const heading of fragment.querySelectorAll('h1, h2, h3, h4, h5, h6')) {
    const level = Number(heading.tagName.slice(1))
    while (above.length && above.at(-1)! >= level) above.pop()
    above.push(level)
    const lowered = document.createElement(`h${Math.min(6, offset + above.length)}`)
    for (const { name, value } of heading.attributes) lowered.setAttribute(name, value)
    lowered.setAttribute('data-md-heading-level', String(level))
    lowered.append(...heading.childNodes)
    heading.replaceWith(lowered)
  }
}

/** Wide code and tables scroll in a box of their own, which the keyboard has to reach. */
export function makeReachable(fragment: DocumentFragment) {
  for (const box of fragment.querySelectorAll('pre, .md-table-wrap')) box.setAttribute('tabindex', '0')
}

/** Says what each box is about: its words stand beside it, not in a label. */
export function nameBoxes(fragment: DocumentFragment) {
  for (const box of fragment.querySelectorAll('input[type="checkbox"]')) {
    const words = box.closest('li')?.cloneNode(true) as Element | undefined
    for (const below of words?.querySelectorAll('ul, ol') ?? []) below.remove()
    box.setAttribute('aria-label', text('markdown.done', { task: words?.textContent.trim() ?? '' }))
  }
}

/** A head without words names nothing: it is a cell like any other. */
export function dropEmptyHeads(fragment: DocumentFragment) {
  for (const head of fragment.querySelectorAll('th')) {
    if (head.textContent.trim() || head.querySelector('img')) continue
    const cell = document.createElement('td')
    for (const { name, value } of head.attributes) cell.setAttribute(name, value)
    cell.append(...head.childNodes)
    head.replaceWith(cell)
  }
}
