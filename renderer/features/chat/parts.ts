/** What stands in the panel of the parts that are written apart; null leaves its place empty. */
export { Composer as ChatComposer } from './composer/Composer.tsx'
export { default as ChannelDialogs } from './channels/ChannelDialogs.tsx'
export { default as ChatMenus } from './channels/ChatMenus.tsx'
export { default as BelowMessage } from './pell/BelowMessage.tsx'
export { default as MessageProposal } from './pell/proposal/MessageProposal.tsx'
/** Under the last message, such as "Pell is typing". */
export { default as BelowList } from './pell/BelowList.tsx'

/** In place of the text of a follow-up. */
export { default as FollowUpMessage } from './pell/FollowUpMessage.tsx'
export { default as AboveMessages } from './pell/AboveMessages.tsx'
/** First among the buttons of the header. */
export { default as HeaderTools } from './pell/HeaderTools.tsx'
