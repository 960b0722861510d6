import { isPellGuideIntent, PELL_GUIDE_SCREENS, type PellGuideScreen } from '../../../../api/pell-guide.ts'
import { extractNumberedChoices } from '../../../missions/public.ts'
import { chipFromReplyLabel, inferChipsFromSteps } from './chip-rules.ts'
import { actionChip, linkChip, mergePellChips, normalizeChipLabel, type PellChip } from './chip.ts'

export const isPellLinkDestination = (value: unknown): value is PellGuideScreen =>
  (PELL_GUIDE_SCREENS as readonly unknown[]).includes(value)

/** How agents write a chip into their text: `[[link: team | Open the team]]`. */
const PELL_CHIP_PATTERN = /\[\[(action|link|reply)\s*:\s*([^\]|]+)(?:\|([^\]]+))?\]\]/gi

function chipOf(kind: string, id: string, label: string | undefined): PellChip | undefined {
  const named = label ? { label } : {}
  if (kind === 'action' && isPellGuideIntent(id)) return { ...actionChip(id), ...named }
  if (kind === 'link' && isPellLinkDestination(id)) return { ...linkChip(id), ...named }
  const said = label || id
  return kind === 'reply' && said
    ? { id: `reply:${normalizeChipLabel(said) || id}`, kind: 'reply', label: said }
    : undefined
}

/** A text without its markup, and the chips that this asked for. */
function parsePellChipMarkup(text: string): { body: string; chips: PellChip[] } {
  const chips = [...text.matchAll(PELL_CHIP_PATTERN)].flatMap(
    ([, kind = '', id = '', label]) => chipOf(kind, id.trim(), label?.trim()) ?? [],
  )
  const body = text
    .replaceAll(PELL_CHIP_PATTERN, '\n')
    .replaceAll(/\n{3,}/g, '\n\n')
    .trim()
  return { body, chips }
}

/** Chips show plain words. */
const withoutMarks = (words: string) =>
  words
    .replaceAll(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replaceAll(/\*\*|__|`/g, '')
    .trim()

/** What an agent's message says, all of it, and what can be pressed below it. */
export function splitPellMessageChips(text: string): { body: string; chips: PellChip[] } {
  const said = text.trim()
  if (!said) return { body: text, chips: [] }
  const { body, chips } = parsePellChipMarkup(said)
  const choices = extractNumberedChoices(body).choices.map((choice, at): PellChip => {
    const label = withoutMarks(choice)
    return chipFromReplyLabel(label) ?? { id: `reply:n${at + 1}`, kind: 'reply', label }
  })
  return { body, chips: mergePellChips(chips, inferChipsFromSteps(said), choices) }
}
