/** Where an arrow key, Home or End goes in a list that begins again at its end. */
export function wrappedTarget(key: string, at: number, last: number) {
  if (key === 'ArrowDown') return at >= last ? 0 : at + 1
  if (key === 'ArrowUp') return at <= 0 ? last : at - 1
  if (key === 'Home') return 0
  return key === 'End' ? last : undefined
}
