/**
 * Words the palette and sidebar shortcuts for Apple platforms or others.
 */
const isMacPlatform = () => /Mac|iPhone|iPod|iPad/i.test(navigator.platform)

export const paletteShortcutLabel = () => (isMacPlatform() ? '⌘K' : 'Ctrl+K')
export const sidebarShortcutLabel = () => (isMacPlatform() ? '⌘B' : 'Ctrl+B')
