/*
 * Holds the three dialogs for API tokens: creating one, showing its secret and confirming that one
 * is revoked. The first and the last open and close through the panel, whereas the secret appears
 * whenever the `freshToken` store holds one, whatever the panel says. Creating and revoking both
 * refresh the shared token list once they have succeeded.
 */
import { useState } from 'react'
import { API_TOKEN_SCOPES, revokeApiToken } from '../../../api/api-tokens.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { CopyBox } from '../../../ui/CopyBox.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { FormDialog } from '../../../ui/forms/FormDialog.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSecretCloseGuard } from '../../../ui/forms/useSecretCloseGuard.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import type { AccountPanel } from './account-panel.ts'
import { freshToken, makeToken } from './fresh-token.ts'
import {
  API_TOKEN_DEFAULT_SCOPES,
  API_TOKEN_EXPIRY_CHOICES,
  API_TOKEN_SCOPE_LABEL_KEYS,
  apiTokenExpiresAt,
  toggleScope,
  type ApiTokenExpiry,
  type useApiTokens,
} from './tokens.ts'

interface Props {
  panel: AccountPanel
  data: ReturnType<typeof useApiTokens>
}

/**
 * Without the cast `expiry` would widen to any string, which the select field's type doesn't
 * accept.
 */
const EMPTY = { name: '', expiry: '90' as ApiTokenExpiry, scopes: API_TOKEN_DEFAULT_SCOPES }

function CreateToken({ panel, data }: Props) {
  const t = useText()
  const isOpen = panel.panel === 'create-token'
  const { form, change, taken, giveUp } = useFormDraft('new-token', EMPTY)
  // Remembers that the form was sent without a scope. The message also needs the list to be empty
  // now, so ticking a first scope removes it without another submission.
  const [hasNoScope, setNoScope] = useState(false)
  const { isBusy, error, submit } = useSubmission(
    isOpen,
    'api.tokens.createTokenFailed',
    t('settings.createTokenTitle'),
  )
  const create = () => {
    // Set on each submission, so a valid one also clears the mark of an earlier refusal.
    setNoScope(form.scopes.length === 0)
    if (form.scopes.length === 0) return
    // Gathered before the request starts, so editing the form meanwhile doesn't alter what is
    // sent. The end date is worked out at this moment, not when the choice was made.
    const wanted = { name: form.name.trim(), scopes: [...form.scopes], expiresAt: apiTokenExpiresAt(form.expiry) }
    void submit(
      async () => {
        // Has to come first: if it rejects, the draft isn't marked as taken and the list isn't
        // refreshed.
        await makeToken(wanted)
        taken()
        data.list.refresh()
      },
      () => panel.close(),
    )
  }
  return (
    <FormDialog
      isOpen={isOpen}
      title={t('settings.createTokenTitle')}
      submitLabel={t('settings.create')}
      busyLabel={t('settings.creating')}
      isBusy={isBusy}
      canSubmit={form.name.trim() !== ''}
      error={hasNoScope && form.scopes.length === 0 ? t('settings.tokenScopesRequired') : error}
      onSubmit={create}
      onClose={() => {
        // Passes on whether a submission is still running, so the draft can be handled differently
        // from that of an idle form.
        giveUp(isBusy)
        panel.close()
      }}
    >
      <Input
        autoFocus
        label={t('settings.tokenName')}
        placeholder={t('settings.tokenNamePlaceholder')}
        value={form.name}
        onChange={(event) => change({ name: event.target.value })}
      />
      <SelectField<ApiTokenExpiry>
        label={t('settings.tokenExpiry')}
        value={form.expiry}
        options={API_TOKEN_EXPIRY_CHOICES.map((value) => ({ value, label: t(`settings.tokenExpiry.${value}`) }))}
        onChange={(expiry) => change({ expiry })}
      />
      <fieldset className="grid gap-1">
        <legend className="mb-1 text-xs leading-4 font-semibold text-muted">{t('settings.tokenScopes')}</legend>
        {API_TOKEN_SCOPES.map((scope) => (
          <label key={scope} className="flex cursor-pointer items-center gap-2.5 py-1">
            <Checkbox
              checked={form.scopes.includes(scope)}
              ariaLabel={t(API_TOKEN_SCOPE_LABEL_KEYS[scope])}
              onChange={() => change({ scopes: toggleScope(form.scopes, scope) })}
            />
            {t(API_TOKEN_SCOPE_LABEL_KEYS[scope])}
          </label>
        ))}
      </fieldset>
    </FormDialog>
  )
}

/** Shows a new token until it was copied or given up, wherever the person has gone in between. */
function FreshToken({ token: { name, secret } }: { token: { name: string; secret: string } }) {
  const t = useText()
  // Kept apart from the store, because emptying the store unmounts this component. Closing
  // therefore sets this flag first, and the store is cleared only after the modal has closed.
  const [isOpen, setOpen] = useState(true)
  // The modal's own way of closing and the button both go through this guard, and copying the
  // secret is reported to it. A new way to close has to call `requestClose` too, or it would
  // bypass the confirmation.
  const guard = useSecretCloseGuard(() => setOpen(false))
  return (
    <>
      <Modal
        isOpen={isOpen}
        size="sm"
        title={name}
        onClose={guard.requestClose}
        onAfterClose={() => freshToken.set(null)}
      >
        <div className="grid gap-3">
          <Callout tone="warning">{t('settings.tokenCopyNotice')}</Callout>
          <CopyBox text={secret} label={t('settings.copyToken')} onCopied={guard.markCopied} />
          <div className="mt-1 flex justify-end">
            <Button variant="secondary" onClick={guard.requestClose}>
              {t('common.close')}
            </Button>
          </div>
        </div>
      </Modal>
      {guard.confirm}
    </>
  )
}

function RevokeToken({ panel, data }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { revokedId } = panel
  const revoke = async (id: string) => {
    try {
      await changeOnce(() => revokeApiToken(id), {
        read: data.read,
        // Holds when no unrevoked token with this id is left: one that has vanished from the list
        // counts as revoked, and so does one still listed with a `revokedAt`.
        isDone: (all) => !all.some((token) => token.id === id && !token.revokedAt),
      })
    } catch (error) {
      const message = safeErrorMessage(error, t('api.tokens.revokeTokenFailed'))
      // Leaves before the panel is closed, so the confirmation stays open and can be used again.
      return addNotification({ type: 'error', message })
    }
    addNotification({ type: 'success', message: t('settings.tokenRevoked') })
    panel.close()
    // Takes the row out at once; the refresh after it brings the list in line with the server.
    data.list.change((all) => all.filter((token) => token.id !== id))
    data.list.refresh()
  }
  return (
    <ConfirmDialog
      isOpen={revokedId !== undefined}
      danger
      title={t('settings.revokeTokenTitle')}
      message={t('settings.revokeTokenMessage')}
      confirmLabel={t('settings.revokeToken')}
      onConfirm={() => revokedId && revoke(revokedId)}
      onCancel={() => panel.close()}
    />
  )
}

export function TokenDialogs(props: Props) {
  // Read here and not in the dialog, so the dialog exists only while there is a token. Its key is
  // the secret: a second token gets a new dialog that starts open, even if the first was just
  // being closed.
  const fresh = useStore(freshToken)
  return (
    <>
      <CreateToken {...props} />
      {fresh && <FreshToken key={fresh.secret} token={fresh} />}
      <RevokeToken {...props} />
    </>
  )
}
