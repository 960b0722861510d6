/** Never asked for anything: it only takes routes apart. */
const NOWHERE = 'https://in-app.invalid'

const SECRET_QUERY_KEY_PATTERN =
  /^(?:token|code|password|secret|authorization|credential|signature|(?:access|refresh)[_-]?token|api[_-]?key)$/i

/** A route of the program taken apart; anything that leads elsewhere is refused. */
export function parseAppRoute(route: string): URL {
  const url = /^\/(?!\/)/.test(route) && URL.canParse(route, NOWHERE) ? new URL(route, NOWHERE) : null
  if (url?.origin !== NOWHERE) throw new Error('An application route is required')
  return url
}

/** A route that can be shared: with other query values where they are given, and without secrets. */
export function buildAppRoute(route: string, overrides: Record<string, string | null> = {}): string {
  const url = parseAppRoute(route)
  const { searchParams: query } = url
  // Every change writes the whole query anew, so only what differs is touched.
  for (const [name, value] of Object.entries(overrides)) {
    const before = query.getAll(name)
    if (value === null) {
      if (before.length) query.delete(name)
    } else if (before.length !== 1 || before[0] !== value) query.set(name, value)
  }
  for (const name of Array.from(query.keys())) if (SECRET_QUERY_KEY_PATTERN.test(name)) query.delete(name)
  return url.pathname + url.search + url.hash
}
