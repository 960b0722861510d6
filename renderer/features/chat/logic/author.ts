import type { ChatMessage } from '../../../api/chat.ts'
import { text } from '../../../core/i18n.ts'

/** Who speaks: a person, an agent, also through its account, or the program itself. */
export const toneOf = ({ senderType, sender }: Pick<ChatMessage, 'senderType' | 'sender'>) =>
  senderType === 'agent' || sender?.isAgent
    ? 'agent'
    : senderType === 'system' || senderType === 'pipeline'
      ? 'system'
      : 'user'

export const authorOf = ({ senderType, sender }: Pick<ChatMessage, 'senderType' | 'sender'>) =>
  senderType === 'pipeline'
    ? text('appChat.pipelineAuthor')
    : sender?.name || sender?.email || text('appChat.workspaceFallback')
