import { FeedbackInbox } from '../../feedback/public.ts'

/** What everybody said about the program. */
export default function AdminFeedbackTab() {
  return <FeedbackInbox admin />
}
