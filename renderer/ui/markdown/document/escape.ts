/** What markdown reads as a sign of its own wherever it stands; `[` only where a bracket closes it. */
const SIGNS =
  /\\(?=[!-/:-@[-`{-~]|$)|[`*]|(?<![\p{L}\p{N}])_|_(?![\p{L}\p{N}])|~|<(?=[a-z/!?])|&(?=#?\w+;)|!(?=\[)|[[\]]/giu
/** What makes something else of a whole line. */
const LINE_SIGN = /^(?:#{1,6}(?=\s|$)|[>+-]|=+\s*$|\|)/
const LINE_NUMBER = /^(\d{1,9})([.)])(?=\s|$)/

const PUNCTUATION = /[!-/:-@[-`{}~]/g

/**
 * How careful a text is written. The first level is what people expect to find in their text; whoever writes checks
 * that it is read back as it was, and takes the next level if not.
 */
export type Care = 0 | 1 | 2

export function escaped(text: string, care: Care, startsLine: boolean): string {
  if (care === 0) return text
  if (care === 2) return text.replace(PUNCTUATION, String.raw`\$&`)
  const safe = text.replace(SIGNS, String.raw`\$&`)
  return startsLine ? safe.replace(LINE_SIGN, String.raw`\$&`).replace(LINE_NUMBER, String.raw`$1\$2`) : safe
}
