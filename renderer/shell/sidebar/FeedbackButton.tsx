import { MessageCircleHeart } from 'lucide-react'
import { useText } from '../../core/i18n.ts'
import { useFeedback } from '../feedback/feedback.ts'
import { RailButton } from './RailItem.tsx'

/** Lets people say what they think of the program; a dot says that somebody answered. */
export function FeedbackButton({ tipDisabled }: { tipDisabled: boolean }) {
  const t = useText()
  const feedback = useFeedback()
  if (!feedback?.openComposer) return null
  return (
    <RailButton label={t('feedback.sendTitle')} tipDisabled={tipDisabled} onClick={feedback.openComposer}>
      <MessageCircleHeart size={18} aria-hidden />
      {feedback.userUnread > 0 && <span className="absolute top-1.5 right-1.5 size-1.5 rounded-full bg-accent" />}
    </RailButton>
  )
}
