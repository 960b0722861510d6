import { text } from '../../core/i18n.ts'

const HEADINGS = 'h1, h2, h3, h4, h5, h6'
const levelOf = (heading: Element) => Number(heading.getAttribute('data-md-heading-level') ?? heading.tagName.slice(1))

/** Fills the tables of contents, which the editor stores as an empty box. */
export function fillContents(fragment: DocumentFragment) {
  const headings = [...fragment.querySelectorAll(HEADINGS)]
  for (const box of fragment.querySelectorAll<HTMLElement>('div[data-type="toc"]')) {
    const most = Number(box.dataset['maxLevel']) || 3
    const list = document.createElement('ul')
    for (const [at, heading] of headings.entries()) {
      if (levelOf(heading) > most) continue
      const entry = document.createElement('li')
      entry.textContent = heading.textContent
      entry.style.marginLeft = `${(levelOf(heading) - 1) * 16}px`
      entry.setAttribute('role', 'link')
      entry.tabIndex = 0
      entry.dataset['heading'] = String(at)
      list.append(entry)
    }
    const title = document.createElement('strong')
    title.textContent = text('markdown.contents')
    box.className = 'md-contents'
    box.replaceChildren(title, list)
  }
}

/** Shows the heading that an entry of a table of contents stands for; false for any other element. */
export function openHeading(container: HTMLElement, target: Element): boolean {
  const at = target.closest<HTMLElement>('.md-contents [data-heading]')?.dataset['heading']
  const heading = at && container.querySelectorAll(HEADINGS)[Number(at)]
  if (heading) showHeading(heading)
  return Boolean(heading)
}

const SHOWN = 1200
const FADING = 300

/** Brings a heading into view and marks it for a moment. */
export function showHeading(heading: Element) {
  const marked = { backgroundColor: 'var(--quillon-press)', boxShadow: '-3px 0 0 var(--quillon-accent)' }
  const plain = { backgroundColor: 'transparent', boxShadow: '0 0 0 transparent' }
  const duration = SHOWN + 2 * FADING
  heading.animate(
    [plain, { ...marked, offset: FADING / duration }, { ...marked, offset: 1 - FADING / duration }, plain],
    { duration },
  )
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
  void heading.scrollIntoView({ block: 'center', behavior: isCalm ? 'auto' : 'smooth' })
}
