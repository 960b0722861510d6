/**
 * Reduces language values to one of two codes. Loose values go through a tolerant prefix match and
 * a fallback chain, while the assertion takes just an exact code and throws on the rest.
 */
export const DESKTOP_LANGUAGES = ['fr', 'en'] as const
export type DesktopLanguage = (typeof DESKTOP_LANGUAGES)[number]
export const DEFAULT_DESKTOP_LANGUAGE: DesktopLanguage = 'en'

export function normalizeDesktopLanguage(value: string | null | undefined): DesktopLanguage | undefined {
  const text = value?.trim().toLowerCase()
  // `fr-CA` gives `fr`; null, empty text or `de` gives undefined, which lets the resolver try its
  // next source.
  return DESKTOP_LANGUAGES.find((language) => text?.startsWith(language))
}

/** The first of the account's, the settings' and the system's language that the program speaks. */
export function resolveDesktopLanguage(languages: {
  userLanguage?: string | null
  settingsLanguage?: string | null
  navigatorLanguage?: string | null
}): DesktopLanguage {
  return (
    normalizeDesktopLanguage(languages.userLanguage) ??
    normalizeDesktopLanguage(languages.settingsLanguage) ??
    normalizeDesktopLanguage(languages.navigatorLanguage) ??
    DEFAULT_DESKTOP_LANGUAGE
  )
}

export function assertDesktopLanguage(value: unknown): DesktopLanguage {
  const language = DESKTOP_LANGUAGES.find((known) => known === value)
  if (!language) throw new Error('Invalid language.')
  return language
}
