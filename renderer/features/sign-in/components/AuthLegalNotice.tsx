/*
 * Links the terms and the privacy page below the sign-in, with addresses taken from
 * useWebsitePages and the sentence put together from several translated pieces.
 */
import { useText } from '../../../core/i18n.ts'
import { useWebsitePages } from '../logic/website.ts'
import { OutsideLink } from './TextLink.tsx'

export function AuthLegalNotice() {
  const t = useText()
  const pages = useWebsitePages()
  return (
    <p data-testid="auth-github-legal" className="text-center text-xs text-muted text-balance">
      {t('auth.github.legalNoticeIntro')} <OutsideLink href={pages.terms}>{t('auth.github.termsShort')}</OutsideLink>{' '}
      {t('auth.register.and')} <OutsideLink href={pages.privacy}>{t('auth.github.privacyShort')}</OutsideLink>.
    </p>
  )
}
