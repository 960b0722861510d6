import { ChevronRight, FileText, Link2, ListTree, Paperclip, type LucideIcon } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { cardItemBadge, cardItemSummary } from '../logic/items.ts'
import { useCardDetail, type CardItem } from '../data/card-context.ts'
import { CARD_TEMPLATE_ITEM_LABEL_KEYS } from './stack.ts'

const ICONS: Partial<Record<CardItem, LucideIcon>> = {
  subtasks: ListTree,
  attachments: Paperclip,
  documents: FileText,
  dependencies: Link2,
}

/** One part of a card in a line, which opens it in a panel of its own. */
export function CardItemRow({ item }: { item: CardItem }) {
  const t = useText()
  const detail = useCardDetail()
  const Icon = ICONS[item]
  const badge = cardItemBadge(item, detail)
  return (
    <li>
      <button
        type="button"
        className="group relative flex min-h-10 w-full items-center gap-2.5 px-3 py-2 text-left -outline-offset-2 transition hover:bg-hover"
        onClick={() => detail.openItem(item)}
      >
        {Icon && <Icon size={14} aria-hidden className="shrink-0 text-faint" />}
        <span className="shrink-0 font-medium">{t(CARD_TEMPLATE_ITEM_LABEL_KEYS[item])}</span>
        <span className="min-w-0 flex-1 truncate text-xs text-muted">{cardItemSummary(item, detail)}</span>
        {badge && <span className="shrink-0 text-muted tabular-nums">{badge}</span>}
        <ChevronRight
          size={12}
          aria-hidden
          className="absolute right-0 text-faint opacity-0 transition-opacity group-hover:opacity-100 group-focus-visible:opacity-100"
        />
      </button>
    </li>
  )
}
