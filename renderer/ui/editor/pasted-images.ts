/** The pictures that a paste brings. A browser may offer each as a file and once more as an item. */
export function imagesIn(clipboard: DataTransfer | null): File[] {
  const isImage = ({ type }: { type: string }) => type.startsWith('image/')
  const files = [...(clipboard?.files ?? [])].filter(isImage)
  if (files.length) return files
  const items = [...(clipboard?.items ?? [])].filter((item) => item.kind === 'file' && isImage(item))
  return items.flatMap((item) => item.getAsFile() ?? [])
}

/** For a text. Where there are words beside the pictures, the words are meant. */
export const getPastedImageFiles = (clipboard: DataTransfer | null): File[] =>
  clipboard?.getData('text/plain').trim() ? [] : imagesIn(clipboard)
