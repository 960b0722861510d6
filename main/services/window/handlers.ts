import type { Handlers } from '../../handlers.ts'

export const windowHandlers = {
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
} satisfies Handlers
