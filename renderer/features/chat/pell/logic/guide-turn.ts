/*
 * Defines what a guide stores in a message and reads it back from data of unknown shape.
 * `readPellGuideState` refuses the whole only when kind, flow or step don't fit. Everything else
 * is mended piece by piece: unfit choices, chips and answers drop out, and a flag counts only when
 * it is exactly `true`.
 */
import { isPellGuideIntent, PELL_GUIDE_KIND, type PellGuideIntent } from '../../../../api/pell-guide.ts'
import { fieldsIn, textIn } from '../../logic/open-object.ts'
import { actionChip, linkChip, type PellChip } from './chip.ts'
import { isPellLinkDestination } from './message-chips.ts'

export interface PellGuideChoice {
  id: string
  labelKey: string
}

export type PellGuideAnswers = Readonly<Record<string, string>>

/** What a message of a guide says about itself: the conversation is the only memory that a guide has. */
export interface PellGuideMessageMetadata {
  kind: typeof PELL_GUIDE_KIND
  flow: PellGuideIntent
  step: string
  choices: PellGuideChoice[]
  assistChips: PellChip[]
  /** Expects words, not a choice. */
  waitForText: boolean
  /** Offers to create the project. */
  launchWizard: boolean
  /** The guide ends here. */
  done: boolean
  answers: PellGuideAnswers
}

const [LONGEST_KEY, LONGEST_ANSWER] = [64, 4000]

/**
 * Entries out of bounds are dropped, not shortened: a value of 4000 characters stays, one of 4001
 * is gone. Keys may have 1 to 64.
 */
function sanitizeGuideAnswers(answers: unknown): PellGuideAnswers {
  const isSound = ([key, value]: [string, unknown]) =>
    key.length > 0 &&
    key.length <= LONGEST_KEY &&
    typeof value === 'string' &&
    value.length > 0 &&
    value.length <= LONGEST_ANSWER
  return Object.fromEntries(Object.entries(fieldsIn(answers)).filter(isSound)) as PellGuideAnswers
}

const listIn = (value: unknown) => (Array.isArray(value) ? (value as unknown[]).map(fieldsIn) : [])

/**
 * Builds the chip anew from its action or destination, so a stored `id` is ignored. Stored labels
 * are spread last and replace the standard one. Replies give nothing, as guides offer only actions
 * and links.
 */
function readChip(chip: Record<string, unknown>): PellChip | undefined {
  const { kind, actionId, dest, label, labelKey } = chip
  const said = {
    ...(typeof label === 'string' && { label }),
    ...(typeof labelKey === 'string' && { labelKey }),
  }
  if (kind === 'action' && isPellGuideIntent(actionId)) return { ...actionChip(actionId), ...said }
  if (kind === 'link' && isPellLinkDestination(dest)) return { ...linkChip(dest), ...said }
  return undefined
}

/** Nothing for a message that belongs to no guide. */
export function readPellGuideState(metadata: unknown): PellGuideMessageMetadata | undefined {
  const fields = fieldsIn(metadata)
  const { kind, flow } = fields
  const step = textIn(fields['step'])
  // These three are needed to find the next turn; without one of them there is nothing to
  // continue.
  if (kind !== PELL_GUIDE_KIND || !isPellGuideIntent(flow) || !step) return undefined
  return {
    kind,
    flow,
    step,
    choices: listIn(fields['choices']).flatMap((choice) => {
      // A choice needs both: the id to be answered with, the key to be shown. The empty list makes
      // `flatMap` leave it out.
      const [id, labelKey] = [textIn(choice['id']), textIn(choice['labelKey'])]
      return id && labelKey ? [{ id, labelKey }] : []
    }),
    assistChips: listIn(fields['assistChips']).flatMap((chip) => readChip(chip) ?? []),
    waitForText: fields['waitForText'] === true,
    launchWizard: fields['launchWizard'] === true,
    done: fields['done'] === true,
    answers: sanitizeGuideAnswers(fields['answers']),
  }
}
