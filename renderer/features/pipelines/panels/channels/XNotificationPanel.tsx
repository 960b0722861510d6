/*
 * Draws the settings for what a notification step posts on X, with a preview of the result. The
 * step comes in through the props, and a change goes out through `update` with just the fields
 * that differ, so the panel keeps no copy of the step. Thread and media ids are lists in the step
 * but text on the screen; `LINES` and `COMMAS` translate between the two for `useAsTyped`.
 * `Account` and the preview read the same X status, and both may show an account that is proposed
 * but not yet stored in the step.
 */
import { useId } from 'react'
import type { NotificationStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { focusHeirOf } from '../../../../ui/behaviour/focus-heir.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Input } from '../../../../ui/Input.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import { Reading, useCanEdit } from '../../fields/reading.tsx'
import { TemplateInputField, TemplateTextField } from '../../fields/TemplateField.tsx'
import { useAsTyped } from '../../fields/useAsTyped.ts'
import type { SettingsProps } from '../settings/props.ts'
import { isReady, proposedXAccountOf, xAccountOf } from './accounts.ts'
import { ChannelHeader, Preview, useMainMessage } from './parts.tsx'

type Props = SettingsProps<NotificationStep>

/**
 * The order of the keys is the order of the options, because the select is built from
 * `Object.keys(MODES)`.
 */
const MODES = {
  post: 'pipelines.notifications.xModePost',
  thread: 'pipelines.notifications.xModeThread',
  draft: 'pipelines.notifications.xModeDraft',
  schedule: 'pipelines.notifications.xModeSchedule',
} as const

/**
 * Keeps apart the account that counts and the one that is merely proposed. With two accounts, none
 * named by the step and none active, `account` is undefined and `proposed` is the first: the
 * select already shows it, but the warning stays until its id is in the step.
 */
function Account({ step, host, update }: Props) {
  const t = useText()
  const canEdit = useCanEdit()
  const { value: status, isLoading } = host.integrations.x
  const account = xAccountOf(step, status)
  if (isLoading) return <p className="text-muted">{t('pipelines.notifications.xChecking')}</p>
  if (!isReady(status)) return <Callout tone="warning">{t('pipelines.notifications.xConnectFirst')}</Callout>
  // Whoever may only read can't agree to a proposal, so they see just the account that counts.
  const proposed = canEdit ? proposedXAccountOf(step, status) : account
  // False when the account is found and needs no attention, which leads to the line that names it.
  // Otherwise it holds the key of the warning.
  const warning = account
    ? account.needsAttention && 'pipelines.notifications.xSelectedAccountNeedsAttention'
    : 'pipelines.notifications.xNeedsAccount'
  return (
    <>
      {status.accounts.length > 1 && (
        <ChoiceField
          label={t('pipelines.notifications.xAccount')}
          placeholder={t('pipelines.notifications.xAccountPlaceholder')}
          value={proposed?.accountId}
          options={status.accounts.map(({ accountId, username, label, needsAttention }) => ({
            value: accountId,
            label: `@${username}`,
            ...(label && { description: label }),
            ...(needsAttention && { badge: t('pipelines.notifications.xAccountNeedsAttention') }),
          }))}
          onChange={(chosen) => update({ xAccountId: chosen || undefined })}
        />
      )}
      {warning ? (
        <Callout
          tone="warning"
          action={
            !account &&
            proposed && (
              <Button
                size="sm"
                variant="secondary"
                onClick={() => {
                  // Has to come before the update. Once the id is stored, `account` is found and
                  // this button, which holds the focus, is no longer drawn.
                  focusHeirOf(document.activeElement).watch()
                  update({ xAccountId: proposed.accountId })
                }}
              >
                {t('pipelines.notifications.xUseAccount', { username: proposed.username })}
              </Button>
            )
          }
        >
          {t(warning)}
        </Callout>
      ) : (
        <p className="text-xs text-muted">
          {t('pipelines.notifications.xAccountReady', { username: account?.username ?? '' })}
        </p>
      )}
    </>
  )
}

/**
 * Spaces around a part and empty parts are dropped: 'a, , b,' split at commas gives ['a', 'b'].
 */
const split = (text: string, at: RegExp) =>
  text
    .split(at)
    .map((part) => part.trim())
    .filter(Boolean)
/**
 * Reading loses what writing can't bring back: 'One \n\nTwo' becomes ['One', 'Two'], which is
 * written as 'One\nTwo'. The field therefore shows the text of `useAsTyped`, not the joined list,
 * or an Enter at the end would vanish while typing.
 */
const LINES = { write: (lines: string[]) => lines.join('\n'), read: (text: string) => split(text, /\r?\n/) }
const COMMAS = { write: (ids: string[]) => ids.join(', '), read: (text: string) => split(text, /,/) }

function ThreadField({ step, update }: Props) {
  const t = useText()
  const id = useId()
  const thread = useAsTyped(step.xThreadItems ?? [], (xThreadItems) => update({ xThreadItems }), LINES)
  const label = t('pipelines.notifications.xThreadItems')
  // `useCanEdit` is a hook like those above, so it is called before anything is returned and the
  // order of hooks stays the same for readers and editors.
  if (!useCanEdit()) return <Reading label={label}>{thread.value}</Reading>
  return (
    <Textarea
      id={id}
      label={label}
      rows={6}
      placeholder={t('pipelines.notifications.xThreadItemsPlaceholder')}
      value={thread.value}
      onChange={({ target }) => thread.onType(target.value)}
    />
  )
}

function MediaField({ step, update }: Props) {
  const t = useText()
  // A step without ids is shown as an empty field, and an emptied field stores an empty list.
  const media = useAsTyped(step.xMediaAttachmentIds ?? [], (ids) => update({ xMediaAttachmentIds: ids }), COMMAS)
  const label = t('pipelines.notifications.xMediaIds')
  if (!useCanEdit()) return <Reading label={label}>{media.value}</Reading>
  return (
    <Input
      label={label}
      placeholder={t('pipelines.notifications.xMediaIdsPlaceholder')}
      spellCheck={false}
      autoComplete="off"
      data-voice-dictation-exclude="true"
      value={media.value}
      onChange={({ target }) => media.onType(target.value)}
    />
  )
}

/** What is posted on X, when, and from which account. */
export function XNotificationPanel(props: Props) {
  const { step, host, update } = props
  const t = useText()
  // Defaults for drawing only. A step without `xMode` appears as a post, yet nothing is written to
  // it until somebody chooses.
  const { xMode = 'post', xThreadItems = [], xPostText = '', xScheduleAt = '' } = step
  const account = proposedXAccountOf(step, host.integrations.x.value)
  const main = useMainMessage(step)
  // A thread without items is previewed like a post: its text, or the main message where that text
  // is blank.
  const isThread = xMode === 'thread' && xThreadItems.length > 0
  return (
    <>
      <ChannelHeader channel="x" description="pipelines.notifications.xSettingsDescription" />
      <Account {...props} />
      <ChoiceField
        label={t('pipelines.notifications.xMode')}
        value={xMode}
        options={(Object.keys(MODES) as (keyof typeof MODES)[]).map((value) => ({ value, label: t(MODES[value]) }))}
        onChange={(chosen) => update({ xMode: chosen })}
      />
      <TemplateTextField
        label={t('pipelines.notifications.xPostText')}
        placeholder={t('pipelines.notifications.xPostTextPlaceholder')}
        rows={5}
        steps={host.steps}
        value={xPostText}
        onChange={(next) => update({ xPostText: next })}
      />
      {(xMode === 'thread' || (xMode === 'schedule' && xThreadItems.length > 0)) && <ThreadField {...props} />}
      {xMode === 'schedule' && (
        <TemplateInputField
          label={t('pipelines.notifications.xScheduleAt')}
          placeholder={t('pipelines.notifications.xScheduleAtPlaceholder')}
          steps={host.steps}
          value={xScheduleAt}
          onChange={(next) => update({ xScheduleAt: next })}
        />
      )}
      <MediaField {...props} />
      <Preview title={t('pipelines.notifications.xPreviewTitle')} head={`@${account?.username ?? 'x'}`}>
        {isThread ? xThreadItems.map((item, at) => <p key={at}>{`${at + 1}. ${item}`}</p>) : xPostText.trim() || main}
      </Preview>
    </>
  )
}
