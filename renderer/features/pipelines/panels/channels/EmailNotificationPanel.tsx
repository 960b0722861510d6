/*
 * Edits the mail version of a notification: sender account, recipients, subject and body, with a
 * preview below. The outer component works out the sender's address once and gives it to both the
 * sender part and the preview, so the two agree. Each part writes its own fields through the
 * shared update function. Empty texts are not filled in on the step; their fallbacks appear only
 * in the preview.
 */
import type { NotificationStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { ListField } from '../../../../ui/fields/ListField.tsx'
import { displayEmail, isAddress } from '../../../../ui/format/display-email.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import { Reading, useCanEdit } from '../../fields/reading.tsx'
import { TemplateInputField } from '../../fields/TemplateField.tsx'
import { toTemplateToken } from '../../model/tokens.ts'
import { MemberRows, withToggled } from '../settings/MemberMultiSelect.tsx'
import type { SettingsProps } from '../settings/props.ts'
import { emailAccountOf, isReady } from './accounts.ts'
import { ChannelHeader, OwnMessage, Preview, useMainMessage } from './parts.tsx'

type Props = SettingsProps<NotificationStep>

/**
 * Checks in order: still loading, no usable integration, then the account itself. The early
 * returns matter, because the code below them reads status.accounts.
 */
function Sender({ step, host, update, sender }: Props & { sender: string }) {
  const t = useText()
  const { value: status, isLoading } = host.integrations.email
  const account = emailAccountOf(step, status)
  if (isLoading) return <p className="text-muted">{t('pipelines.notifications.emailChecking')}</p>
  if (!isReady(status)) return <Callout tone="warning">{t('pipelines.notifications.emailConnectFirst')}</Callout>
  // Several accounts without a resolved one ask for a choice first; otherwise a resolved account
  // may need attention. If neither holds, the value is falsy and the sender line is shown instead
  // of a warning.
  const warning =
    status.accounts.length > 1 && !account
      ? 'pipelines.notifications.emailNeedsSenderAccount'
      : account?.needsAttention && 'pipelines.notifications.emailSelectedAccountNeedsAttention'
  return (
    <>
      {status.accounts.length > 1 && (
        <ChoiceField
          label={t('pipelines.notifications.emailSenderAccount')}
          placeholder={t('pipelines.notifications.emailSenderAccountPlaceholder')}
          value={account?.accountId}
          options={status.accounts.map(({ accountId, email, provider, label, needsAttention }) => {
            // Drops blank details and those that repeat the address, whatever their case. The Set
            // below then removes an exact repeat: provider "smtp" with label "smtp" gives "smtp",
            // while label "Support" gives "smtp · Support".
            const isSaid = (said: string) => said !== '' && said.toLowerCase() !== email?.toLowerCase()
            const details = [provider, label].map((said) => said?.trim() ?? '').filter(isSaid)
            const description = [...new Set(details)].join(' · ')
            return {
              value: accountId,
              label: email,
              ...(description && { description }),
              ...(needsAttention && { badge: t('pipelines.notifications.emailAccountNeedsAttention') }),
            }
          })}
          onChange={(chosen) => update({ emailAccountId: chosen || undefined })}
        />
      )}
      {warning ? (
        <Callout tone="warning">{t(warning)}</Callout>
      ) : (
        <p className="text-xs text-muted">{t('pipelines.notifications.emailSender', { email: sender })}</p>
      )}
    </>
  )
}

/**
 * Offers the workspace members as recipients, stored on the step by user id. Readers get the
 * chosen names as one line, editors get rows to toggle.
 */
function Members({ step, host, update }: Props) {
  const t = useText()
  const canEdit = useCanEdit()
  const { emailRecipientUserIds: chosen = [] } = step
  // Members without an address can't receive mail, so they are neither offered nor named, even if
  // their id is on the step.
  const members = host.members.filter(({ email }) => email)
  const label = t('pipelines.notifications.emailMembers')
  if (!canEdit)
    return (
      <Reading label={label}>
        {members
          .filter(({ id }) => chosen.includes(id))
          .map(({ name }) => name)
          .join(', ')}
      </Reading>
    )
  return (
    <div role="group" aria-label={label} className="grid gap-1.5">
      <p className="text-xs leading-4 font-semibold text-muted">{label}</p>
      {members.length === 0 && <p className="text-muted">{t('pipelines.notifications.emailNoMembers')}</p>}
      {members.length > 0 && (
        <div className="rounded-lg border border-line p-1">
          <MemberRows
            selected={chosen}
            members={members.map(({ role: _, ...member }) => member)}
            toggle={(id) => update({ emailRecipientUserIds: withToggled(chosen, id) })}
            detailOf={({ email }) => displayEmail(email)}
          />
        </div>
      )}
    </div>
  )
}

/**
 * Each name serves as the field on the step and as the end of its translation key, so renaming one
 * breaks both uses. The fields appear in this order.
 */
const LISTS = { emailTo: 'emailTo', emailCc: 'emailCc', emailBcc: 'emailBcc' } as const

/**
 * Draws the three address lists with the same code. Readers get the addresses joined by commas.
 * For editors, problemOf returns a message for an invalid address and undefined for a good one,
 * and a change writes only the list it was made in.
 */
function Addresses({ step, update }: Props) {
  const t = useText()
  const canEdit = useCanEdit()
  return (Object.keys(LISTS) as (keyof typeof LISTS)[]).map((name) => {
    const label = t(`pipelines.notifications.${name}`)
    // A step that has never had this list counts as having an empty one.
    const values = step[name] ?? []
    if (!canEdit)
      return (
        <Reading key={name} label={label}>
          {values.join(', ')}
        </Reading>
      )
    return (
      <ListField
        key={name}
        label={label}
        placeholder={t('pipelines.notifications.emailAddressPlaceholder')}
        values={values}
        problemOf={(email) =>
          isAddress(email) ? undefined : t('pipelines.notifications.emailInvalidAddress', { email })
        }
        onChange={(next) => update({ [name]: next })}
      />
    )
  })
}

/** Who gets a notification by mail, and what it says. */
export function EmailNotificationPanel(props: Props) {
  const { step, host, update } = props
  const t = useText()
  const status = host.integrations.email.value
  // Uses || so that an empty address falls through as well: the resolved account first, then the
  // integration's sender, then the text for an unknown sender.
  const sender =
    emailAccountOf(step, status)?.email || status?.senderEmail || t('pipelines.notifications.emailSenderUnknown')
  const main = useMainMessage(step)
  // Matches the chosen ids to members with an address, as the member rows do. The preview adds the
  // direct addresses: 2 members and 3 entries in emailTo give 5. Copies in emailCc and emailBcc
  // are not part of that count, and a member whose address is also in emailTo counts twice.
  const members = host.members.filter(({ id, email }) => email && step.emailRecipientUserIds?.includes(id))
  // A subject of only spaces counts as missing. The fallback is a translated text with template
  // tokens in it, so the preview shows the tokens and not the names of a real pipeline and step.
  const subject =
    step.emailSubject?.trim() ||
    t('pipelines.notifications.emailDefaultSubject', {
      pipeline: toTemplateToken('pipeline.name'),
      step: toTemplateToken('step.label'),
    })
  return (
    <>
      <ChannelHeader channel="email" description="pipelines.notifications.emailSettingsDescription" />
      <Sender {...props} sender={sender} />
      <Members {...props} />
      <Addresses {...props} />
      <TemplateInputField
        label={t('pipelines.notifications.emailSubject')}
        placeholder={t('pipelines.notifications.emailSubjectPlaceholder')}
        steps={host.steps}
        value={step.emailSubject ?? ''}
        onChange={(emailSubject) => update({ emailSubject })}
      />
      <OwnMessage
        rows={6}
        label={t('pipelines.notifications.emailCustomMessage')}
        placeholder={t('pipelines.notifications.emailCustomMessagePlaceholder')}
        clearLabel={t('pipelines.notifications.emailUseMainMessage')}
        steps={host.steps}
        value={step.emailMessage}
        onChange={(emailMessage) => update({ emailMessage })}
      />
      <Preview
        title={t('pipelines.notifications.emailPreviewTitle')}
        head={
          <>
            <p>{t('pipelines.notifications.emailFrom', { email: sender })}</p>
            <p>
              {t('pipelines.notifications.emailPreviewRecipients', {
                count: members.length + (step.emailTo?.length ?? 0),
              })}
            </p>
          </>
        }
      >
        <p className="font-medium">{subject}</p>
        <p>{step.emailMessage?.trim() || main}</p>
      </Preview>
    </>
  )
}
