/** What is selected in a text, or where its cursor stands. */
export interface Place {
  start: number
  end: number
}

/** The same place after the text has changed. What was typed over the selection is not selected. */
export function followPlace({ start, end }: Place, before: string, after: string): Place {
  const shorter = Math.min(before.length, after.length)
  let same = 0
  while (same < shorter && before[same] === after[same]) same++
  let rest = 0
  while (rest < shorter - same && before[before.length - 1 - rest] === after[after.length - 1 - rest]) rest++
  const changedEnd = before.length - rest
  const shift = after.length - before.length
  if (same >= end) return { start, end }
  if (changedEnd <= start) return { start: start + shift, end: end + shift }
  return { start: after.length - rest, end: after.length - rest }
}
