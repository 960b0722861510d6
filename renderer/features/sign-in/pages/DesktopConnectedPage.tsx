/*
 * Shows a closing message chosen from the query alone, without a request or any state. With
 * for=mail the texts speak of the mail connection, and a mailError beside it turns the card into a
 * warning.
 */
import { CircleCheck, TriangleAlert } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { oauthConnectErrorMessage } from '../../../ui/behaviour/popup-sign-in.ts'
import { Card, CardTitle } from '../components/Card.tsx'
import { Mark } from '../components/Mark.tsx'
import type { PageProps } from '../frame/shown-address.ts'

/** The end of a road that began in the desktop's window: the browser has nothing left to do. */
export function DesktopConnectedPage({ address }: PageProps) {
  const t = useText()
  const query = new URLSearchParams(address.search)
  const isMail = query.get('for') === 'mail'
  // A mailError counts only together with for=mail: 'for=mail&mailError=denied' shows the warning,
  // while 'mailError=denied' alone shows the plain connected text. An absent or empty value is
  // falsy and counts as no error.
  const mailError = isMail && query.get('mailError')

  const [title, description] = mailError
    ? [t('mail.desktopConnected.errorTitle'), oauthConnectErrorMessage(t, mailError, t('mail.connectFailed'))]
    : isMail
      ? [t('mail.desktopConnected.title'), t('mail.desktopConnected.description')]
      : [t('desktopAuth.connected.title'), t('desktopAuth.connected.description')]
  return (
    <Card>
      {mailError ? <Mark icon={<TriangleAlert />} hue="warning" /> : <Mark icon={<CircleCheck />} hue="success" />}
      <CardTitle title={title}>{description}</CardTitle>
      <p className="rounded-lg border border-line bg-elevated px-3.5 py-3 text-center">
        {t('desktopAuth.connected.action')}
      </p>
    </Card>
  )
}
