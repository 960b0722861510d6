/*
 * Offers a button that, after confirmation, switches off an account's second factor. `isAsking`
 * alone governs the dialog. Success closes it, notifies and calls `onReset`, where the parent can
 * fetch the account anew.
 */
import { KeyRound } from 'lucide-react'
import { useState } from 'react'
import { getAdminUser, resetAdminUserTwoFactor } from '../../../api/admin.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'

interface Props {
  user: { id: string; email: string }
  onReset(): unknown
}

/** For somebody who has lost their second factor: afterwards the password suffices. */
export function ResetTwoFactor({ user, onReset }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [isAsking, setAsking] = useState(false)
  const reset = async () => {
    try {
      await changeOnce(() => resetAdminUserTwoFactor(user.id), {
        read: () => getAdminUser(user.id),
        // Compared strictly with false: if the account reads back as null, the optional chain
        // gives undefined, and a vanished account does not pass for a completed reset.
        isDone: (now) => now?.twoFactorEnabled === false,
      })
    } catch (error) {
      // Returns before `setAsking(false)`, so the dialog stays open for another try and `onReset`
      // is not called.
      return addNotification({
        type: 'error',
        message: safeErrorMessage(error, t('api.admin.resetTwoFactorError')),
      })
    }
    setAsking(false)
    addNotification({ type: 'success', message: t('admin.userDetail.resetTwoFactorDone') })
    onReset()
  }
  return (
    <div>
      <Button variant="secondary" size="sm" onClick={() => setAsking(true)}>
        <KeyRound size={14} aria-hidden />
        {t('admin.userDetail.resetTwoFactor')}
      </Button>
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('admin.userDetail.resetTwoFactor')}
        message={t('admin.userDetail.resetTwoFactorConfirm', { email: user.email })}
        confirmLabel={t('admin.userDetail.resetTwoFactorAction')}
        onConfirm={reset}
        onCancel={() => setAsking(false)}
      />
    </div>
  )
}
