/*
 * Builds the spoken names of steps, the start and links, and remembers most of them. Each
 * translate function has its own store, so a new function begins with empty texts and never meets
 * those of another. Titles are remembered by step object, sentences by the parts they are made of,
 * and a link's name is built on the titles of its two ends.
 */
import type { PipelineStep } from '../../../../api/pipeline-steps.ts'
import type { Translate } from '../../../../core/i18n.ts'
import { stepTitle } from '../../catalogue/step-texts.ts'
import { END_STEP_INDEX, START_STEP_INDEX, type Link, type Steps } from '../../model/links.ts'
import type { GraphSurroundings } from './surroundings.ts'

/**
 * A limit on remembered sentences, since each new title typed adds more that may not be asked for
 * again.
 */
const MOST = 5000

interface Said {
  /**
   * Relies on an edited step being a new object: one changed in place would keep its old title
   * here.
   */
  titles: WeakMap<PipelineStep, string>
  sentences: Map<string, string>
}
/** Five hundred texts are put together for each letter that somebody types: all but a few are the same again. */
const said = new WeakMap<Translate, Said>()

function saidWith(t: Translate): Said {
  const known = said.get(t) ?? { titles: new WeakMap(), sentences: new Map() }
  // Empties the map whole, on the first lookup after it has passed the limit. Whatever is still
  // needed is put together again.
  if (known.sentences.size > MOST) known.sentences.clear()
  said.set(t, known)
  return known
}

function titleOf(step: PipelineStep, t: Translate): string {
  const { titles } = saidWith(t)
  const title = titles.get(step) ?? stepTitle(step, t)
  titles.set(step, title)
  return title
}

function once(t: Translate, parts: readonly (string | number)[], say: () => string): string {
  const { sentences } = saidWith(t)
  // Must hold everything the sentence depends on. Step 3 titled "Build" gives "3" and "Build" on
  // two lines, so a new number or title misses the old entry.
  const key = parts.join('\n')
  const sentence = sentences.get(key) ?? say()
  sentences.set(key, sentence)
  return sentence
}

/** What a step of the graph is called for who hears it. */
export function stepName(step: PipelineStep, number: number, t: Translate): string {
  const title = titleOf(step, t)
  return once(t, [number, title], () => t('pipelines.editor.step', { number, title }))
}

/** The start, with what it asks for and what it tells all agents. */
export const startName = (
  { inputs, hasSharedInstructions }: Pick<GraphSurroundings, 'inputs' | 'hasSharedInstructions'>,
  t: Translate,
): string =>
  [
    t('pipelines.editor.startNode'),
    inputs && t('pipelines.start.inputCount', { count: inputs.length }),
    hasSharedInstructions && t('pipelines.start.sharedInstructions'),
  ]
    .filter(Boolean)
    .join(', ')

export function linkName(steps: Steps, { from, branch, to }: Link, t: Translate): string {
  const nameOf = (index: number) => {
    if (index === START_STEP_INDEX) return once(t, ['start'], () => t('pipelines.editor.startNode'))
    if (index === END_STEP_INDEX) return once(t, ['end'], () => t('pipelines.editor.endNode'))
    // Any index other than the start's or the end's must belong to an existing step.
    return titleOf(steps[index]!, t)
  }
  const ends = { from: nameOf(from), to: nameOf(to) }
  // The branch is part of the key because two branches can join the same pair of steps and read
  // differently.
  return once(t, [branch, ends.from, ends.to], () =>
    branch === 'start' || branch === 'next'
      ? t('pipelines.editor.link', ends)
      : t('pipelines.editor.linkBranch', { ...ends, branch: t(`pipelines.editor.branch.${branch}`) }),
  )
}
