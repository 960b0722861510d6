export const DAY_MS = 86_400_000

export const dayOf = (time: number) => new Date(time).toISOString().slice(0, 10)

/** In whole percent; of nothing, none. */
export const percentOf = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0)
