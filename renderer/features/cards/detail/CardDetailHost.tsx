import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Card } from '../../../api/cards.ts'
import { PanelStackProvider } from '../../../contexts/panel-stack.tsx'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import { RouteErrorBoundary } from '../../../shell/ErrorBoundary.tsx'
import { PanelLoading } from '../../../shell/panels/PanelLoading.tsx'
import { StackedPanelHost } from '../../../shell/panels/StackedPanelHost.tsx'
import { isFilled } from '../../../shell/Slot.tsx'
import { CLOSE_CARD_FOR_FILE_EVENT } from '../../../ui/markdown/file-viewer.ts'
import type { CardProject } from '../data/card-context.ts'
import { CardPanel } from './CardPanel.tsx'
import { createCloseGuards, PanelGuards } from '../data/close-guards.ts'
import { HeaderActions } from './HeaderActions.tsx'
import { useOwnPlace, type CardPlace } from './place.ts'
import { buildAttentionPanelEntry, cardEntry, loadingEntry, panelOf } from './stack.ts'

export interface CardDetailHostProps {
  /** The open card, as the screen below keeps it; null closes its panels. */
  card: Card | null
  /** The id of a card that is on its way: its panel opens already. */
  loadingId?: string | undefined
  project: CardProject
  /** The column in which it stands. */
  columnName?: string | undefined
  /** The screen on which it opens, in the words of the address. */
  panel?: string | null
  attentionId?: string | null
  /** For a screen that keeps `panel` and `attentionId` in its address. */
  onPanelChange?: CardPlace['show']
  onClose(): void
  /** A card was saved: this one, a subtask, or another one that was opened over it. */
  onSaved(card: Card): void
  onDeleted(cardId: string): void
}

interface Shown {
  card: Card | null
  panel: string | null
  columnName: string | undefined
}

/** What the panels show: they stay as they were while they leave. */
function useShown({ card, panel, columnName }: Shown) {
  const [shown, setShown] = useState({ card, panel, columnName })
  const isNew = card !== shown.card || panel !== shown.panel || columnName !== shown.columnName
  if (card && isNew) setShown({ card, panel, columnName })
  return card ? { card, panel, columnName } : shown
}

const keyOf = ({ type, id }: PanelStackEntry) => `${type}:${id}`

/**
 * An open card at the right edge, over whatever screen: the card itself, and above it subtasks, other cards and single
 * parts of them. It stands beside the screen's list, so that a card which moves there keeps its panel and typed text.
 */
export default function CardDetailHost(props: CardDetailHostProps) {
  const { card, loadingId, project, columnName, attentionId = null, onClose, onSaved, onDeleted } = props
  const own = useOwnPlace(card?.id ?? loadingId ?? '', props.panel)
  const place: CardPlace = props.onPanelChange ? { ...own, panel: props.panel ?? null, show: props.onPanelChange } : own
  const { panel, show } = place
  const shown = useShown({ card, panel, columnName })
  /** What was opened over which card. */
  const [above, setAbove] = useState<{ cardId: string; entries: readonly PanelStackEntry[] } | null>(null)
  const [guards] = useState(createCloseGuards)
  // Also when the address has closed the card: it opens by itself the next time.
  if (above && above.cardId !== card?.id) setAbove(null)

  const opened = above?.cardId === card?.id ? (above?.entries ?? []) : []
  const isAttention = (entry: PanelStackEntry) => panelOf(entry).kind === 'attention'
  const isAsked = panel === 'attention' && isFilled('cardAttention') && !opened.some(isAttention)
  const stack = card
    ? [cardEntry(card), ...opened, ...(isAsked ? [buildAttentionPanelEntry(card, attentionId)] : [])]
    : loadingId
      ? [loadingEntry(loadingId)]
      : []

  const change = (next: readonly PanelStackEntry[]) => {
    if (!next.length) {
      setAbove(null)
      return onClose()
    }
    if (!card) return
    setAbove({ cardId: card.id, entries: next.slice(1) })
    const attention = next.map(panelOf).find((open) => open.kind === 'attention')
    if (attention) show('attention', attention.attentionId)
    else if (panel === 'attention') show(null)
  }
  const ask = (next: readonly PanelStackEntry[]) => {
    const kept = new Set(next.map(keyOf))
    const closing = new Set(stack.map(keyOf).filter((key) => !kept.has(key)))
    if (!guards.has(closing)) return change(next)
    return guards.allow(closing).then((isAllowed) => {
      if (isAllowed) change(next)
      return isAllowed
    })
  }

  const closeForFile = useEffectEvent(() => {
    if (card) onClose()
  })
  useEffect(() => {
    const listening = new AbortController()
    // The viewer of the file would be hidden behind the card.
    addEventListener(CLOSE_CARD_FOR_FILE_EVENT, () => closeForFile(), listening)
    return () => listening.abort()
  }, [])

  /** The one that is open by now: what is done with a card may take longer than somebody stays with it. */
  const openId = useRef<string>(undefined)
  useEffect(() => void (openId.current = card?.id ?? loadingId))
  const closeFrom = (id: string) => {
    if (openId.current === id) onClose()
  }

  const isRoot = ({ type, id }: PanelStackEntry) => type === 'task_card' && id === shown.card?.id
  return (
    <PanelStackProvider stack={stack} onStackChange={ask}>
      <StackedPanelHost
        width={520}
        renderHeaderActions={(entry) =>
          shown.card &&
          isRoot(entry) && (
            <HeaderActions
              card={shown.card}
              project={project}
              place={place}
              onSaved={onSaved}
              onDeleted={onDeleted}
              onClose={() => closeFrom(entry.id)}
            />
          )
        }
        renderContent={(entry, goBack) => {
          const open = entry.data ? panelOf(entry) : null
          if (!open) return <PanelLoading isBare />
          return (
            <RouteErrorBoundary>
              <PanelGuards value={(guard) => guards.register(keyOf(entry), guard)}>
                <CardPanel
                  open={open}
                  project={project}
                  isRoot={open.card.id === shown.card?.id}
                  columnName={(open.card.id === shown.card?.id && shown.columnName) || null}
                  place={isRoot(entry) ? { ...place, panel: shown.panel } : undefined}
                  onSaved={onSaved}
                  onClose={goBack}
                />
              </PanelGuards>
            </RouteErrorBoundary>
          )
        }}
      />
    </PanelStackProvider>
  )
}
