import { text } from '../../core/i18n.ts'
import { isNativeShell, toApiRelativePath } from './api-images.ts'

/** The address that an image is fetched from. Without a scheme, the page's own would hold: that of files, perhaps. */
const sourceOf = (image: HTMLImageElement) =>
  (image.getAttribute('src') ?? '').replace(/[\t\r\n]/g, '').replace(/^\s*[\\/]{2}/, 'https://')

/** The host of an image that lies elsewhere; undefined for one that is part of the page or of the text. */
function foreignHost(source: string): string | undefined {
  if (!URL.canParse(source, location.href)) return undefined
  const { protocol, origin, host } = new URL(source, location.href)
  const isOwn = (/^https?:$/.test(protocol) && origin === location.origin) || toApiRelativePath(source) !== null
  return isOwn || protocol === 'data:' || protocol === 'blob:' || !host ? undefined : host
}

/**
 * An address can carry what an agent has read to somebody else, as soon as the image is fetched. So an image from
 * elsewhere waits until the person has seen whose it is. Those of our cloud are fetched with the session.
 */
export function holdImages(fragment: DocumentFragment, allowed: ReadonlySet<string>) {
  // Only what is written here counts as held.
  for (const element of fragment.querySelectorAll('[data-image], [data-api-image]')) {
    element.removeAttribute('data-image')
    element.removeAttribute('data-api-image')
  }
  for (const image of fragment.querySelectorAll('img')) {
    const source = sourceOf(image)
    const apiPath = isNativeShell() ? toApiRelativePath(source) : null
    const host = foreignHost(source)
    if (apiPath) {
      image.removeAttribute('src')
      image.dataset['apiImage'] = apiPath
    } else if (host && !allowed.has(source)) {
      const held = document.createElement('span')
      held.className = 'md-held-image'
      held.setAttribute('role', 'button')
      held.tabIndex = 0
      held.dataset['image'] = source
      held.textContent = text('markdown.showImage', { host })
      image.replaceWith(held)
    } else if (host) {
      image.src = source
      image.referrerPolicy = 'no-referrer'
    }
  }
}
