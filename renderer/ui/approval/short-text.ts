export const collapseSpaces = (text: string) => text.trim().replaceAll(/\s+/g, ' ')

/** Never longer than `max`, and cut between two words unless that would cost too much of it. */
export function truncateAtWord(text: string, max: number): string {
  if (text.length <= max) return text
  const head = text.slice(0, max - 1)
  const space = head.lastIndexOf(' ')
  return `${space > max * 0.55 ? head.slice(0, space) : head}…`
}

/** One line of plain words. */
export const stripProposalMarkdown = (text: string) =>
  collapseSpaces(
    text
      .replaceAll('\r\n', '\n')
      .replaceAll(/```[\s\S]*?```/g, ' ')
      .replaceAll(/`([^`\n]+)`/g, '$1')
      .replaceAll(/^#{1,6}\s+/gm, '')
      .replaceAll(/^[=-]{2,}[ \t]*$/gm, '')
      .replaceAll(/\*\*([^*]+)\*\*/g, '$1')
      .replaceAll(/__([^_]+)__/g, '$1')
      .replaceAll(/\*([^*\n]+)\*/g, '$1')
      .replaceAll(/\b_([^_\n]+)_\b/g, '$1')
      .replaceAll(/\[([^[\]]+)\]\([^()]*\)/g, '$1')
      .replaceAll(/<[^<>]+>/g, ' '),
  )
