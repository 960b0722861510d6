/*
 * Runs the guided conversation as a small state machine without memory of its own.
 * `firstPellGuideTurn` opens a flow, and `advancePellGuide` takes the flow, the step and the
 * answers so far, finds the next turn through `afterChoice` or `afterWords`, and adds what was
 * learned. `buildPellGuideMetadata` then packs turn and answers for a message, in the shape that
 * `readPellGuideState` reads back, so the caller can hand them in again with the next answer. Most
 * turns are built once at load and handed out by reference: change none of them in place.
 */
import { PELL_GUIDE_KIND, type PellGuideIntent } from '../../../../api/pell-guide.ts'
import type { TextKey, TextValues } from '../../../../core/texts.ts'
import { actionChip, linkChip, type PellChip } from './chip.ts'
import type { PellGuideAnswers, PellGuideChoice, PellGuideMessageMetadata } from './guide-turn.ts'
import { extractProjectFromBrief } from './project-brief.ts'

/** What Pell says next. */
export interface PellGuideTurn {
  /**
   * Together with the flow, the key under which the answer to this turn is looked up. Renaming one
   * means renaming its `case` too.
   */
  step: string
  bodyKey: TextKey
  bodyParams?: TextValues
  choices: PellGuideChoice[]
  assistChips: PellChip[]
  waitForText: boolean
  launchWizard: boolean
  done: boolean
}

/** What somebody answered: one of the choices, or words. */
interface Answer {
  choiceId?: string
  text?: string
}

/**
 * No `case` follows on the step `ready`, so `advancePellGuide` would answer this id with
 * `pell.guide.unavailable`. Whoever handles the choice has to catch it first.
 */
export const LAUNCH_WIZARD = 'launch_wizard'

/**
 * `more` is spread last, so it wins over the quiet defaults.
 */
const turn = (step: string, bodyKey: TextKey, more: Partial<PellGuideTurn> = {}): PellGuideTurn => ({
  step,
  bodyKey,
  choices: [],
  assistChips: [],
  waitForText: false,
  launchWizard: false,
  done: false,
  ...more,
})

const TO_PROJECT = [actionChip('create_first_project'), linkChip('new-project')]
const [TO_TEAM, TO_PREFERENCES] = [linkChip('team'), linkChip('preferences')]

/**
 * Label keys grow out of the question's own key: `product` under `pell.guide.create.kind` becomes
 * `pell.guide.create.kind.product`. `other` is added here with one label for all questions, so it
 * doesn't belong in `ids`.
 */
const question = (step: string, bodyKey: TextKey, ids: readonly string[]) =>
  turn(step, bodyKey, {
    choices: [
      ...ids.map((id) => ({ id, labelKey: `${bodyKey}.${id}` })),
      { id: 'other', labelKey: 'pell.guide.other' },
    ],
  })

const askInWords = (step: string, bodyKey: TextKey) => turn(step, bodyKey, { waitForText: true })
const last = (step: string, bodyKey: TextKey, assistChips: PellChip[]) =>
  turn(step, bodyKey, { assistChips, done: true })

const KIND = question('kind', 'pell.guide.create.kind', ['product', 'research', 'ops'])
const FOCUS = question('focus', 'pell.guide.refine.focus', ['nav', 'language', 'autonomy'])
const TOPIC = question('topic', 'pell.guide.discover.topic', ['home', 'project', 'agents'])
const BRIEF = askInWords('brief', 'pell.guide.create.brief')

/** What follows on each answer of a first question; `other` asks for words. */
const REFINED: Record<string, PellGuideTurn> = {
  nav: last('ack_nav', 'pell.guide.refine.ack.nav', [TO_PREFERENCES]),
  language: last('ack_language', 'pell.guide.refine.ack.language', [TO_PREFERENCES]),
  autonomy: last('ack_autonomy', 'pell.guide.refine.ack.autonomy', [TO_TEAM, TO_PREFERENCES]),
  other: askInWords('focus_other', 'pell.guide.refine.focusOther'),
}
/**
 * The keys have to match the ids of `TOPIC` plus `other`; an id without an entry ends the guide as
 * unavailable.
 */
const EXPLAINED: Record<string, PellGuideTurn> = {
  home: last('explain_home', 'pell.guide.discover.explain.home', TO_PROJECT),
  project: last('explain_project', 'pell.guide.discover.explain.project', TO_PROJECT),
  agents: last('explain_agents', 'pell.guide.discover.explain.agents', [TO_TEAM]),
  other: askInWords('topic_other', 'pell.guide.discover.topicOther'),
}

