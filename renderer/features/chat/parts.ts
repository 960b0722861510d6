import type { ComponentType } from 'react'
import type { BelowMessageProps, ChatPartProps } from './contract.ts'

/** What stands in the panel of the parts that are written apart; null leaves its place empty. */
export { Composer as ChatComposer } from './composer/Composer.tsx'
export { default as ChannelDialogs } from './channels/ChannelDialogs.tsx'
export { default as ChatMenus } from './channels/ChatMenus.tsx'
export { default as BelowMessage } from './persona/BelowMessage.tsx'
/** Under the last message, such as "Pell is typing". */
export { default as BelowList } from './persona/BelowList.tsx'

/** In place of the text of a follow-up. */
export const FollowUpMessage = null as ComponentType<BelowMessageProps> | null
export const AboveMessages = null as ComponentType<ChatPartProps> | null
/** First among the buttons of the header. */
export const HeaderTools = null as ComponentType<ChatPartProps> | null
