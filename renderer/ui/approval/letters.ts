/** Scripts without blanks have long words by nature. */
const ENDLESS = /(?<![^\s\u3000-\uffff])[^\s\u3000-\uffff]{1000}/

/**
 * The class for a text that anybody may have written. An endless word of signs in the program's own font keeps the
 * window busy for seconds; in the font for code it doesn't.
 */
export const fontFor = (text: string) => (ENDLESS.test(text) ? 'font-mono text-xs' : '')
