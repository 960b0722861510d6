import type { Language } from '../../core/i18n.ts'

/** What stands on the keys of a French keyboard. */
const FRENCH: Record<string, string> = { Backspace: 'Retour arrière', Del: 'Suppr', Enter: 'Entrée', Shift: 'Maj' }

/** Keys as the reader's keyboard names them: "Ctrl+Shift+X", and "Ctrl+Maj+X" in French. */
export const keyNames = (keys: string, language: Language) =>
  language === 'fr' ? keys.replace(/\w+/g, (key) => FRENCH[key] ?? key) : keys
