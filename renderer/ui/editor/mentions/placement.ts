const MARGIN = 8

interface Box {
  anchor: { top: number; left: number; lineHeight?: number | undefined }
  /** What the menu takes when it is drawn; undefined before. */
  drawn?: { width: number; height: number } | undefined
  count: number
  window: { innerWidth: number; innerHeight: number }
}

/** Below the line that is written, or above it where the window ends. */
export function placeMentionMenu({ anchor, drawn, count, window: { innerWidth, innerHeight } }: Box) {
  const maxHeight = Math.max(160, Math.min(384, innerHeight - 2 * MARGIN))
  const width = Math.max(drawn?.width ?? 0, Math.min(352, innerWidth - 2 * MARGIN))
  const height = Math.min(drawn?.height ?? count * 40 + 36, maxHeight)
  const inside = (at: number, size: number, all: number) =>
    Math.min(Math.max(at, MARGIN), Math.max(MARGIN, all - size - MARGIN))
  const top =
    anchor.top + height <= innerHeight - MARGIN
      ? anchor.top
      : anchor.top - height - Math.max(12, (anchor.lineHeight ?? 0) + 8)
  return { left: inside(anchor.left, width, innerWidth), top: inside(top, height, innerHeight), maxHeight }
}