export function firstPellGuideTurn(flow: PellGuideIntent): PellGuideTurn {
  if (flow === 'create_first_project') return KIND
  return flow === 'refine_configuration' ? FOCUS : TOPIC
}

const readyToCreate = ({ name, description }: { name: string; description: string }) =>
  turn('ready', 'pell.guide.create.ready', {
    bodyParams: { name, description },
    choices: [{ id: LAUNCH_WIZARD, labelKey: 'pell.guide.createProject' }],
    launchWizard: true,
  })

interface Step {
  turn: PellGuideTurn
  answers: PellGuideAnswers
}

function afterChoice(at: string, choiceId: string): { turn: PellGuideTurn | undefined; answers: PellGuideAnswers } {
  // `other` notes nothing yet: the answer is written by `afterWords`, once the words are there.
  const answer = (name: string) => (choiceId === 'other' ? {} : { [name]: choiceId })
  // A plain lookup would also find what objects inherit: `toString` would give a function instead
  // of a turn.
  const among = (turns: Record<string, PellGuideTurn>) => (Object.hasOwn(turns, choiceId) ? turns[choiceId] : undefined)
  switch (at) {
    case 'create_first_project kind':
      return {
        turn: choiceId === 'other' ? askInWords('kind_other', 'pell.guide.create.kindOther') : BRIEF,
        answers: answer('kind'),
      }
    case 'refine_configuration focus':
      return { turn: among(REFINED), answers: answer('focus') }
    case 'discover_quillon topic':
      return { turn: among(EXPLAINED), answers: answer('topic') }
    default:
      return { turn: undefined, answers: {} }
  }
}

function afterWords(at: string, said: string): { turn: PellGuideTurn | undefined; answers: PellGuideAnswers } {
  // For `kind` and the words "a blog" this gives `kind: 'other'` and `kindNote: 'a blog'`, so a
  // reader can tell free words from a listed choice.
  const noted = (name: string) => ({ [name]: 'other', [`${name}Note`]: said })
  switch (at) {
    case 'create_first_project kind_other':
      return { turn: BRIEF, answers: noted('kind') }
    case 'create_first_project brief': {
      // `Project` is the name when the brief gives none.
      const project = extractProjectFromBrief(said, 'Project')
      return {
        turn: readyToCreate(project),
        answers: { brief: said, projectName: project.name, projectDescription: project.description },
      }
    }
    case 'refine_configuration focus_other':
      return {
        turn: last('ack_other', 'pell.guide.refine.ack.other', [TO_PREFERENCES]),
        answers: noted('focus'),
      }
    case 'discover_quillon topic_other':
      return {
        turn: last('explain_other', 'pell.guide.discover.explain.other', TO_PROJECT),
        answers: noted('topic'),
      }
    default:
      return { turn: undefined, answers: {} }
  }
}

/** What follows on an answer. One that fits nowhere ends the guide. */
export function advancePellGuide(
  flow: PellGuideIntent,
  step: string,
  { choiceId, text = '' }: Answer,
  answers: PellGuideAnswers,
): Step {
  // For example `create_first_project brief`. The cases above compare this whole string, so one
  // step name can't be mistaken for that of another flow.
  const at = `${flow} ${step}`
  const said = text.trim()
  // A choice wins over words that come with it. Blank words count as no answer and end the guide.
  const next = choiceId ? afterChoice(at, choiceId) : said ? afterWords(at, said) : undefined
  // New answers replace old ones of the same name. Both branches copy, so the caller's object
  // stays as it was.
  return next?.turn
    ? { turn: next.turn, answers: { ...answers, ...next.answers } }
    : { turn: last(step, 'pell.guide.unavailable', []), answers: { ...answers } }
}

/**
 * The body's key and parameters are left out: they belong to the text of the message, not to the
 * state that is read back.
 */
export const buildPellGuideMetadata = (
  flow: PellGuideIntent,
  { step, choices, assistChips, waitForText, launchWizard, done }: PellGuideTurn,
  answers: PellGuideAnswers = {},
): PellGuideMessageMetadata => ({
  kind: PELL_GUIDE_KIND,
  flow,
  step,
  choices,
  assistChips,
  waitForText,
  launchWizard,
  done,
  answers,
})
