import i18next, { type BackendModule, type FormatterModule } from 'i18next'
import { useSyncExternalStore } from 'react'
import { keepSignsInLine } from './french.ts'
import type { TextKey, TextValues } from './texts.ts'

export const SUPPORTED_LANGUAGES = ['fr', 'en'] as const
export type Language = (typeof SUPPORTED_LANGUAGES)[number]

/** The language of the first screen: the address, then the browser, then English. */
export function firstLanguage(page: Pick<Window, 'location' | 'navigator'> | undefined): Language {
  if (!page) return 'en'
  try {
    const asked = new URLSearchParams(page.location.search).get('lang')
    if (asked === 'fr' || asked === 'en') return asked
  } catch {
    // an address that cannot be read decides nothing
  }
  const preferred = page.navigator.languages?.[0] ?? page.navigator.language ?? ''
  return preferred.toLowerCase().startsWith('fr') ? 'fr' : 'en'
}

/** French has a third plural form from a million on, whose texts are those of `_other`. */
const asFrench = (table: Record<string, string>) => {
  const french: Record<string, string> = {}
  for (const [key, written] of Object.entries(table)) {
    const said = keepSignsInLine(written)
    french[key] = said
    if (key.endsWith('_other')) french[`${key.slice(0, -'_other'.length)}_many`] = said
  }
  return french
}

async function loadTable(language: string): Promise<Record<string, string>> {
  if (language === 'fr') return asFrench((await import('../locales/fr.ts')).default)
  if (language === 'en') return (await import('../locales/en.ts')).default
  throw new Error(`No i18n loader for language "${language}"`)
}

const tables: BackendModule = {
  type: 'backend',
  init() {},
  read(language, _namespace, done) {
    loadTable(language).then(
      (table) => done(null, table),
      (error: unknown) => done(error instanceof Error ? error : new Error(String(error)), false),
    )
  },
}

const figures: Record<string, Intl.NumberFormat> = {
  en: new Intl.NumberFormat('en-US'),
  fr: new Intl.NumberFormat('fr-FR'),
}

/** A number in a sentence reads like those beside it: "1,053", and "1 053" in French. */
const numbers: FormatterModule = {
  type: 'formatter',
  init() {},
  add() {},
  addCached() {},
  format: (value: unknown, _format, language = '') =>
    typeof value === 'number' ? (figures[language]?.format(value) ?? String(value)) : (value as string),
}

/** Stands where an answer lacks the word. */
const NOTHING = '—'

/** Of a key that ends with a word of the cloud's, such as a state that a newer one has, only that word shows. */
function plainWord(key: string) {
  const word = /^(?:[\w-]+\.)+([^\s.][^.]*)$/.exec(key)?.[1]
  return word === 'null' || word === 'undefined' ? NOTHING : (word?.replaceAll('_', ' ') ?? key)
}

export const i18n = i18next.createInstance()

const showLanguage = (language: string) => {
  if (typeof document !== 'undefined') document.documentElement.lang = language
}
i18n.on('languageChanged', showLanguage)

/** Resolves when the first language's table can be read. */
export const i18nReady: Promise<unknown> = i18n
  .use(tables)
  .use(numbers)
  .init({
    lng: firstLanguage(typeof window === 'undefined' ? undefined : window),
    fallbackLng: false,
    supportedLngs: SUPPORTED_LANGUAGES,
    keySeparator: false,
    nsSeparator: false,
    interpolation: { escapeValue: false, alwaysFormat: true },
    parseMissingKeyHandler: (key, fallback?: string) => fallback ?? plainWord(key),
  })
  .then(() => showLanguage(i18n.language))

/** The features whose texts somebody needed, and each of their tables that is here or on its way. */
const folders = new Set<string>()
const loads = new Map<string, Promise<void>>()

function loadInto(language: string, folder: string): Promise<void> {
  const name = `${language}/${folder}`
  const load =
    loads.get(name) ??
    import('../locales/folders.ts')
      .then(({ loadFolder }) => loadFolder(language, folder))
      .then((table) => {
        i18n.addResourceBundle(language, 'translation', language === 'fr' ? asFrench(table) : table, true, true)
      })
  loads.set(name, load)
  load.catch(() => loads.delete(name))
  return load
}

/** Loads the texts of a feature, in the language of the moment and in every later one. */
export async function loadTexts(folder: string): Promise<void> {
  folders.add(folder)
  const { language } = i18n
  await loadInto(language, folder)
  if (i18n.language !== language) await loadTexts(folder)
}

/** Changes the language of everything that is on the screen. */
export async function changeLanguage(language: Language): Promise<void> {
  await i18n.loadLanguages(language)
  await Promise.all([...folders].map((folder) => loadInto(language, folder)))
  await i18n.changeLanguage(language)
}

/** From now on a text that is missing in French reads in English. */
export async function loadFallbackTexts(): Promise<void> {
  await i18n.loadLanguages('en')
  i18n.options.fallbackLng = ['en']
}

/** Translates a key of the tables. */
export type Translate = (key: TextKey, values?: TextValues) => string

/** For plain functions; components use `useText`, which redraws them when the language changes. */
export const text: Translate = (key, values) => i18n.t(key as never, values as never) as unknown as string

/** For keys built from data (an error code, a status): the fallback shows when neither table has the key. */
export const textFor = (key: string, fallback: string, values?: TextValues) =>
  i18n.t(key as never, { ...values, defaultValue: fallback ?? NOTHING } as never) as unknown as string

/** Whether a text stands word for word in the current language's table, and so was written for people. */
export const isOwnText = (said: string) =>
  Object.values((i18n.getResourceBundle(i18n.language, 'translation') as object | undefined) ?? {}).includes(said)

/** For plain functions and handlers; what a component draws by the language comes from `useLanguage`. */
export const currentLanguage = (): Language => (i18n.language === 'fr' ? 'fr' : 'en')

function subscribeLanguage(listener: () => void) {
  i18n.on('languageChanged', listener)
  return () => i18n.off('languageChanged', listener)
}
export const useLanguage = () => useSyncExternalStore(subscribeLanguage, currentLanguage)

/** Another function after each change of the language, so that whatever was drawn with the last one is drawn anew. */
let translate: Translate = text
i18n.on('languageChanged', () => {
  translate = (key, values) => text(key, values)
})
const currentTranslate = () => translate

/** Hundreds of parts of a screen call this: it has to cost nothing. */
export const useText = (): Translate => useSyncExternalStore(subscribeLanguage, currentTranslate)
