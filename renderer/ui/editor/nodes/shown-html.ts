import { loadApiImages } from '../../markdown/api-images.ts'
import { holdImages } from '../../markdown/images.ts'

/**
 * Shows HTML with pictures by the rules of every other text: those of the cloud are fetched with the session, those
 * from elsewhere wait for a click. Calling `end` releases them.
 */
export function createShownHtml(container: HTMLElement) {
  const allowed = new Set<string>()
  let release = () => {}
  let shown = ''
  const draw = () => {
    release()
    const template = document.createElement('template')
    template.innerHTML = shown
    holdImages(template.content, allowed)
    container.replaceChildren(template.content)
    release = loadApiImages(container)
  }
  const allow = (event: Event) => {
    const held = (event.target as Element).closest<HTMLElement>('.md-held-image')
    if (!held || (event instanceof KeyboardEvent && event.key !== 'Enter' && event.key !== ' ')) return
    event.preventDefault()
    event.stopPropagation()
    allowed.add(held.dataset['image']!)
    draw()
  }
  container.addEventListener('click', allow)
  container.addEventListener('keydown', allow)
  return {
    show(html: string) {
      if (html === shown) return
      shown = html
      draw()
    },
    end: () => release(),
  }
}
