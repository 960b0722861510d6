/*
 * Offers a button for each supported language and marks the current one through aria-pressed,
 * which the styling reads too. A click only asks for the change; the mark moves once useLanguage
 * gives the new language.
 */
import { changeLanguage, SUPPORTED_LANGUAGES, useLanguage, useText } from '../../../core/i18n.ts'

export function LanguageSwitch() {
  const t = useText()
  const current = useLanguage()
  return (
    <div role="group" aria-label={t('auth.language')} className="flex gap-1">
      {SUPPORTED_LANGUAGES.map((language) => (
        <button
          key={language}
          type="button"
          aria-pressed={language === current}
          className="rounded-md px-2.5 py-1 text-2xs font-semibold text-faint transition hover:bg-hover hover:text-ink aria-pressed:bg-press aria-pressed:text-ink"
          onClick={() => void changeLanguage(language)}
        >
          {language.toUpperCase()}
        </button>
      ))}
    </div>
  )
}
