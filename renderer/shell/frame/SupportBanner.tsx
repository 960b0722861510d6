/*
 * Shows a bar while a support access is current: whose workspace is open, that it is read only,
 * and when the access expires. What it shows comes from the support context; its button asks that
 * context to end the access, and an error found there appears as an alert in the same bar.
 */
import { LifeBuoy } from 'lucide-react'
import { useSupportAccess } from '../../contexts/support-access.tsx'
import { useText } from '../../core/i18n.ts'
import { Badge } from '../../ui/Badge.tsx'
import { Button } from '../../ui/Button.tsx'
import { formatDateTime } from '../../ui/format/date-format.ts'
import { Banner } from './Banner.tsx'

/** Reminds an administrator that they look at somebody else's workspace. */
export function SupportBanner() {
  const t = useText()
  const support = useSupportAccess()
  const access = support?.currentSupportAccess
  // Without a context, or with no current access in it, nothing is drawn. Hooks belong above this
  // return, so that each render calls the same ones.
  if (!support || !access) return null
  const time = formatDateTime(access.expiresAt, { dateStyle: 'short', timeStyle: 'short' })
  return (
    <Banner tone="info" icon={LifeBuoy}>
      <strong className="font-semibold">{t('supportAccess.banner.title')}</strong>
      <span className="min-w-0 truncate">
        {t('supportAccess.banner.workspace', { org: access.organization.name, workspace: access.workspace.name })}
      </span>
      <Badge variant="accent">{t('supportAccess.banner.readOnly')}</Badge>
      <span className="min-w-0 flex-1 text-muted">{t('supportAccess.banner.expiresAt', { time })}</span>
      <Button
        variant="secondary"
        size="sm"
        aria-label={t('supportAccess.banner.exitAria')}
        onClick={() => void support.endSupportAccess()}
      >
        {t('supportAccess.banner.exit')}
      </Button>
      {support.supportAccessError && (
        <p role="alert" className="w-full text-xs text-error">
          {support.supportAccessError}
        </p>
      )}
    </Banner>
  )
}
