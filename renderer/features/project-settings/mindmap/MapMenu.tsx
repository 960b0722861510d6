/*
 * Builds the context menu of the map and carries out its entries: hanging a card under another,
 * detaching it, or creating a card at the clicked spot. The menu itself is owned by the caller
 * through menu and onClose, while the card that waits for a new parent is kept here. Candidates
 * for that parent leave out the present one and those for which regroup.problemOf names a problem.
 * Creating runs in a fixed order: make the card, save its place, reload, close the menu, open the
 * card, move the camera.
 */
import { CornerDownRight, Plus, Scissors } from 'lucide-react'
import { useState } from 'react'
import type { MindmapCard } from '../../../api/scopes.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { expectField, expectNothing } from '../../../ui/behaviour/expect-field.ts'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import { useCamera } from './canvas/camera.ts'
import type { useCreateCard } from './data/create-card.ts'
import type { MapFocus } from './data/focus.ts'
import { noMoveError, type usePositions } from './data/positions.ts'
import type { useRegroup } from './data/regroup.ts'
import { HangDialog } from './HangDialog.tsx'
import type { Point } from './model/layout.ts'

export interface MindmapContextMenuState {
  /** On the page, and on the canvas. */
  point: Point
  at: Point
  /**
   * Undefined when the click hit no card; the entries for hanging and detaching are then left out.
   */
  cardId: string | undefined
}

interface Props {
  menu: MindmapContextMenuState | null
  onClose(): void
  cards: ReadonlyMap<string, MindmapCard>
  /** Those that another one can hang under. */
  shown: readonly MindmapCard[]
  regroup: ReturnType<typeof useRegroup>
  createCard: ReturnType<typeof useCreateCard>
  move: ReturnType<typeof usePositions>['move']
  reload(): Promise<unknown>
  onCreated: MapFocus['open']
}

/** What a right click on the map offers, and the choice of another parent that it leads to. */
export function MapMenu({ menu, onClose, cards, shown, regroup, createCard, move, reload, onCreated }: Props) {
  const t = useText()
  const camera = useCamera()
  const [isCreating, setCreating] = useState(false)
  // Kept apart from menu, so the dialog doesn't need the menu to stay open.
  const [hangingCard, setHangingCard] = useState<MindmapCard | null>(null)

  const create = async ({ at }: MindmapContextMenuState) => {
    // The entry stays on screen while a card is being made, so a second call has to be turned away
    // here.
    if (!createCard || isCreating) return
    expectField()
    setCreating(true)
    regroup.setError('')
    try {
      const card = await createCard()
      // Saved before the reload and with a handler of its own. Without a move function the whole
      // chain is skipped and the creation goes on.
      await move?.(new Map([[card.id, at]])).catch(noMoveError)
      await reload()
      onClose()
      // The new card has no parent, so its place in the forest is written by hand: it is its own
      // root at depth 0.
      const mindmap = { isRoot: true, rootCardId: card.id, depth: 0 }
      onCreated({ ...card, columnId: card.columnId ?? '', mindmap }, 'overview')
      // Zooms in when needed but never out: from 0.5 it goes to 0.72, while 1.2 stays 1.2.
      void camera.setCenter(at.x + 120, at.y + 44, { zoom: Math.max(camera.getZoom(), 0.72), duration: 520 })
    } catch (error) {
      expectNothing()
      regroup.setError(safeErrorMessage(error, t('api.cards.createTaskError')))
    }
    // Reached after success and failure alike, since the catch doesn't throw again.
    setCreating(false)
  }
  const itemsOf = (now: MindmapContextMenuState): MenuEntry[] => {
    const card = cards.get(now.cardId ?? '')
    const items: MenuEntry[] = []
    if (card && regroup.mayRegroup) {
      items.push({
        id: 'hang',
        label: t('mindmap.hangUnder'),
        icon: <CornerDownRight />,
        onSelect: () => setHangingCard(card),
      })
      // A card without a parent is a root already and has nothing to be detached from.
      if (card.parentTaskId)
        items.push({
          id: 'detach',
          label: t('mindmap.detach'),
          icon: <Scissors />,
          onSelect: () => regroup.hang(card.id, null),
        })
    }
    if (createCard)
      items.push({
        id: 'create',
        label: t(isCreating ? 'common.creating' : 'mindmap.createCardHere'),
        icon: <Plus />,
        disabled: isCreating,
        keepOpen: true,
        // Because of keepOpen the menu stays and shows the busy label; create closes it after the
        // reload, and a failure leaves it open for another try.
        onSelect: () => void create(now),
      })
    return items
  }
  return (
    <>
      {menu && (
        <ContextMenu
          open
          point={menu.point}
          items={itemsOf(menu)}
          ariaLabel={t('mindmap.contextMenuTitle')}
          reference={false}
          onClose={onClose}
        />
      )}
      {hangingCard && (
        <HangDialog
          card={hangingCard}
          parents={shown.filter(
            ({ id }) => id !== hangingCard.parentTaskId && regroup.problemOf(hangingCard.id, id) === null,
          )}
          onChoose={(parentId) => {
            // Clearing the state first is harmless: hangingCard in this closure still holds the
            // card of this render.
            setHangingCard(null)
            regroup.hang(hangingCard.id, parentId)
          }}
          onClose={() => setHangingCard(null)}
        />
      )}
    </>
  )
}
