import type { ChatMessage } from '../../../api/chat.ts'
import type { Translate } from '../../../core/i18n.ts'

/** Who speaks: a person, an agent, also through its account, or the program itself. */
export const toneOf = ({ senderType, sender }: Pick<ChatMessage, 'senderType' | 'sender'>) =>
  senderType === 'agent' || sender?.isAgent
    ? 'agent'
    : senderType === 'system' || senderType === 'pipeline'
      ? 'system'
      : 'user'

/** Of a message that is answered only the sender is known. */
interface Spoken {
  senderType?: ChatMessage['senderType']
  sender?: { name: string; email: string } | null
}

export const authorOf = ({ senderType, sender }: Spoken, t: Translate) =>
  senderType === 'pipeline'
    ? t('appChat.pipelineAuthor')
    : sender?.name || sender?.email || t('appChat.workspaceFallback')
