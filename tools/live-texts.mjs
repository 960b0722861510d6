// For the development server: a changed text shows at once. Without this the whole page would load anew, and lose what
// was typed.
const TABLE = /\/renderer\/locales\/(en|fr)\/.+\.ts$/

const takeOver = (language) => `
import.meta.hot?.accept(async (changed) => {
  if (!changed) return
  const { i18n } = await import('/core/i18n.ts')
  i18n.addResourceBundle('${language}', 'translation', changed.default, true, true)
  i18n.emit('languageChanged', i18n.language)
})`

export const liveTexts = {
  name: 'live-texts',
  transform(code, id) {
    const language = TABLE.exec(id.split('?')[0])?.[1]
    return language && { code: code + takeOver(language), map: null }
  },
}
