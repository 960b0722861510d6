const LONG = 20_000
/** A book has more; whoever wants to read one there would wait for minutes. */
export const MOST_SHOWN = 300_000

/** For an element full of blocks: where there are many, those out of sight are not laid out. */
export const longTextClass = ({ length }: string) => (length > LONG ? 'md-long' : '')
