import { cleanup, configure } from '@testing-library/react'
import { afterEach, expect } from 'vitest'
import type { Feature } from '../../renderer/core/features.ts'
import { i18nReady, loadTexts } from '../../renderer/core/i18n.ts'

// jsdom has no layout: what the controls ask of it gets a harmless answer.
Element.prototype.scrollIntoView ??= () => {}
Element.prototype.checkVisibility ??= () => true
Element.prototype.animate ??= () => ({}) as Animation
window.matchMedia ??= (query: string) =>
  ({ matches: false, media: query, addEventListener() {}, removeEventListener() {} }) as unknown as MediaQueryList

// Lists draw only the rows in sight: theirs get 600 px, and a row that is measured 40.
const height = {
  configurable: true,
  get(this: Element) {
    return this.matches('.quillon-rows') ? 600 : this.matches('.quillon-row') ? 40 : 0
  },
}
Object.defineProperties(HTMLElement.prototype, { clientHeight: height, offsetHeight: height })
Element.prototype.scrollTo ??= function scrollTo(this: Element, place?: ScrollToOptions | number) {
  if (typeof place === 'object' && place.top !== undefined) this.scrollTop = place.top
}
window.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
}

// A busy machine is slow, not wrong.
configure({ asyncUtilTimeout: 10_000 })

await i18nReady
// A feature's texts load with its screens, which a test draws by itself.
const [, feature] = /\/renderer\/(?:features|ui)\/([^/]+)\//.exec(expect.getState().testPath ?? '') ?? []
if (feature) {
  const { default: offers } = await import(`../../renderer/features/${feature}/index.ts`).catch(() => ({ default: {} }))
  await Promise.all([feature, ...((offers as Feature).texts ?? [])].map(loadTexts))
}
afterEach(cleanup)

// Nothing is laid out here, so nothing lies under the pointer.
document.elementFromPoint ??= () => null
