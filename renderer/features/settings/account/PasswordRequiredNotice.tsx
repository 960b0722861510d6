import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'

/** For accounts that came through another service: what is behind a password needs one first. */
export function PasswordRequiredNotice({ messageKey }: { messageKey: TextKey }) {
  const t = useText()
  return (
    <Callout
      tone="warning"
      action={
        <ButtonLink variant="secondary" size="sm" to="/forgot-password">
          {t('settings.passwordRequiredAction')}
        </ButtonLink>
      }
    >
      {t(messageKey)}
    </Callout>
  )
}
