/*
 * Derives chips from plain text in French or English, in two ways. `chipFromReplyLabel` takes a
 * short offered answer, normalizes it and returns the chip of the first rule that fits.
 * `inferChipsFromSteps` takes a longer text as it was written, checks that it explains something,
 * and gathers the chips of every rule that fits.
 */
import { actionChip, linkChip, normalizeChipLabel, type PellChip } from './chip.ts'

const LONGEST_LABEL = 80
const SHORTEST_EXPLANATION = 32
const MOST_STEPS = 4

/**
 * Compared with the whole normalized label, so "other agents" isn't caught here.
 */
const SOMETHING_ELSE = ['autre', 'autre chose', 'something else', 'other']

/**
 * These label patterns have neither accents nor an `i` flag, so they count on `normalizeChipLabel`
 * having run first.
 */
const NEW_PROJECT =
  /(?:creer|creation|create|creating|premier|first).{0,40}(?:projet|project)|(?:projet|project).{0,24}(?:wizard|assistant)/
const PREFERENCES =
  /langue|language|interface|autonomie|autonomy|configuration|reglage|settings|preferences|sidebar|barre laterale/

/** The first that fits decides. */
const BY_LABEL: [RegExp, PellChip][] = [
  [NEW_PROJECT, actionChip('create_first_project')],
  [PREFERENCES, linkChip('preferences')],
  [/\b(?:agents?|assistants?|equipe|team)\b/, linkChip('team')],
  [/\b(?:accueil|home|dashboard)\b/, linkChip('home')],
  [/\b(?:knowledge|connaissance|documents?)\b/, linkChip('knowledge')],
  [/\b(?:pipelines?|workflows?)\b/, linkChip('pipelines')],
]

/** An offered answer that is better followed than sent: the chip that does it. */
export function chipFromReplyLabel(label: string): PellChip | undefined {
  const said = normalizeChipLabel(label)
  // Undefined means that no chip replaces the answer.
  if (!said || said.length > LONGEST_LABEL || SOMETHING_ELSE.includes(said)) return undefined
  // Order matters: "project assistant" fits both the first rule and the team rule, and gets the
  // project chip.
  return BY_LABEL.find(([words]) => words.test(said))?.[1]
}

/**
 * Tested on text that isn't normalized, hence the accented and plain spellings side by side.
 */
const EXPLAINS =
  /comment |how to|how do i|pour créer|pour creer|pour faire|pour ouvrir|follow these steps|étapes|etapes/i
/**
 * With `g`, `match` returns every numbered line instead of the first alone; `m` lets `^` match at
 * each line.
 */
const NUMBERED = /^[^\S\n]*\d+[.)]/gm

/**
 * Only the listed small words may stand between verb and noun: "create my first project" fits,
 * "create a small project" doesn't.
 */
const CREATES =
  /(?:créer|creer|create|creating)\s+(?:(?:un|le|mon|ton|a|the|my|your|first|premier|nouveau|new)\s+)*(?:projet|project)/i
/** `\b` takes an accented letter for the end of a word. */
const word = (words: string) => new RegExp(String.raw`(?<!\w)(?:${words})(?!\w)`, 'i')
const CARDS = word('cards?|cartes?|tâches?|taches?|tasks?')
/**
 * The lookahead keeps "tableau de bord", a dashboard, from passing for a board.
 */
const BOARD = word(String.raw`boards?|tableaux?(?!\s+de\s+bord)`)

const BY_STEP: [(text: string) => boolean, PellChip[]][] = [
  [(text) => CREATES.test(text), [actionChip('create_first_project'), linkChip('new-project')]],
  [(text) => CARDS.test(text) && BOARD.test(text), [actionChip('open_project')]],
  [(text) => word('agents?|assistants?|équipe|equipe|team').test(text), [linkChip('team')]],
  [
    (text) =>
      /langue|language|sidebar|barre latérale|barre laterale|préférence|preference|réglage|reglage|settings/i.test(
        text,
      ),
    [linkChip('preferences')],
  ],
  [(text) => /knowledge|connaissance|document/i.test(text), [linkChip('knowledge')]],
  [(text) => /pipeline|workflow/i.test(text), [linkChip('pipelines')]],
]

/** Where an explanation in steps leads to. */
export function inferChipsFromSteps(text: string): PellChip[] {
  const said = text.trim()
  if (said.length < SHORTEST_EXPLANATION) return []
  // Three numbered lines are enough by themselves; with fewer, one of the explaining phrases has
  // to occur.
  if ((said.match(NUMBERED) ?? []).length < 3 && !EXPLAINS.test(said)) return []
  // Rules earlier in the table win the four places. A text on creating a project, cards on a
  // board, the team and settings yields 2 + 1 + 1 + 1 chips, and the one for preferences falls
  // off.
  return BY_STEP.flatMap(([fits, chips]) => (fits(said) ? chips : [])).slice(0, MOST_STEPS)
}
