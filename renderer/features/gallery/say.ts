import { currentLanguage, useText } from '../../core/i18n.ts'

/** Words of the examples, in both languages. They stay out of the text tables, which ship with the program. */
export function useSay() {
  // Redraws the caller when the language changes.
  useText()
  return (en: string, fr: string) => (currentLanguage() === 'fr' ? fr : en)
}
