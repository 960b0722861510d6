import { useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { ConfirmDialog } from '../ConfirmDialog.tsx'

/** Asks before a secret that is shown only once is closed without having been copied. */
export function useSecretCloseGuard(onClose: () => void) {
  const t = useText()
  const [copied, setCopied] = useState(false)
  const [asking, setAsking] = useState(false)
  return {
    requestClose: () => (copied ? onClose() : setAsking(true)),
    markCopied: () => setCopied(true),
    /** For a new secret. */
    reset: () => {
      setCopied(false)
      setAsking(false)
    },
    /** To be rendered beside the dialog that shows the secret. */
    confirm: (
      <ConfirmDialog
        danger
        isOpen={asking}
        title={t('secret.closeUncopiedTitle')}
        message={t('secret.closeUncopiedMessage')}
        confirmLabel={t('secret.closeAnyway')}
        cancelLabel={t('secret.backToSecret')}
        onConfirm={() => {
          setAsking(false)
          onClose()
        }}
        onCancel={() => setAsking(false)}
      />
    ),
  }
}
