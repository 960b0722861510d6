import createSanitizer from 'dompurify'
import { Marked, type Tokens } from 'marked'

/** Each sign of emphasis is compared with all that follows in its paragraph: in one as long, that takes seconds. */
const LONGEST_EMPHASIZED = 5000
/** In a word, each sign may begin an address of mail, for which the parser reads to the word's end. Keys are as long. */
const ENDLESS_WORD = /^[^\s\u3000-\uffff]{1000}/
/** A signed address can be as long, and stays a link. */
const UP_TO_ADDRESS = /^.[^\s\u3000-\uffff]*?(?=https?:\/\/|[\s\u3000-\uffff]|$)/

const skipIfLong = (rest: string, paragraph: string) =>
  paragraph.length > LONGEST_EMPHASIZED || ENDLESS_WORD.test(rest) ? undefined : false

function inlineText(rest: string): Tokens.Text | false {
  const raw = ENDLESS_WORD.test(rest) && UP_TO_ADDRESS.exec(rest)?.[0]
  return raw ? { type: 'text', raw, text: raw, escaped: false } : false
}

const parser = new Marked({
  gfm: true,
  breaks: true,
  async: false,
  tokenizer: { emStrong: skipIfLong, del: skipIfLong, inlineText },
})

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

/** Markdown as safe HTML. `process` may change what was parsed before it is cleaned, `finish` what is clean. */
export function renderMarkdownToHtml(
  markdown: string,
  process?: (fragment: DocumentFragment) => void,
  finish?: (fragment: DocumentFragment) => void,
): string {
  const template = document.createElement('template')
  template.innerHTML = parse(markdown)
  for (const table of template.content.querySelectorAll('table')) {
    const frame = document.createElement('div')
    frame.className = 'md-table-wrap'
    table.replaceWith(frame)
    frame.append(table)
  }
  process?.(template.content)
  // Reading clean HTML once more could make something else of it, so whoever finishes it gets the elements.
  const clean = sanitizer.sanitize(template.innerHTML, { ...SANITIZED, RETURN_DOM_FRAGMENT: true })
  template.content.replaceChildren(clean ?? '')
  finish?.(template.content)
  return template.innerHTML
}
