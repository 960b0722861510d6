import { isFileReference, normalizeFileReferencePath, splitFileReferences } from './file-references.ts'

function mark(element: Element) {
  element.classList.add('md-file-ref')
  element.setAttribute('role', 'link')
  element.setAttribute('tabindex', '0')
  element.setAttribute('data-file-path', normalizeFileReferencePath(element.textContent))
}

const NEVER_SCANNED = 'pre, code, a, script, style, textarea, svg, math'

function textsIn(fragment: DocumentFragment) {
  const walker = document.createTreeWalker(fragment, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  return texts.filter(({ parentElement }) => !parentElement?.closest(NEVER_SCANNED))
}

/** Makes the file paths of a text something to click on. */
export function markFileReferences(fragment: DocumentFragment) {
  for (const code of fragment.querySelectorAll('code'))
    if (!code.childElementCount && !code.closest('pre, svg, math') && isFileReference(code.textContent)) mark(code)

  for (const node of textsIn(fragment)) {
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

/** Lowers the headings, so that a text fits below the heading of its screen. */
export function shiftHeadingLevels(fragment: DocumentFragment, offset: number) {
  for (const heading of fragment.querySelectorAll('h1, h2, h3, h4, h5, h6')) {
    const level = Number(heading.tagName.slice(1))
    const lowered = document.createElement(`h${Math.min(6, level + offset)}`)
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
