/** One more or one less than what was typed, whatever that is. */
export function stepConcurrency(typed: string, by: 1 | -1, limit = Infinity): string {
  const number = Number(typed)
  const from = Number.isNaN(number) ? (by === 1 ? 0 : 2) : Math.floor(number)
  return String(Math.min(limit, Math.max(1, from + by)))
}

export function concurrencyProblem(typed: string, limit = Infinity): 'invalid' | 'limit' | undefined {
  const number = Number(typed)
  if (!Number.isInteger(number) || number < 1) return 'invalid'
  return number > limit ? 'limit' : undefined
}
