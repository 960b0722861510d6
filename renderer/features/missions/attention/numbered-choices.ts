const [LEAST, MOST] = [2, 6]
const LONGEST = 72

/** What an agent's question says, and the answers that it offers as a numbered list. */
export interface NumberedChoices {
  body: string
  choices: string[]
}

const cleanChoice = (text: string) => {
  const choice = text
    .replaceAll(/\s+/g, ' ')
    .trim()
    .replace(/[.,;:]+$/, '')
    .trim()
  return choice.charAt(0).toUpperCase() + choice.slice(1)
}

/** The first sentence, and what comes after it. */
function splitSentence(text: string): [first: string, rest: string] {
  const end = /^(.*?\S)[.!]\s+(?=[A-ZÀ-ÖØ-Þ])/.exec(text)
  return end ? [end[1]!.trim(), text.slice(end[0].length).trim()] : [text.trim(), '']
}

/** Clean answers, or none when one of them can't be one. A numbered question is no answer. */
function finalizeChoices(items: readonly string[]): string[] {
  const choices = items.map(cleanChoice)
  const isSound = choices.every(
    (choice) => choice.length >= 2 && choice.length <= LONGEST && !/^\d+$/.test(choice) && !choice.endsWith('?'),
  )
  const isDistinct = new Set(choices.map((choice) => choice.toLowerCase())).size === choices.length
  return choices.length >= LEAST && choices.length <= MOST && isSound && isDistinct ? choices : []
}

const joined = (parts: readonly string[], glue: string) => parts.filter(Boolean).join(glue).trim()

/** One answer on each line. */
function fromLines(text: string): NumberedChoices | null {
  const lines = text.split('\n')
  let start = 0
  let items: string[] = []
  for (const [at, line] of lines.entries()) {
    const [, number, item] = /^\s*(\d+)[.)]\s+(\S.*)$/.exec(line) ?? []
    if (item && Number(number) === items.length + 1) {
      if (!items.length) start = at
      items.push(item)
      if (items.length === MOST) break
    } else if (!item && items.length >= LEAST) break
    else if (item && Number(number) === 1) [start, items] = [at, [item]]
    else items = []
  }
  if (!items.length) return null
  const [last, rest] = splitSentence(items.at(-1)!)
  const choices = finalizeChoices(items.with(-1, last))
  if (!choices.length) return null
  const body = [...lines.slice(0, start), ...(rest ? [rest] : []), ...lines.slice(start + items.length)]
  return { choices, body: body.join('\n').trim() }
}

/** All of them in one running text. */
function fromSentence(text: string): NumberedChoices | null {
  const begin = /(?:^|[.:!?]\s+)(?=\d+[.)]\s+\S)/.exec(text)
  if (!begin) return null
  const pieces = text.slice(begin.index + begin[0].length).split(/\s+(?=\d+[.)]\s+\S)/)
  const items: string[] = []
  for (const piece of pieces) {
    const [, number, item] = /^(\d+)[.)]\s+([\s\S]+)$/.exec(piece) ?? []
    if (!item || Number(number) !== items.length + 1) break
    items.push(item)
  }
  if (items.length < LEAST) return null
  const [last, rest] = splitSentence(items.at(-1)!)
  const choices = finalizeChoices(items.with(-1, last))
  if (!choices.length) return null
  // The sentence before the list keeps its mark, except for a colon that led to it.
  const mark = begin[0].trim().replace(':', '')
  const lead = (text.slice(0, begin.index) + mark).replace(/[:–—-]\s*$/, '').trim()
  const tail = joined([rest, pieces.slice(items.length).join(' ')], ' ')
  return { choices, body: joined([lead, tail], '\n\n') }
}

/** Parts the answers that a text numbers from the text itself. Nothing that it says is lost. */
export function extractNumberedChoices(text: string): NumberedChoices {
  const said = text.trim()
  return (said && (fromLines(said) ?? fromSentence(said))) || { body: text, choices: [] }
}
