import { CloudUpload } from 'lucide-react'
import type { Card } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { useIsUnsent } from '../data/unsent-changes.ts'

/** Says quietly that the cloud doesn't have the latest change of a card. Quick answers never show it. */
export function UnsentMark({ card }: { card: Card }) {
  const t = useText()
  if (!useIsUnsent(card.projectId, card.id)) return null
  return (
    <CloudUpload
      size={10}
      role="img"
      aria-label={t('forms.notStoredYet')}
      className="absolute top-0.5 right-0.5 animate-fade-in text-faint [animation-delay:1s] [animation-fill-mode:both]"
    />
  )
}
