/** The pictures of a paste. Where there are words beside them, the words are meant. */
export function getPastedImageFiles(clipboard: DataTransfer | null): File[] {
  if (!clipboard || clipboard.getData('text/plain').trim()) return []
  return [...clipboard.items].flatMap((item) => {
    const file = item.kind === 'file' && item.type.startsWith('image/') ? item.getAsFile() : null
    return file ? [file] : []
  })
}
