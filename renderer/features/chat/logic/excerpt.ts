/** A text as one short line. */
export function chatExcerpt(text: string, most = 96): string {
  const line = (text ?? '').replaceAll(/\s+/g, ' ').trim()
  return line.length <= most ? line : `${line.slice(0, most - 1).trim()}…`
}
