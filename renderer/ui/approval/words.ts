/** Agents like to end their words with what they hand to the tool. That is shown from the input, not from them. */
const withoutInput = (description: string) => (description.split('{', 1)[0] ?? '').trimEnd().replace(/:$/, '').trimEnd()

interface Said {
  description?: string | null
  reasonSummary?: string | null
  input?: unknown
}

/** All that an agent says about its proposal, each thing once. */
export function wordsOf({ description, reasonSummary, input }: Said): string {
  const isKnown = input !== null && input !== undefined
  const said = description?.trim() ?? ''
  const words = [isKnown ? withoutInput(said) : said, reasonSummary?.trim() ?? ''].filter(Boolean)
  return [...new Set(words)].join('\n').replaceAll(/\n\s*\n+/g, '\n')
}
