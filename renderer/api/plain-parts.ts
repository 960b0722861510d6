const isOfKind = (given: unknown, plain: unknown) =>
  given !== null && typeof given === typeof plain && Array.isArray(given) === Array.isArray(plain)

/**
 * Gives a record that has just come the parts that it lacks, or that are of another kind: it shows beside the others, as
 * one in which nothing is set there. Not for what is saved as a whole.
 */
export function fillParts<Whole>(record: Whole, plain: Partial<Whole>): Whole {
  for (const [name, part] of Object.entries(plain))
    if (!isOfKind((record as Record<string, unknown>)[name], part)) Object.assign(record as object, { [name]: part })
  return record
}
/** The same for the rows of a list inside a record. */
export const filling =
  <Row>(plain: Partial<Row>) =>
  (row: Row): Row =>
    fillParts(row, plain)
