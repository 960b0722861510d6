/*
 * Shows four mail preferences as selects and saves them by themselves when one changes. The stored
 * record lives in the shared mailbox state, and the form works on a copy of just the four fields.
 * A change alters the copy, the autosave hook sees a new draft key, and `saveOver` gets what it
 * needs to read the newest record, send the changes and put the result back into the shared state.
 * The form is mounted only once the stored record is known.
 */
import { useState } from 'react'
import type { MailPreferences } from '../../../api/mail-records.ts'
import { getMailPreferences, saveMailPreferences } from '../../../api/mail.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SettingsRow } from '../../../ui/layout/SettingsRow.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { normalizeMailPreferences } from '../data/mailboxes.ts'
import { nameOfAccount } from '../logic/threads.ts'
import { useMailPlace } from '../place.ts'
import { useMailbox } from '../view/mailbox.tsx'
import { MailSettingsSection } from './MailSettingsSection.tsx'
import { saveOver } from '../data/save-over.ts'

/**
 * The part of the preferences that this form edits. Other fields of the record stay out of the
 * draft.
 */
type Shown = Pick<MailPreferences, 'defaultAccountId' | 'undoSendSeconds' | 'remoteImages' | 'density'>

/**
 * The fields are picked by name, so anything else in the stored record doesn't slip into the
 * draft. A new setting has to be added here, in `Shown` and in `keyOf`.
 */
const shownOf = ({ defaultAccountId, undoSendSeconds, remoteImages, density }: MailPreferences): Shown => ({
  defaultAccountId,
  undoSendSeconds,
  remoteImages,
  density,
})
/**
 * Turns the four values into one text for comparing. No account, 10 seconds, `ask` and `compact`
 * give " 10 ask compact". A field left out of it could change without the key changing, and the
 * autosave would have no sign of it.
 */
const keyOf = ({ defaultAccountId, undoSendSeconds, remoteImages, density }: Shown) =>
  [defaultAccountId ?? '', undoSendSeconds, remoteImages, density].join(' ')
/**
 * Spread into the four selects so that they share one width and look.
 */
const SELECT = { className: 'w-56 max-w-full', triggerClassName: 'quillon-input quillon-input-compact' }

/**
 * Expects a loaded record. Its `stored` prop can be replaced while the form is open, by its own
 * save or by a newer read.
 */
function Form({ stored }: { stored: MailPreferences }) {
  const t = useText()
  const { orgSlug, wsSlug } = useMailPlace()
  const mailbox = useMailbox()
  // Taken from `stored` on the first render only. Later versions of the record reach the draft
  // through `onServerChange`.
  const [shown, setShown] = useState(() => shownOf(stored))
  // The hook is given the draft and the stored state as keys made by the same function, so equal
  // settings give equal keys.
  const { state, error, retry } = useFormAutosave({
    draftKey: keyOf(shown),
    serverKey: keyOf(stored),
    canSave: true,
    // Replaces all four fields of the draft with those of the record now stored.
    onServerChange: () => setShown(shownOf(stored)),
    // `isSure` and `own` come from the hook and are handed on to `saveOver` as they are.
    save: (isSure, own) =>
      saveOver(shown, own, isSure, {
        // A fresh read from the server, not the cached record, which may be behind a change made
        // elsewhere.
        read: () => getMailPreferences(orgSlug, wsSlug),
        // The fresh record is normalized before its fields are picked, so that it can be compared
        // with a draft of the same shape.
        formOf: (newest) => shownOf(normalizeMailPreferences(newest)),
        put: mailbox.preferences.change,
        // Receives the changes that `saveOver` worked out, not the draft as a whole.
        send: (changes) => saveMailPreferences(orgSlug, wsSlug, changes),
      }),
    keep: { name: `mail-preferences:${orgSlug}/${wsSlug}`, draft: shown, isMerged: true, restore: setShown },
  })
  // Lays one field over the current draft. The selects work with text, so values are turned back
  // on the way in: "10" becomes the number 10, and the empty choice for the sender becomes null,
  // meaning automatic.
  const change = (next: Partial<Shown>) => setShown({ ...shown, ...next })
  return (
    <MailSettingsSection
      title={t('mail.settingsBehavior')}
      end={
        <AutosaveStatus
          state={state}
          errorMessage={safeErrorMessage(error, t('mail.preferencesSaveError'))}
          onRetry={retry}
        />
      }
    >
      {mailbox.accounts.length > 1 && (
        <SettingsRow label={t('mail.defaultSenderAccount')}>
          <SelectField
            {...SELECT}
            ariaLabel={t('mail.defaultSenderAccount')}
            value={shown.defaultAccountId ?? ''}
            options={[
              { value: '', label: t('mail.defaultAccountAutomatic') },
              ...mailbox.accounts.map((account) => ({
                value: account.id,
                label: nameOfAccount(account),
                description: account.email,
              })),
            ]}
            onChange={(id) => change({ defaultAccountId: id || null })}
          />
        </SettingsRow>
      )}
      <SettingsRow label={t('mail.undoDelay')}>
        <SelectField
          {...SELECT}
          ariaLabel={t('mail.undoDelay')}
          value={String(shown.undoSendSeconds)}
          options={[0, 5, 10, 20, 30].map((count) => ({
            value: String(count),
            label: count ? t('mail.undoSeconds', { count }) : t('mail.undoDisabled'),
          }))}
          onChange={(seconds) => change({ undoSendSeconds: Number(seconds) })}
        />
      </SettingsRow>
      <SettingsRow label={t('mail.remoteImagesLabel')}>
        <SelectField
          {...SELECT}
          ariaLabel={t('mail.remoteImagesLabel')}
          value={shown.remoteImages}
          options={(['ask', 'always', 'never'] as const).map((value) => ({
            value,
            label: t(`mail.remoteImages.${value}`),
          }))}
          onChange={(remoteImages) => change({ remoteImages })}
        />
      </SettingsRow>
      <SettingsRow label={t('mail.densityLabel')}>
        <SelectField
          {...SELECT}
          ariaLabel={t('mail.densityLabel')}
          value={shown.density}
          options={(['compact', 'comfortable'] as const).map((value) => ({ value, label: t(`mail.density.${value}`) }))}
          onChange={(density) => change({ density })}
        />
      </SettingsRow>
    </MailSettingsSection>
  )
}

/** How the mail behaves for the person. Until that is known there is nothing to change: a guess would be saved over it. */
export function MailPreferencesForm() {
  const t = useText()
  // The query state is shared through the mailbox, so a save made in `Form` comes back here as new
  // `data`.
  const { data, error, refetch, isFetching } = useMailbox().preferences
  // Data is looked at before the error. If a later refresh fails, the form with the known record
  // stays open and a draft in it isn't lost.
  if (data) return <Form stored={data} />
  return (
    <MailSettingsSection title={t('mail.settingsBehavior')}>
      <RetryCallout onRetry={refetch} isRetrying={isFetching}>
        {safeErrorMessage(error, t('mail.preferencesLoadError'))}
      </RetryCallout>
    </MailSettingsSection>
  )
}
