/*
 * Draws one catalog entry as a card with two buttons that do not nest. The title button spreads
 * over the whole card through its before layer, which is placed against the list item, and handles
 * pointing and pinning. The add button is lifted above that layer, or its clicks would pin the
 * card instead.
 */
import { Check, Pin, Plus } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { hueStyle } from '../../../ui/format/hues.ts'
import { CATALOG_CATEGORIES } from './categories.ts'
import type { WidgetCatalogItem } from './entries.ts'

interface CardProps {
  entry: WidgetCatalogItem
  isAdded: boolean
  /**
   * When both are set the pinned border wins over the shown one.
   */
  isShown: boolean
  isPinned: boolean
  /**
   * Called on focus as well as on pointer entry, so moving through the cards by keyboard changes
   * the preview too.
   */
  onPoint(): void
  onPin(): void
  /**
   * isAdded changes the icon and the word but does not disable the button: the same entry can be
   * added again.
   */
  onAdd(): void
}

/** Something that can be added. Pointing at it shows it beside the list, a click keeps it there. */
export function EntryCard({ entry, isAdded, isShown, isPinned, onPoint, onPin, onAdd }: CardProps) {
  const t = useText()
  const { icon: Icon, title, description, size, source, category } = entry
  // The button shows just an icon, so this word and the title together make its accessible name.
  const word = t(isAdded ? 'cockpit.widgets.addedShort' : 'cockpit.widgets.addShort')
  return (
    <li
      className={`relative flex gap-3 rounded-lg border p-3 transition ${isPinned ? 'border-accent' : isShown ? 'border-line-strong bg-hover' : 'border-line hover:border-line-strong'}`}
    >
      <span
        aria-hidden
        style={hueStyle(CATALOG_CATEGORIES[category].hue)}
        className="relative grid size-7 shrink-0 place-items-center rounded-md bg-(--hue)/12 text-(--hue)"
      >
        <Icon size={15} />
        {isPinned && (
          <Pin size={12} className="absolute -right-1 -bottom-1 rounded-full bg-accent-fill p-0.5 text-white" />
        )}
      </span>
      <span className="grid min-w-0 flex-1 content-start">
        <button
          type="button"
          aria-pressed={isPinned}
          aria-label={`${t('cockpit.widgets.previewSelect')} ${title}`}
          onClick={onPin}
          onFocus={onPoint}
          onPointerEnter={onPoint}
          className="text-left font-medium before:absolute before:inset-0 before:rounded-lg"
        >
          {title}
        </button>
        <span className="line-clamp-2 text-xs text-muted">{description}</span>
        <span className="mt-1 truncate text-2xs text-faint tabular-nums">{`${size.w} × ${size.h} · ${source}`}</span>
      </span>
      <Button
        size="sm"
        variant="secondary"
        aria-label={`${word} ${title}`}
        onClick={onAdd}
        className="relative z-1 self-center"
      >
        {isAdded ? <Check size={14} aria-hidden /> : <Plus size={14} aria-hidden />}
      </Button>
    </li>
  )
}
