/*
 * Remembers which pages hold a recording and carries out a page's requests on its window.
 * 'window.holdRecording' feeds the record that isRecording() reads; without a window the other
 * requests do nothing.
 */
import type { Handlers, Page } from '../../handlers.ts'

/** The pages that record a meeting. One that goes away records no more. */
export function createRecordingWatch() {
  const pages = new Map<Page, () => void>()
  const end = (page: Page) => {
    // Takes back the listener for the page's going away, then forgets the page.
    pages.get(page)?.()
    pages.delete(page)
  }
  return {
    isRecording: () => pages.size > 0,
    hold(page: Page, isRecording: boolean) {
      // First, so a page that reports twice does not leave two listeners.
      end(page)
      if (isRecording)
        pages.set(
          page,
          page.onGone(() => pages.delete(page)),
        )
    },
  }
}

export const windowHandlers = (recordings: ReturnType<typeof createRecordingWatch>) =>
  ({
    'window.minimize': (_, { window }) => window?.minimize(),
    'window.close': (_, { window }) => window?.close(),
    'window.isMaximized': (_, { window }) => window?.isMaximized() ?? false,
    'window.toggleMaximize'(_, { window }) {
      if (!window) return false
      const maximize = !window.isMaximized()
      if (maximize) window.maximize()
      else window.unmaximize()
      return maximize
    },
    'window.holdRecording': ([isRecording], page) => recordings.hold(page, isRecording === true),
  }) satisfies Handlers
