import { useState } from 'react'
import { phrase } from '../../../core/names.ts'
import { useText } from '../../../core/i18n.ts'
import { authorOf } from '../logic/author.ts'
import { chatExcerpt } from '../logic/excerpt.ts'
import type { HeldMessage } from '../logic/message-list.ts'
import { shownText } from '../pell/logic/shown-text.ts'

const MOST_LETTERS = 300

interface Props {
  /** Undefined until they are known. */
  messages: readonly HeldMessage[] | undefined
  /** Whose own words are not read out to them. */
  userId: string
}

/** Reads out what others write while the conversation is open. */
export function NewestMessage({ messages, userId }: Props) {
  const t = useText()
  const newest = messages?.findLast(
    ({ senderUserId, sending, deletedAt }) => senderUserId !== userId && !sending && !deletedAt,
  )
  const [said, setSaid] = useState<{ at: string; words: string } | null>(null)
  const at = newest?.createdAt ?? ''
  // What was there when it opened is read, and not told.
  if (messages && !said) setSaid({ at, words: '' })
  else if (newest && said && at > said.at) {
    const words = chatExcerpt(shownText(newest), MOST_LETTERS) || t('appChat.imageAttachmentFallback')
    setSaid({ at, words: phrase(authorOf(newest, t), ': ', words) })
  }
  return (
    <p role="status" className="sr-only">
      {/* A new element is read again, even when it says the same. */}
      <span key={said?.at}>{said?.words}</span>
    </p>
  )
}
