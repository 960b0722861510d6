/*
 * Shows a translated notice with one link home; the link passes `replace`, so that the unknown
 * address need not stay in the history.
 */
import { Compass } from 'lucide-react'
import { useText } from '../../core/i18n.ts'
import { Notice } from '../../shell/Notice.tsx'
import { ButtonLink } from '../../ui/ButtonLink.tsx'

export default function NotFoundPage() {
  const t = useText()
  return (
    <Notice icon={<Compass size={20} aria-hidden />} title={t('notFound.title')} text={t('notFound.description')}>
      <ButtonLink to="/" replace>
        {t('notFound.home')}
      </ButtonLink>
    </Notice>
  )
}
