import createSanitizer from 'dompurify'
import { parser } from './parser.ts'

/** A text whose signs are nested deeper than the parser can follow shows as it was written. */
function parse(markdown: string): string {
  try {
    return parser.parse(markdown) as string
  } catch {
    const plain = document.createElement('pre')
    plain.textContent = markdown
    return plain.outerHTML
  }
}

/** One of our own: hooks would reach everybody who uses the shared one. */
const sanitizer = createSanitizer(window)

const KEPT_CLASS = /^(?:md-[a-z-]+|language-[\w-]+)$/
/** Attributes besides an image's own address that make the page fetch something. */
const FETCHING = new Set(['srcset', 'poster', 'background'])
/** What a drawing refers to must stand in it, and neither quotes nor escapes may hide that it does not. */
const ELSEWHERE = /[\\'"]|url\((?!\s*#)/i

function leadsElsewhere(element: Element, name: string, value: string) {
  if (FETCHING.has(name)) return true
  if (name === 'src') return element.tagName !== 'IMG'
  // The page takes every click on a link; no other element may lead away from it.
  if (name === 'href' || name === 'xlink:href') return element.tagName !== 'A' && !value.startsWith('#')
  return element instanceof SVGElement && ELSEWHERE.test(value)
}

sanitizer.addHook('uponSanitizeAttribute', (element, attribute) => {
  const { attrName, attrValue } = attribute
  if (attrName === 'class') {
    attribute.attrValue = attrValue
      .split(/\s+/)
      .filter((name) => KEPT_CLASS.test(name))
      .join(' ')
    attribute.keepAttr = attribute.attrValue !== ''
  } else if (leadsElsewhere(element, attrName, attrValue)) attribute.keepAttr = false
})
sanitizer.addHook('afterSanitizeAttributes', (element) => {
  if (element.tagName === 'INPUT' && element.getAttribute('type') !== 'checkbox') element.remove()
})

const SANITIZED = {
  FORBID_TAGS: ['form', 'button', 'select', 'textarea', 'style', 'dialog'],
  // A label could press a control of the page, and a reference is the page's own word on what stands there.
  FORBID_ATTR: ['style', 'for', 'data-quillon-reference'],
}

/**
 * Markdown as safe HTML. `finish` may change it once it is clean: elements that are rebuilt before would bring what is
 * hidden in them into the page.
 */
export function renderMarkdownToHtml(markdown: string, finish?: (fragment: DocumentFragment) => void): string {
  const template = document.createElement('template')
  // Reading clean HTML once more could make something else of it, so whoever finishes it gets the elements.
  template.content.append(sanitizer.sanitize(parse(markdown), { ...SANITIZED, RETURN_DOM_FRAGMENT: true }) ?? '')
  for (const table of template.content.querySelectorAll('table')) {
    const frame = document.createElement('div')
    frame.className = 'md-table-wrap'
    table.replaceWith(frame)
    frame.append(table)
  }
  finish?.(template.content)
  return template.innerHTML
}
