/*
 * Asks for an address and a key and hands both, trimmed, to the owner of the dialog. The form
 * keeps its drafts and its error message itself, while `isOpen` and `busy` come from outside. A
 * submit checks the address, then the key, then awaits `onSubmit`. A rejection is shown in the
 * form, and closing after success is left to the owner.
 */
import { useState, type FormEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { runnerPanelErrorMessage } from '../rules/texts.ts'

const DEFAULT_ADDRESS = 'http://127.0.0.1:3001'

interface Props {
  isOpen: boolean
  busy: boolean
  onClose(): void
  /** Rejects when the connection could not be saved. */
  onSubmit(connection: { baseUrl: string; apiKey: string }): Promise<void>
}

/** Leaves the screen with its dialog, so that every opening begins anew. */
function ConnectForm({ busy, onClose, onSubmit }: Omit<Props, 'isOpen'>) {
  const t = useText()
  const [baseUrl, setBaseUrl] = useState(DEFAULT_ADDRESS)
  const [apiKey, setApiKey] = useState('')
  const [error, setError] = useState<string | null>(null)

  const submit = async (event: FormEvent) => {
    event.preventDefault()
    // The drafts stay as typed and the trimmed copies are tested and sent, so a field holding
    // nothing but spaces counts as empty.
    const connection = { baseUrl: baseUrl.trim(), apiKey: apiKey.trim() }
    // The form is `noValidate`, so the browser doesn't stop a submit and these checks do. With
    // both fields empty, the message about the address is the one shown.
    if (!connection.baseUrl) return setError(t('desktop.localRunners.anythingLlm.baseUrlRequired'))
    if (!connection.apiKey) return setError(t('desktop.localRunners.anythingLlm.apiKeyRequired'))
    // Takes away the message of an earlier try before the new one starts.
    setError(null)
    try {
      await onSubmit(connection)
    } catch (failure) {
      // The drafts are left alone, so people can correct them and submit again.
      setError(runnerPanelErrorMessage(failure))
    }
  }
  return (
    <form noValidate className="grid gap-4" onSubmit={(event) => void submit(event)}>
      <p className="text-muted">{t('desktop.localRunners.anythingLlm.description')}</p>
      <Input
        label={t('desktop.localRunners.anythingLlm.baseUrl')}
        type="url"
        autoComplete="url"
        autoCapitalize="none"
        spellCheck={false}
        placeholder={DEFAULT_ADDRESS}
        value={baseUrl}
        onChange={({ target }) => setBaseUrl(target.value)}
      />
      <Input
        label={t('desktop.localRunners.anythingLlm.apiKey')}
        type="password"
        autoComplete="off"
        placeholder="sk-…"
        value={apiKey}
        onChange={({ target }) => setApiKey(target.value)}
      />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <div className="flex justify-end gap-2">
        <Button variant="ghost" onClick={onClose}>
          {t('desktop.localRunners.anythingLlm.cancel')}
        </Button>
        <Button type="submit" disabled={busy}>
          {busy && <Spinner />}
          {t('desktop.localRunners.anythingLlm.save')}
        </Button>
      </div>
    </form>
  )
}

/** AnythingLLM is reached with an address and a key, which this computer keeps encrypted. */
export default function AnythingLlmConnectModal({ isOpen, busy, onClose, onSubmit }: Props) {
  const t = useText()
  return (
    <Modal isOpen={isOpen} onClose={onClose} size="sm" title={t('desktop.localRunners.anythingLlm.title')}>
      <ConnectForm busy={busy} onClose={onClose} onSubmit={onSubmit} />
    </Modal>
  )
}
