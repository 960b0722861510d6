/*
 * Draws one message: sender, recipients, time, body and files. The body goes to `MailBodyFrame`
 * together with what it needs to decide on pictures: the person's setting, whether the sender is
 * trusted, a way to fetch a picture through the API and, for those who may write, a way to trust
 * the sender. Bodies and files arrive later than the message itself, so both have a loading state.
 */
import type { MailAttachment, MailMessage, MailMessageBody, MailThread } from '../../../api/mail-records.ts'
import { getMailMessageImage, trustMailImageSender } from '../../../api/mail.ts'
import { useText } from '../../../core/i18n.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { MailBodyFrame } from '../body/MailBodyFrame.tsx'
import { formatMessageTime, initialOf, nameOfSender } from '../logic/messages.ts'
import { useMailPlace } from '../place.ts'
import { useMailbox } from '../view/mailbox.tsx'
import { Attachments, type useAttachments } from './Attachments.tsx'

/**
 * `body` is undefined until it has been loaded, and the preview is passed along with it. `files`
 * holds the attachments of this message alone, while `work` is shared by the whole thread.
 */
interface Props {
  thread: MailThread
  message: MailMessage
  body: MailMessageBody | undefined
  isLoading: boolean
  files: readonly MailAttachment[]
  areFilesLoading: boolean
  work: ReturnType<typeof useAttachments>
}

export function Message({ thread, message, body, isLoading, files, areFilesLoading, work }: Props) {
  const t = useText()
  const { orgSlug, wsSlug, mayWrite } = useMailPlace()
  const { preferences } = useMailbox()
  const { sender, recipients } = message
  // `nameOfSender` gives '' where neither name nor address is known, and `||` then puts in the
  // translated words. The initial in the circle comes from the result.
  const name = nameOfSender(message) || t('mail.unknownSender')
  // The empty array drops people with neither name nor address. Three recipients of whom the
  // second is blank give two names and one comma, not a gap between two commas.
  const to = (recipients.to ?? []).flatMap((person) => person.name || person.email || []).join(', ')
  // May be missing. Then the sender never counts as trusted, and no way to trust them is offered.
  const { email } = sender
  // Empty until the preferences have arrived; the setting for pictures is 'ask' until then, so no
  // sender is taken as trusted too early. The address is put in lower case before the lookup, so
  // the entries must be in lower case to match.
  const trusted = preferences.data?.trustedImageSenders ?? []
  return (
    <article
      aria-label={`${name}, ${formatMessageTime(message)}`}
      className="flex gap-3 rounded-xl border border-line bg-surface p-4 max-sm:gap-2 max-sm:p-3"
    >
      <span
        aria-hidden
        className="grid size-8 shrink-0 place-items-center rounded-full bg-press text-xs font-semibold text-muted"
      >
        {initialOf(name)}
      </span>
      <div className="min-w-0 flex-1">
        <div className="mb-2 flex flex-wrap items-baseline gap-x-2 leading-4.5">
          <span className="font-semibold wrap-anywhere">{name}</span>
          {email && email !== name && <span className="text-xs wrap-anywhere text-muted">{email}</span>}
          {to && <span className="text-xs wrap-anywhere text-muted">{t('mail.toRecipients', { recipients: to })}</span>}
          <time className="ml-auto text-xs text-faint tabular-nums">{formatMessageTime(message)}</time>
        </div>
        <MailBodyFrame
          body={body}
          preview={message.preview}
          isLoading={isLoading}
          title={t('mail.messageBodyTitle', { sender: name })}
          fetchPicture={async (source) =>
            (await getMailMessageImage(orgSlug, wsSlug, thread.id, message.id, source)) ?? undefined
          }
          remoteImages={preferences.data?.remoteImages ?? 'ask'}
          isSenderTrusted={Boolean(email) && trusted.includes(email!.toLowerCase())}
          onTrust={
            mayWrite && email
              ? async () => preferences.change(await trustMailImageSender(orgSlug, wsSlug, email))
              : undefined
          }
        />
        {message.hasAttachments && areFilesLoading && (
          <p role="status" className="mt-4 flex items-center gap-2 text-xs text-muted">
            <Spinner />
            {t('mail.loadingAttachments')}
          </p>
        )}
        {files.length > 0 && <Attachments files={files} work={work} />}
      </div>
    </article>
  )
}
