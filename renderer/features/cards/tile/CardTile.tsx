/*
 * Draws one card on a board and joins its presses, keys, context menu and deletion question.
 * Changes to labels and checklist go through optimistic values, so `CardTileBody` and `CardMenu`
 * show them before the server has answered. Both use `commit`, which turns a rejected `updateCard`
 * into `false` so that the values can go back. Rights travel as absent functions: without
 * `updateCard` or `deleteCard` the controls that need them are disabled or missing.
 */
import { useState, type ComponentProps, type KeyboardEvent, type MouseEvent } from 'react'
import type { Card, CardPatch, ChecklistItem } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { getCardDueState } from '../../../ui/dates/due-state.ts'
import { isContextMenuKey, keyboardMenuAnchor } from '../../../ui/menu/keyboard.ts'
import { buildCardReference, referenceAttributes } from '../../../ui/references/references.ts'
import { useSerializedOptimisticValue } from '../../../ui/behaviour/useSerializedOptimisticValue.ts'
import { renumberChecklist, sortedChecklist } from '../logic/checklist.ts'
import { CardTileBody } from './CardTileBody.tsx'
import { CardMenu } from './CardMenu.tsx'
import type { CardSurroundings } from './surroundings.ts'
import { CardDangerActions } from './CardDangerActions.tsx'
import { tileClass } from './tile-class.ts'
import { UnsentMark } from './UnsentMark.tsx'

interface Props {
  card: Card
  around: CardSurroundings
  /** Its detail stands beside the board. */
  isOpen: boolean
  /** Somebody points at it, or its keyboard focus is inside. */
  hasTools: boolean
  /** What makes it something that can be picked up. */
  grip?: ComponentProps<'div'>
  className?: string
}

/**
 * A click that lands in one of these belongs to the control and must not open the card as well.
 */
const CONTROLS = 'button, input, [role="checkbox"]'

/** A card on a board: what it tells, and what can be done with it without opening it. */
export default function CardTile({ card, around, isOpen, hasTools, grip, className = '' }: Props) {
  const t = useText()
  const { openCard, updateCard, archiveCard, deleteCard } = around
  // A point in the window while the menu is open, null while it is closed.
  const [menuAt, setMenuAt] = useState<{ x: number; y: number } | null>(null)
  /** Undefined until the question is first asked: a board has many tiles. */
  const [deletion, setDeletion] = useState<'asked' | 'running' | 'closed'>()

  // Stays undefined without the right to edit, and the checklist and the menu take their cue from
  // that.
  const save = updateCard && ((changes: CardPatch) => updateCard(card.id, changes))
  // If `save` were missing this would answer true without storing anything. That is why `toggle`
  // and `commit` are handed on only behind `save &&`.
  const commit = async (changes: CardPatch) => {
    try {
      // The `await` is needed: a promise returned without it would reject past this `catch`.
      await save?.(changes)
      return true
    } catch {
      // The page has told of it.
      return false
    }
  }
  // Held by the tile and not by the menu, so that the labels on its face change along with the
  // ticks in the menu.
  const [labelIds, changeLabels] = useSerializedOptimisticValue(card.labelIds, (ids) => commit({ labelIds: ids }))
  // The list is kept in display order, and the whole of it is renumbered and sent at each change,
  // not just the step that was ticked.
  const [items, changeItems] = useSerializedOptimisticValue(sortedChecklist(card), (list) =>
    commit({ checklist: renumberChecklist(list) }),
  )
  // Flips the step in the list it is given, which may already hold an earlier tick that
  // `card.checklist` lacks.
  const toggle = ({ id }: ChecklistItem) =>
    changeItems((list) => list.map((item) => (item.id === id ? { ...item, done: !item.done } : item)))
  // Compares by identity: as long as the hook hands back the card's own array, the same card
  // object is passed on, and a copy is made only for a differing choice.
  const shown = labelIds === card.labelIds ? card : { ...card, labelIds }
  const reference = buildCardReference(card, around)

  const onClick = (event: MouseEvent<HTMLElement>) => {
    // `closest` also looks at the ancestors, so a press on the icon inside a button counts as a
    // press on the button.
    if (!(event.target as Element).closest(CONTROLS)) openCard(card.id)
  }
  // Keeps the browser's own menu away, and stops the event so that an element around the tile
  // doesn't answer it too.
  const onMenu = (event: MouseEvent | KeyboardEvent, point: { x: number; y: number }) => {
    event.preventDefault()
    event.stopPropagation()
    setMenuAt(point)
  }
  /** What else a key does, unless it was pressed on something inside. */
  const withMenuKey =
    (onOtherKey?: (event: KeyboardEvent<HTMLDivElement>) => void) => (event: KeyboardEvent<HTMLDivElement>) => {
      // Keys bubble. Without this check a space on a checklist step would tick it and also reach
      // the tile's own key handling, and a key on the face would be handled a second time by the
      // outer element.
      if (event.target !== event.currentTarget) return
      if (isContextMenuKey(event)) onMenu(event, keyboardMenuAnchor(event.currentTarget))
      else onOtherKey?.(event)
    }
  const openByKey = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' && event.key !== ' ') return
    // A space would otherwise scroll the page.
    event.preventDefault()
    openCard(card.id)
  }
  const remove = async () => {
    // The dialog stays open while this runs, since only `closed` shuts it. `closed` differs from
    // undefined in that the dialog remains mounted once it has been asked for.
    setDeletion('running')
    await deleteCard?.(card.id)
    setDeletion('closed')
  }
  // Menu and dialog stand beside the tile's element, not inside it. React passes events up the
  // component tree even out of a portal, so a click in them would otherwise arrive at `onClick`
  // and open the card.
  return (
    <>
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- its face takes the keys */}
      <div
        {...referenceAttributes(reference)}
        {...grip}
        aria-current={isOpen || undefined}
        className={`${tileClass(card, getCardDueState(card, around.today))} ${className}`}
        onClick={onClick}
        onKeyDown={withMenuKey(grip?.onKeyDown)}
        onContextMenu={(event) => onMenu(event, { x: event.clientX, y: event.clientY })}
      >
        <CardTileBody
          card={shown}
          items={items}
          around={around}
          // On a board the tile itself takes the keys.
          {...(!grip?.onKeyDown && { onKeyDown: withMenuKey(openByKey) })}
          onToggleItem={save && toggle}
          tools={
            hasTools && (
              <CardDangerActions
                title={card.title}
                onEdit={() => openCard(card.id, 'overview')}
                onArchive={archiveCard && (() => void archiveCard(card.id))}
                onDelete={deleteCard && (() => setDeletion('asked'))}
                isDeleting={deletion === 'running'}
              />
            )
          }
        />
        <UnsentMark card={card} />
      </div>
      {menuAt && (
        <CardMenu
          card={shown}
          around={around}
          point={menuAt}
          reference={reference}
          save={save && commit}
          changeLabels={changeLabels}
          askToDelete={deleteCard && (() => setDeletion('asked'))}
          onClose={() => setMenuAt(null)}
        />
      )}
      {deletion && (
        <ConfirmDialog
          danger
          isOpen={deletion !== 'closed'}
          title={t('card.deleteTitle')}
          message={t('card.deleteConfirmMessage')}
          confirmLabel={t('common.delete')}
          onConfirm={remove}
          onCancel={() => setDeletion('closed')}
        />
      )}
    </>
  )
}
