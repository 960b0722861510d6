/** For plain data that came or goes as JSON: the order of its fields counts. */
export const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
