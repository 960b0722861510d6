import { lend } from '../../core/lend.ts'

/** What people said about the program: their own comments, or with `admin` everybody's. */
export const FeedbackInbox = lend('feedback', () => import('./inbox/FeedbackInbox.tsx'))
