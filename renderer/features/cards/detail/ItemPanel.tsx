/*
 * Shows a single part of a card in a scrolling panel, using the component that CARD_SECTIONS holds
 * for it; a part without one gets an empty state.
 */
import { createElement } from 'react'
import { useText } from '../../../core/i18n.ts'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import type { CardItem } from '../data/card-context.ts'
import { CARD_SECTIONS } from './sections.ts'

/** One part of a card, alone. */
export function ItemPanel({ item }: { item: CardItem }) {
  const t = useText()
  const section = CARD_SECTIONS[item]
  return (
    <div className="relative h-full overflow-y-auto overscroll-contain p-5">
      {section ? createElement(section) : <PaneEmpty title={t('common.noItems')} />}
    </div>
  )
}
