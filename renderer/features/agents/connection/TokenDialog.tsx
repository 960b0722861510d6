import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { useSecretCloseGuard } from '../../../ui/forms/useSecretCloseGuard.tsx'
import { useCopying } from './copying.ts'
import { TokenBox } from './TokenBox.tsx'

interface Props {
  /** The token and whose it is. Whoever shows the dialog keeps them, and drops them with `onClosed`. */
  issued: { token: string; name: string }
  onClosed(): void
  /** Asks before it closes on a token that nobody copied. */
  isGuarded?: boolean
}

/** Shows a new token, once. Drawn anew for each. */
export function TokenDialog({ issued, onClosed, isGuarded = false }: Props) {
  const t = useText()
  const [isOpen, setOpen] = useState(true)
  const close = () => setOpen(false)
  const guard = useSecretCloseGuard(close)
  const { copied, copy } = useCopying<'token'>()
  const requestClose = isGuarded ? guard.requestClose : close
  return (
    <>
      <Modal
        isOpen={isOpen}
        size="sm"
        title={t('agent.modal.tokenTitle', { name: issued.name })}
        onClose={requestClose}
        onAfterClose={onClosed}
        footer={
          <div className="flex justify-end">
            <Button variant="secondary" onClick={requestClose}>
              {t('common.close')}
            </Button>
          </div>
        }
      >
        <div className="grid gap-3">
          <Callout tone="warning">{t('agent.hint.tokenWarning')}</Callout>
          <TokenBox
            token={issued.token}
            label={t('agent.tooltip.copy')}
            isCopied={copied !== null}
            onCopy={async () => (await copy('token', issued.token)) && guard.markCopied()}
          />
        </div>
      </Modal>
      {guard.confirm}
    </>
  )
}
