/** What Markdown writes around words; a line says it without. */
const withoutMarks = (text: string) =>
  text
    .replaceAll(/^[ \t]*(?:[-*+]|#{1,6}|>)[ \t]+/gm, '')
    .replaceAll(/\[([^\]\n]*)\]\([^)\n]*\)/g, '$1')
    .replaceAll(/(\*\*|__|`)([^\n]+?)\1(?!\.?\w)/g, '$2')

/** A text as one short line. */
export function chatExcerpt(text: string, most = 96): string {
  // Of megabytes only the beginning is looked at.
  const line = withoutMarks((text ?? '').slice(0, most * 20))
    .replaceAll(/\s+/g, ' ')
    .trim()
  return line.length <= most ? line : `${line.slice(0, most - 1).trim()}…`
}
