const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * What to send of a record that somebody has changed in a form. What nobody touched goes back as it came: a form shows
 * stand-ins for what is missing or only known elsewhere, and those would be stored over what the record really says.
 * `untouched` is what the form would send for the record as it came.
 */
export function changedRecord<Sent extends object>(
  sent: Sent,
  untouched: NoInfer<Sent>,
  stored: object,
): Partial<Sent> {
  const [before, known] = [untouched, stored] as Record<string, unknown>[]
  const entries = Object.entries(sent).flatMap(([name, value]: [string, unknown]) => {
    if (!isSame(value, before![name])) return [[name, value]]
    return known![name] == null ? [] : [[name, known![name]]]
  })
  return Object.fromEntries(entries) as Partial<Sent>
}
