/** The palette opens on its keys alone, wherever they come from. */
export const openPalette = () =>
  void document.dispatchEvent(new KeyboardEvent('keydown', { key: 'k', metaKey: true, bubbles: true }))
