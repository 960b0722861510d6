import { lend } from '../../core/lend.ts'

/** The chat inside a screen of somebody else's, such as a widget of the cockpit. */
export const EmbeddedChat = lend('chat', () => import('./panel/EmbeddedChat.tsx'))
