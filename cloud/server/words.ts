type Language = 'en' | 'fr'

/** Prepared texts stand in both languages; whoever reads them gets one. */
export const sayIn = (language: Language) => (en: string, fr: string) => (language === 'fr' ? fr : en)

/** The same for texts that are kept in pairs. */
export const pickIn =
  (language: Language) =>
  ([en, fr]: readonly [en: string, fr: string]) =>
    language === 'fr' ? fr : en
