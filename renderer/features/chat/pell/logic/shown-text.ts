import type { ChatMessage } from '../../../../api/chat.ts'
import { splitPellMessageChips } from './message-chips.ts'
import { toneOf } from '../../logic/author.ts'
import { fieldsIn, textIn } from '../../logic/open-object.ts'

/** News of the persona about something that it watches. */
export function isFollowUp({ metadata }: ChatMessage) {
  const fields = fieldsIn(metadata)
  return fields['kind'] === 'pell_proactive' && textIn(fields['initiativeId']) !== undefined
}

/** What people read: an agent's marks for chips are drawn below the text. */
export const shownText = (message: ChatMessage) =>
  toneOf(message) === 'agent' ? splitPellMessageChips(message.contentText).body : message.contentText
