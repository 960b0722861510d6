import { RemoteCardPanel } from '../../cards/public.ts'
import type { CardPanelTarget } from '../../cockpit/public.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  card: CardPanelTarget
  onClose(): void
}

/** Loaded with the first card that is opened: the home would otherwise begin with all that cards lend to others. */
export default function OpenedCard({ card, onClose, ...place }: Props) {
  return (
    <RemoteCardPanel
      open
      {...place}
      projectId={card.projectId}
      cardId={card.cardId}
      initialPanel={card.panel ?? null}
      onClose={onClose}
    />
  )
}
