const SEPARATORS = /[,;\n\r\t]+/

/** The entries of a list as people write or paste it: with commas, semicolons, or one a line. */
export const splitEntries = (text: string) => text.split(SEPARATORS)

export const hasSeparator = (text: string) => SEPARATORS.test(text)

/** Adds what isn't there yet. Small and capital letters are the same. */
export function withEntries(entries: readonly string[], added: readonly string[]): string[] {
  const known = new Set(entries.map((entry) => entry.toLowerCase()))
  const fresh = added.filter((entry) => {
    const name = entry.toLowerCase()
    return entry !== '' && !known.has(name) && known.add(name)
  })
  return [...entries, ...fresh]
}
