/** An origin that is never contacted: paths are resolved against it. */
const NOWHERE = 'https://in-app.invalid'

const staysHere = (path: string) => path.startsWith('/') && !path.startsWith('//') && !path.includes('\\')

/** A path of the program, normalised, or the fallback for whatever would lead out of it. */
export function safeRedirect(value: string | null | undefined, fallback = '/'): string {
  if (!value || !staysHere(value) || !URL.canParse(value, NOWHERE)) return fallback
  const { origin, pathname, search, hash } = new URL(value, NOWHERE)
  const path = pathname + search + hash
  // Dot segments are gone by now, and two slashes may have met where they were.
  return origin === NOWHERE && staysHere(pathname) ? path : fallback
}
