const LONG = 20_000

/** For an element full of blocks: where there are many, those out of sight are not laid out. */
export const longTextClass = ({ length }: string) => (length > LONG ? 'md-long' : '')
