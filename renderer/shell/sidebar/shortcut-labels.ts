const isMac = () => /Mac|iPhone|iPod|iPad/i.test(navigator.platform)

export const paletteShortcutLabel = () => (isMac() ? '⌘K' : 'Ctrl+K')
export const sidebarShortcutLabel = () => (isMac() ? '⌘B' : 'Ctrl+B')
