import { WEBSITE_ORIGIN } from '../../../../shared/addresses.ts'
import { currentLanguage } from '../../../core/i18n.ts'

/** A page of the public website, in the language of the interface. */
export const websitePage = (page: 'terms' | 'privacy') =>
  `${WEBSITE_ORIGIN}/${currentLanguage() === 'fr' ? 'fr/' : ''}${page}/`
