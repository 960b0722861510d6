/*
 * Draws up to two highlighted links, one for answers to the person's own feedback and one for
 * administrators, each only while its unread count is above zero.
 */
import { MessageSquareText } from 'lucide-react'
import { Link } from 'react-router'
import { useText } from '../../core/i18n.ts'
import type { Feedback } from '../feedback/feedback.ts'

/** Answers to what the person said about the program, and for administrators what others said. */
export function FeedbackRows({ feedback, onFollow }: { feedback: Feedback; onFollow(): void }) {
  const t = useText()
  // Both links report `onFollow` on the click, beside the navigation, so the owner can react to
  // the person leaving.
  const row = (to: string, label: string) => (
    <Link
      to={to}
      onClick={onFollow}
      className="flex items-center gap-3 border-b border-line bg-accent/8 px-4 py-2.5 font-medium hover:bg-accent/12"
    >
      <MessageSquareText size={15} aria-hidden className="shrink-0 text-accent-text" />
      {label}
    </Link>
  )
  return (
    <>
      {feedback.userUnread > 0 && row('/feedback', t('feedback.bellUser', { count: feedback.userUnread }))}
      {feedback.adminUnread > 0 &&
        row('/super-admin?tab=feedback', t('feedback.bellAdmin', { count: feedback.adminUnread }))}
    </>
  )
}
