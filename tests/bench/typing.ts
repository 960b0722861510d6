import type { Locator } from 'playwright-core'

/** How long the page is busy with each letter that is typed into a field. */
export const typeInto = (field: Locator, words: string) =>
  field.evaluate(async (element: HTMLElement, letters) => {
    element.focus()
    const times: number[] = []
    for (const letter of letters) {
      await new Promise((done) => setTimeout(done, 100))
      const start = performance.now()
      document.execCommand('insertText', false, letter)
      await Promise.resolve()
      document.body.getBoundingClientRect()
      times.push(performance.now() - start)
    }
    return times
  }, words)
