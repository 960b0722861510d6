/** A space that no line ends with. */
const NO_BREAK = '\u00a0'

/** French sets spaces before some signs and inside « »: a line must not break there and begin with a question mark. */
export const keepSignsInLine = (text: string) => text.replace(/ (?=[?!:;%»])|(?<=«) /g, NO_BREAK)
