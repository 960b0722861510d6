/*
 * Draws a follow-up message from its metadata: a digest becomes a button that opens the overview
 * through the persona state, and a single subject becomes a card. The card's data comes from
 * `useInitiative`, which is told when the message has been seen, and until there is data or an
 * error a waiting line stands in its place.
 */
import { Bot } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { useSeen } from '../../../ui/behaviour/useSeen.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { BelowMessageProps, Chat } from '../contract.ts'
import { fieldsIn, textIn } from '../logic/open-object.ts'
import { PellFollowUpCard } from './follow-up/PellFollowUpCard.tsx'
import { useInitiative } from './follow-up/useInitiative.ts'
import { changePersona } from './state.ts'

interface SubjectProps {
  chat: Chat
  initiativeId: string
  /**
   * When set, the card is shown as a past one; undefined shows it as the present state of the
   * initiative.
   */
  followUpId: string | undefined
}

function Subject({ chat, initiativeId, followUpId }: SubjectProps) {
  const t = useText()
  // The watched element is the outer div, which card, error and waiting line share, so it stays
  // the same when one gives way to another.
  const [element, isSeen] = useSeen<HTMLDivElement>('200px')
  // The initiative is tested before `loadError` below, so a card that is already there stays when
  // a later read fails.
  const { initiative, loadError, reload, ...card } = useInitiative(chat, { initiativeId, followUpId, isSeen })
  const { userId } = chat.place
  return (
    <div ref={element} className="max-w-xl min-w-0">
      {initiative ? (
        <PellFollowUpCard
          initiative={initiative}
          isPast={followUpId !== undefined}
          isReadOnly={chat.rights.isSupport || !chat.rights.write}
          isActing={card.isActing}
          problem={card.problem}
          draftKey={`pell-answer.${userId}.${initiativeId}`}
          onSend={card.send}
        />
      ) : loadError ? (
        <Callout
          tone="error"
          role="alert"
          action={
            <Button variant="secondary" size="sm" onClick={() => void reload()}>
              {t('pellFollowUp.retry')}
            </Button>
          }
        >
          {loadError}
        </Callout>
      ) : (
        <p role="status" className="flex min-h-24 items-center gap-2 text-xs text-muted">
          {/* It is read once it comes into sight, and would turn for ever until then. */}
          {isSeen && <Spinner />}
          {t('pellFollowUp.checkingAccess')}
        </p>
      )}
    </div>
  )
}

/** Stands in place of the text of a message in which Pell raises a subject, or sums up several. */
export default function FollowUpMessage({ chat, message }: BelowMessageProps) {
  const t = useText()
  const metadata = fieldsIn(message.metadata)
  // Only the boolean true counts; a text 'true' goes on to the single subject.
  if (metadata['digest'] === true)
    return (
      <Button variant="secondary" size="sm" onClick={() => changePersona(chat, { isFollowUpOpen: true })}>
        <Bot size={14} aria-hidden className="text-ai" />
        {t('pellFollowUp.openOverview')}
      </Button>
    )
  const [initiativeId, followUpId] = [textIn(metadata['initiativeId']), textIn(metadata['followUpId'])]
  if (!initiativeId) return null
  // Used as the key, so another person, workspace or subject starts with fresh state. A missing
  // `followUpId` joins as nothing: 'ada/acme/default/i1/' differs from 'ada/acme/default/i1/f2'.
  const identity = [chat.place.userId, chat.place.orgSlug, chat.place.wsSlug, initiativeId, followUpId].join('/')
  return <Subject key={identity} chat={chat} initiativeId={initiativeId} followUpId={followUpId} />
}
