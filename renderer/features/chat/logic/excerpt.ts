/** A text as one short line. */
export function chatExcerpt(text: string, most = 96): string {
  // Of megabytes only the beginning is looked at.
  const line = (text ?? '')
    .slice(0, most * 20)
    .replaceAll(/\s+/g, ' ')
    .trim()
  return line.length <= most ? line : `${line.slice(0, most - 1).trim()}…`
}
