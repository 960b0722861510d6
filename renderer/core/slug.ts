const PATTERN = /^[a-z0-9]+(?:-[a-z0-9]+)*$/

/** Whether a value can name an organization or a workspace in an address. */
export const isWorkspaceSlug = (value: unknown): value is string =>
  typeof value === 'string' && value.length <= 64 && PATTERN.test(value)

const SHORTEST = 2
const LONGEST = 60

export type SlugError = keyof typeof SLUG_ERROR_KEYS
export const SLUG_ERROR_KEYS = {
  tooShort: 'orgSettings.address.error.tooShort',
  tooLong: 'orgSettings.address.error.tooLong',
  invalid: 'orgSettings.address.error.invalid',
} as const

/** What is wrong with an address that somebody chose; null when nothing is. */
export function validateSlug(slug: string): SlugError | null {
  if (slug.length < SHORTEST) return 'tooShort'
  if (slug.length > LONGEST) return 'tooLong'
  return PATTERN.test(slug) ? null : 'invalid'
}

export const withoutAccents = (text: string) => text.normalize('NFD').replace(/[\u0300-\u036f]/g, '')

/** For a field that is being typed in: a hyphen at the end may have more to come. */
export const slugifyInput = (text: string) =>
  withoutAccents(text)
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-/, '')

const withoutLastHyphen = (slug: string) => slug.replace(/-$/, '')

export const slugify = (text: string) => withoutLastHyphen(slugifyInput(text))
export const slugifyCapped = (text: string) => withoutLastHyphen(slugify(text).slice(0, LONGEST))

/** The place with this slug, else the one that had it before. */
export const findBySlug = <Place extends { slug: string; previousSlugs?: string[] }>(
  places: readonly Place[],
  slug: string | undefined,
): Place | undefined =>
  places.find((place) => place.slug === slug) ?? places.find(({ previousSlugs }) => previousSlugs?.includes(slug ?? ''))
