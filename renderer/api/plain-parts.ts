const isOfKind = (given: unknown, plain: unknown) =>
  given !== null && typeof given === typeof plain && Array.isArray(given) === Array.isArray(plain)

/**
 * Gives a record that has just come the parts that it lacks, or that are of another kind: it shows beside the others, as
 * one in which nothing is set there. Not for what is saved as a whole.
 */
export function fillParts<Whole>(record: Whole, plain: Partial<Whole>): Whole {
  const [parts, plainParts] = [record, plain] as Record<string, unknown>[]
  for (const name of Object.keys(plain))
    if (!isOfKind(parts![name], plainParts![name])) parts![name] = plainParts![name]
  return record
}
/** The same for the rows of a list inside a record. */
export const filling =
  <Row>(plain: Partial<Row>) =>
  (row: Row): Row =>
    fillParts(row, plain)
