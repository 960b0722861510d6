/*
 * Draws one entry of a conversation, either written text or a recorded change of status or
 * priority. The kind decides what is shown, while the internal and staff marks decide the frame
 * and the name above it.
 */
import type { FeedbackMessage } from '../../../api/feedback-talk.ts'
import { useText } from '../../../core/i18n.ts'
import { readablePart } from '../../../ui/markdown/long-text.ts'
import { FeedbackTime, priorityName, statusName } from '../marks.tsx'

/**
 * The order matters: an internal change of status has to keep the warning frame, so internal is
 * asked before kind.
 */
function frameOf({ kind, internal, staff }: FeedbackMessage) {
  if (internal) return 'rounded-lg border border-warning/24 bg-warning/6 px-4 py-3'
  if (kind === 'status') return ''
  return staff ? 'rounded-lg border border-line-strong bg-elevated px-4 py-3' : 'py-1'
}

/** Something that was written, or a change that was recorded between the words. */
export function Message({ message }: { message: FeedbackMessage }) {
  const t = useText()
  const { kind, internal, staff, author, body, status = '' } = message
  // Priority changes come under this kind too: an internal entry with a body holds the priority
  // there. With the body 'normal' it reads as a change to that priority; the others are told by
  // their status.
  const isChange = kind === 'status'
  // An empty name falls back as well as a missing one.
  const writer = author?.name || t(staff ? 'feedback.team' : 'feedback.comment')
  return (
    <li className={frameOf(message)}>
      <p className="flex flex-wrap items-baseline gap-x-2 text-xs leading-4.5 text-muted">
        <span className="font-semibold text-ink">{isChange ? t('feedback.update') : writer}</span>
        {internal && <span className="font-medium text-warning">{t('feedback.internalNote')}</span>}
        <FeedbackTime time={message.createdAt} className="text-faint" />
      </p>
      {isChange ? (
        <p className="text-muted">
          {internal && body
            ? `${t('feedback.priorityUpdated')}${t('feedback.colon')}${priorityName(body)}`
            : t('feedback.statusChanged', { status: statusName(status) })}
        </p>
      ) : (
        <p className="mt-1 text-md leading-5.5 wrap-anywhere whitespace-pre-wrap select-text">{readablePart(body)}</p>
      )}
    </li>
  )
}
