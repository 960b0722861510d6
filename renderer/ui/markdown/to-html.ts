import createSanitizer from 'dompurify'
import { Marked } from 'marked'

const parser = new Marked({ gfm: true, breaks: true, async: false })

/** One of our own: hooks would reach everybody who uses the shared one. */
const sanitizer = createSanitizer(window)

const KEPT_CLASS = /^(?:md-[a-z-]+|language-[\w-]+)$/
/** Attributes besides an image's own address that make the page fetch something. */
const FETCHING = new Set(['srcset', 'poster', 'background'])
const LINKS = new Set(['A', 'AREA'])

function isFetchedElsewhere(element: Element, name: string, value: string) {
  if (FETCHING.has(name)) return true
  if (name === 'src') return element.tagName !== 'IMG'
  // What a drawing refers to must stand in it.
  if (name === 'href' || name === 'xlink:href') return !LINKS.has(element.tagName) && !value.startsWith('#')
  return /url\(\s*['"]?(?!['"#\s])/i.test(value)
}

sanitizer.addHook('uponSanitizeAttribute', (element, attribute) => {
  const { attrName, attrValue } = attribute
  if (attrName === 'class') {
    attribute.attrValue = attrValue
      .split(/\s+/)
      .filter((name) => KEPT_CLASS.test(name))
      .join(' ')
    attribute.keepAttr = attribute.attrValue !== ''
  } else if (isFetchedElsewhere(element, attrName, attrValue)) attribute.keepAttr = false
})
sanitizer.addHook('afterSanitizeAttributes', (element) => {
  if (element.tagName === 'INPUT' && element.getAttribute('type') !== 'checkbox') element.remove()
})

const SANITIZED = {
  FORBID_TAGS: ['form', 'button', 'select', 'textarea', 'style'],
  FORBID_ATTR: ['style'],
}

/** Markdown as safe HTML. `process` may change what was parsed, before it is cleaned. */
export function renderMarkdownToHtml(markdown: string, process?: (fragment: DocumentFragment) => void): string {
  const template = document.createElement('template')
  template.innerHTML = parser.parse(markdown) as string
  for (const table of template.content.querySelectorAll('table')) {
    const frame = document.createElement('div')
    frame.className = 'md-table-wrap'
    table.replaceWith(frame)
    frame.append(table)
  }
  process?.(template.content)
  return sanitizer.sanitize(template.innerHTML, SANITIZED)
}
