/*
 * Turns a mail thread into a card through a form that starts with the thread's subject and a
 * summary of its last message. What people type is kept as a draft for the project and thread. On
 * submit the description is escaped into markdown, the card is created through `makeOnce`, and
 * then the draft is given up, the dialog closed and a notice set.
 */
import { createCard, listCardsPage } from '../../../api/cards.ts'
import type { MailThread } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { FormDialog } from '../../../ui/forms/FormDialog.tsx'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useMailPlace, type MailPlace } from '../place.ts'
import { formatMessageTime, nameOfSender } from '../logic/messages.ts'
import { plainTextAsMarkdown } from '../logic/plain-text.ts'
import { useWords } from '../view/words.tsx'

interface Props {
  thread: MailThread
  isOpen: boolean
  onClose(): void
}

/**
 * The card is part of the key, so a changed title or description counts as another card.
 */
const createCardOnce = ({ orgSlug, wsSlug, projectId }: MailPlace, card: { title: string; description: string }) => {
  const at = [orgSlug, wsSlug, projectId] as const
  return makeOnce(['card of a mail', ...at, card], () => createCard(...at, card), {
    list: async () => (await listCardsPage(...at, { search: card.title })).data,
    // Title and description must both match exactly, since two mails can share a subject.
    isIt: ({ title, description }) => title === card.title && description === card.description,
  })
}

/** Makes a card of a thread's newest message. Give it the thread's id as `key`: the words belong to one thread. */
export function CardDialog({ thread, isOpen, onClose }: Props) {
  const t = useText()
  const place = useMailPlace()
  const words = useWords()
  const first = () => {
    // Undefined for a thread without messages. The text then names an unknown sender, leaves out
    // the date line and says that there is no preview.
    const message = thread.messages.at(-1)
    const date = message && formatMessageTime(message)
    return [
      t('mail.taskSource', { sender: (message && nameOfSender(message)) || t('mail.unknownSender') }),
      ...(date ? [t('mail.taskDate', { date })] : []),
      '',
      message?.preview || t('mail.previewUnavailable'),
    ].join('\n')
  }
  // Project and thread are both in the draft's name, so the words for one thread do not turn up in
  // the form of another.
  const { form, change, taken } = useFormDraft(`mail-card.${place.projectId}.${thread.id}`, {
    title: thread.subject ?? '',
    description: first(),
  })
  const { title, description } = form
  const { isBusy, error, submit } = useSubmission(isOpen, 'mail.taskCreateError')
  return (
    <FormDialog
      isOpen={isOpen}
      title={t('mail.createTaskTitle')}
      submitLabel={t('mail.createTask')}
      busyLabel={t('common.creating')}
      isBusy={isBusy}
      canSubmit={Boolean(title.trim())}
      error={error}
      onClose={onClose}
      onSubmit={() =>
        void submit(
          async () => {
            // Escaping happens here and not in the form: the field keeps plain words, and a typed
            // "# big" reaches the card as those characters and not as a heading.
            await createCardOnce(place, {
              title: title.trim(),
              description: plainTextAsMarkdown(description).trim(),
            })
            // Reached after the card exists. If creating it throws, this is skipped, and the draft
            // is not given up.
            taken()
          },
          () => {
            onClose()
            words.setNotice(t('mail.taskCreated'))
          },
        )
      }
    >
      <p className="text-xs text-muted">{t('mail.createTaskHint')}</p>
      <Input
        autoFocus
        label={t('mail.taskTitle')}
        value={title}
        onChange={({ currentTarget }) => change({ title: currentTarget.value })}
      />
      <Textarea
        label={t('mail.taskDescription')}
        rows={8}
        value={description}
        onChange={({ currentTarget }) => change({ description: currentTarget.value })}
      />
    </FormDialog>
  )
}
