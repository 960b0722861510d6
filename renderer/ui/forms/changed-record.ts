import { isSame } from '../../core/is-same.ts'

/**
 * What to send of a record that somebody has changed in a form. What nobody touched goes back as it came: a form shows
 * stand-ins for what is missing or only known elsewhere, and those would be stored over what the record really says.
 * `stored` is the record as it was read a moment ago: an older one would undo whatever somebody else has changed since.
 * `untouched` is what the form would send for the record as it came. Where that is `null`, as for a limit that nobody has
 * set, `null` is an answer like any other, unless nothing else came either.
 */
export function changedRecord<Sent extends object>(
  sent: Sent,
  untouched: NoInfer<Sent>,
  stored: object,
): Partial<Sent> {
  const [before, known] = [untouched, stored] as Record<string, unknown>[]
  const isTold = Object.keys(sent).some((name) => known![name] != null)
  const entries = Object.entries(sent).flatMap(([name, value]: [string, unknown]) => {
    if (!isSame(value, before![name])) return [[name, value]]
    const isNone = isTold && known![name] === null && before![name] === null
    return known![name] == null && !isNone ? [] : [[name, known![name]]]
  })
  return Object.fromEntries(entries) as Partial<Sent>
}
