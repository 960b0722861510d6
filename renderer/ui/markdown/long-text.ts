const LONG = 20_000
/** A book has more; whoever wants to read one there would wait for minutes. */
export const MOST_SHOWN = 300_000

/** For an element full of blocks: where there are many, those out of sight are not laid out. */
export const longTextClass = ({ length }: string) => (length > LONG ? 'md-long' : '')

/** Plain words as far as anybody reads on: megabytes take seconds to lay out, at each change of the width anew. */
export const readablePart = (words: string) => (words?.length > MOST_SHOWN ? `${words.slice(0, MOST_SHOWN)}…` : words)
