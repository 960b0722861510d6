import { WEBSITE_ORIGIN } from '../../../../shared/addresses.ts'
import { useLanguage } from '../../../core/i18n.ts'

/** The pages of the public website that people agree to, in the language of the interface. */
export function useWebsitePages() {
  const folder = useLanguage() === 'fr' ? '/fr' : ''
  return { terms: `${WEBSITE_ORIGIN}${folder}/terms/`, privacy: `${WEBSITE_ORIGIN}${folder}/privacy/` }
}
