const LONGEST_WORD = 1000

/**
 * The class for a text that anybody may have written. An endless word of signs in the program's own font keeps the
 * window busy for seconds; in the font for code it doesn't.
 */
export const fontFor = (text: string) =>
  text.split(/\s+/).some((word) => word.length > LONGEST_WORD) ? 'font-mono text-xs' : ''
