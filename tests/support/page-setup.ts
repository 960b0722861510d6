import { cleanup, configure } from '@testing-library/react'
import { afterEach } from 'vitest'
import { i18nReady } from '../../renderer/core/i18n.ts'

// jsdom has no layout: what the controls ask of it gets a harmless answer.
Element.prototype.scrollIntoView ??= () => {}
Element.prototype.checkVisibility ??= () => true
window.matchMedia ??= (query: string) =>
  ({ matches: false, media: query, addEventListener() {}, removeEventListener() {} }) as unknown as MediaQueryList
window.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
}

// A busy machine is slow, not wrong.
configure({ asyncUtilTimeout: 10_000 })

await i18nReady
afterEach(cleanup)
