import { isSame } from '../../core/is-same.ts'
import type { ComparedText } from '../compare/types.ts'
import { OvertakenError, readable } from './overtaken.ts'

/** As the cloud stores it. Whoever pauses behind a word has a blank there that the record hasn't. */
function bare(value: unknown): unknown {
  if (typeof value === 'string') return value.trim()
  return Array.isArray(value) ? value.map(bare).filter((entry) => entry !== '') : value
}

/** Mine, without the entries that the other has deleted and I left alone, and with those that the other has added. */
function mergeLists(
  own: readonly unknown[],
  base: readonly unknown[],
  mine: readonly unknown[],
  theirs: readonly unknown[],
) {
  const kept = mine.filter((entry) => !base.includes(entry) || theirs.includes(entry))
  return [...kept, ...theirs.filter((entry) => !own.includes(entry) && !mine.includes(entry))]
}

/**
 * What was changed in a form, laid over the newest record. `own` is what it began as, and behind that whatever was sent
 * since without an answer: the cloud may have it, and then it is nobody else's. Where others have changed the same field
 * it throws, unless the person is sure. A list takes what both have changed, unless it is one of the `wholes`: lists whose
 * entries need each other.
 */
export function mergeRecord<Form extends object>(
  form: Form,
  own: readonly Form[],
  newest: Form,
  isSure = false,
  wholes: readonly (keyof Form)[] = [],
): Form {
  const merged = { ...newest }
  const contested: ComparedText[] = []
  for (const name of Object.keys(form) as (keyof Form)[]) {
    const [mine, theirs] = [bare(form[name]), bare(newest[name])]
    const known = own.map((one) => bare(one[name]))
    const before = known.find((value) => isSame(value, theirs)) ?? known[0]
    if (isSame(mine, before)) continue
    if (!wholes.includes(name) && Array.isArray(mine) && Array.isArray(before) && Array.isArray(theirs)) {
      merged[name] = mergeLists(known.flat(), before, mine, theirs) as Form[typeof name]
      continue
    }
    if (!isSure && !isSame(theirs, before) && !isSame(theirs, mine))
      contested.push({ mine: readable(mine), theirs: readable(theirs), isPlain: true })
    merged[name] = form[name]
  }
  if (contested.length) throw new OvertakenError(contested)
  return merged
}
