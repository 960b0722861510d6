import type { KeyboardEvent, ReactNode } from 'react'
import type { Card, ChecklistItem } from '../../../api/cards.ts'
import type { CustomField } from '../../../api/project-settings.ts'
import { useText } from '../../../core/i18n.ts'
import { CardAttentionPill } from '../../../ui/cards/CardAttentionPill.tsx'
import { DependencyWaitBadge } from '../../../ui/cards/DependencyWaitBadge.tsx'
import { formatIsoDateShort, isoDayOf } from '../../../ui/dates/iso-date.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { normalizeIfStructured } from '../logic/description.ts'
import { CardLabels } from './CardLabels.tsx'
import { ChecklistPreview } from './ChecklistPreview.tsx'
import { PlanningRow } from './PlanningRow.tsx'
import type { CardSurroundings } from './surroundings.ts'
import { TileFooter } from './TileFooter.tsx'

/** Two lines show; headings before them don't. */
const MOST_READ = 5000

/** What stands on such a line frames other words: the rule of a table, the ends of code, a table of contents. */
const FRAMES = /^(?:(?=[^\n|]*\|)[|: \t-]+|```.*|<div data-type="toc".*)$/gm

/** One line of plain words from what people wrote with headings, lists, tables and bold text. */
const previewOf = ({ description }: Card) =>
  normalizeIfStructured(description ?? '')
    .slice(0, MOST_READ)
    .replaceAll('**', '')
    // Of links and mentions their words.
    .replace(/!?\[([^\]]*)\]\([^)\s]*\)/g, '$1')
    .replace(/^ {0,3}#{1,6}\s.*$/gm, '')
    .replace(FRAMES, '')
    .replace(/^\|.*\|$/gm, (row) => row.replaceAll('|', ' '))
    .replace(/^\s*(?:[-*+]|\d+\.)\s+(?:\[[ x]\]\s+)?/gim, '')
    .replace(/\s+/g, ' ')
    .trim()

/** As the card's fields write it: a year or an order's number has no groups, and a day may lie years ahead. */
const inWords = (value: string | number, type: CustomField['type']) => {
  if (typeof value === 'number') return formatNumber(value, { useGrouping: false, maximumFractionDigits: 10 })
  return (type === 'date' && formatIsoDateShort(isoDayOf(value))) || value
}

interface Props {
  card: Card
  items: readonly ChecklistItem[]
  around: CardSurroundings
  /** On the copy that follows the pointer nothing can be pressed. */
  onKeyDown?: (event: KeyboardEvent<HTMLDivElement>) => void
  onToggleItem?: (item: ChecklistItem) => void
  /** Quick actions, while somebody is at the card. */
  tools?: ReactNode
}

/** What a card tells on a board without being opened. */
export function CardTileBody({ card, items, around, onKeyDown, onToggleItem, tools }: Props) {
  const t = useText()
  const preview = previewOf(card)
  const labels = card.labelIds.flatMap((id) => around.labels.find((label) => label.id === id) ?? [])
  const fields = around.customFields.flatMap(({ id, name, type }) => {
    const value = card.customFields[id] ?? ''
    return value === '' ? [] : [{ id, text: t('card.fieldValue', { name: name ?? '—', value: inWords(value, type) }) }]
  })
  return (
    <>
      {/* A press anywhere on the tile opens it; this part of it says so to the keyboard. */}
      <div
        {...(onKeyDown && { role: 'button', tabIndex: 0, onKeyDown })}
        data-nonnative-button-reason="tile-with-nested-actions"
        className="grid gap-2 rounded-sm outline-offset-4"
      >
        <h3 className="line-clamp-4 leading-4.5 font-medium wrap-anywhere">{card.title || t('common.untitled')}</h3>
        <DependencyWaitBadge card={card} />
        {preview && <p className="-mt-1 line-clamp-2 text-xs leading-4 wrap-anywhere text-muted">{preview}</p>}
        <CardLabels labels={labels} />
        {fields.length > 0 && (
          <div className="flex flex-wrap gap-1">
            {fields.map(({ id, text }) => (
              <span key={id} className="max-w-full truncate rounded-sm bg-hover px-2 text-xs leading-5.5 text-muted">
                {text}
              </span>
            ))}
          </div>
        )}
        <CardAttentionPill card={card} />
        <PlanningRow card={card} today={around.today} />
      </div>
      {items.length > 0 && <ChecklistPreview items={items} onToggle={onToggleItem} />}
      <TileFooter card={card} items={items} tools={tools} />
    </>
  )
}
