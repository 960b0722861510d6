/*
 * Draws the list view's table and holds the state its parts share: the chosen rows, the row being
 * renamed, the open menu, and the card or column waiting for confirmation. Hooks supply the
 * groups, the sorted cards, the unfolded card and the moves, and the component joins them into
 * columns, bands and rows for Table. The row tools and the menu only set an id here, and the
 * dialogs at the end start the deletion. Children, when given, take the place of the table while
 * the hooks, the bulk bar and the dialogs stay, so their state survives.
 */
import { Suspense, useEffect, useRef, useState, type KeyboardEvent, type ReactNode } from 'react'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import { useText } from '../../../../core/i18n.ts'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { isTextField } from '../../../../ui/menu/keyboard.ts'
import { useListedChoice, type Ids } from '../../../../ui/rows/choice.ts'
import { keyboardRow } from '../../../../ui/rows/focus.ts'
import { Table } from '../../../../ui/rows/Table.tsx'
import { ColumnDeletion } from '../../dialogs/ColumnDeletion.tsx'
import {
  useCardOperations,
  useColumnOperations,
  useProjectData,
  useProjectPlace,
  useScopeData,
  type PlacedCard,
} from '../../page-context.ts'
import { AddRow } from './AddRow.tsx'
import { BulkActionBar } from './BulkActionBar.tsx'
import { ListMenu } from './ListMenu.tsx'
import { statusColours } from '../looks.ts'
import { RowTools } from './RowTools.tsx'
import { SUBTASK_HEIGHT, SubtaskRows } from './SubtaskRows.tsx'
import { useCardColumns } from './useCardColumns.tsx'
import { useGroups } from './useGroups.tsx'
import { groupsWhileCarrying, useListed } from './useListed.ts'
import { useMoves } from './useMoves.ts'
import { DraggedRow } from './useRowDrag.tsx'
import { useUnfolded } from './useUnfolded.ts'
import { useTitleClicks } from './useTitleClicks.ts'

const ROW_HEIGHT = 36
/**
 * One shared array keeps its identity between renders, so useMoves is not handed a new empty list
 * each time the table has no groups.
 */
const NO_GROUPS = [] as const
/** In fewer pixels the titles would be cut after two words. */
const ROOM = 860
/**
 * Comes on top of ROOM when there are no groups. At 900 pixels the grouped table has its full room
 * (860), while the ungrouped one still counts as narrow (964).
 */
const STATUS = 104

/** The rows of the list view with everything that can be done in them. */
export function CardTable({ width, children }: { width: number; children: ReactNode }) {
  const t = useText()
  const { progressStatuses } = useProjectData()
  const { columns, placedCards } = useScopeData()
  const { scope, view, cardId: openId, openCard } = useProjectPlace()
  const { addCard, updateCard, moveCard, moveCards, archiveCards, deleteCard, deleteCards } = useCardOperations()
  const { deleteColumn } = useColumnOperations()
  const list = useRef<HTMLDivElement>(null)
  const [chosen, setChosen] = useState<Ids>(new Set())
  const [renamedId, setRenamedId] = useState<string | null>(null)
  // Holds the card's id instead of the card, which is looked up again in each render. The menu
  // therefore shows present data and goes away with its card.
  const [menu, setMenu] = useState<{ cardId: string; point: { x: number; y: number } } | null>(null)
  const [doomedId, setDoomedId] = useState<string | null>(null)
  const [doomedColumn, setDoomedColumn] = useState<ScopeColumn | null>(null)

  const { members, sort, setSort, groups, sorted, listed, fold } = useListed()
  const { unfolded, toggle, subtasks, error, tick } = useUnfolded()
  const { drag, carried, onKeyDown, spoken } = useMoves({ list, groups: groups ?? NO_GROUPS, isDown: sort.isDown })
  // Only the drawn rows follow what is being carried; useMoves above works from the groups as
  // listed. Null stays null and means one flat table.
  const shownGroups = groups && groupsWhileCarrying(groups, carried)
  const colours = statusColours(columns, progressStatuses)
  // A width of 0 does not count as narrow. While the unfolded card is leaving, the columns are
  // told that nothing is unfolded, though partsOf still draws its subtasks so that they can fade
  // out.
  const table = useCardColumns({
    members,
    colours,
    isGrouped: groups !== null,
    isNarrow: width > 0 && width < (groups ? ROOM : ROOM + STATUS),
    unfoldedId: unfolded?.isLeaving ? undefined : unfolded?.id,
    onUnfold: toggle,
    renamedId,
    // Ends the renaming only if this card is still the renamed one. If the field has moved from
    // card A to card B, a late end from A must not close the field of B.
    onRenameEnd: (cardId) => setRenamedId((now) => (now === cardId ? null : now)),
  })
  const bands = useGroups(shownGroups, colours, setDoomedColumn)
  // Without updateCard the second argument is undefined, so the title clicks get no way to start a
  // renaming.
  const { openRow, ...clicks } = useTitleClicks(openCard, updateCard && setRenamedId)
  // One of the three operations is enough for the rows to be choosable. The header padding and the
  // subtask rows depend on it too, since the marks take up a column of their own.
  const hasBulk = Boolean(moveCards ?? archiveCards ?? deleteCards)

  // Whatever a search hides is not deleted unseen.
  useListedChoice(sorted, chosen, setChosen)
  const hasChosen = chosen.size > 0
  // Lets the effect tell a choice that has just been emptied from a table that never had one, so
  // that mounting does not pull the focus into the list.
  const hadChosen = useRef(false)
  useEffect(() => {
    // The bar with the button that had the focus goes with the choice.
    if (hadChosen.current && !hasChosen && document.activeElement === document.body)
      keyboardRow(list.current)?.focus({ preventScroll: true })
    // Has to come after the test above, which needs the value of the previous run.
    hadChosen.current = hasChosen
  }, [hasChosen])

  // Runs in the capture phase, so Escape folds the subtasks before a handler further down sees the
  // key, and stopping it there keeps one press from doing two things. The key is let through while
  // a row is carried, while the subtasks are already leaving, and when nothing is unfolded.
  const foldFirst = (event: KeyboardEvent<HTMLElement>) => {
    const { key, target, currentTarget } = event
    // React also passes on events from portals below this element, so the contains test keeps out
    // keys pressed in something drawn elsewhere in the page. In a text field Escape belongs to the
    // field.
    const isHere = currentTarget.contains(target as Node) && !isTextField(target)
    if (key !== 'Escape' || !isHere || !unfolded || unfolded.isLeaving || carried) return
    event.preventDefault()
    event.stopPropagation()
    toggle(unfolded.id)
  }
  // Gives the room below a row and what fills it. Three subtasks take 3 * 36 = 108 pixels, and an
  // error without subtasks takes one row of 36. Until there is either of them the result is null,
  // so no empty gap opens.
  const partsOf = ({ id }: PlacedCard) =>
    id === unfolded?.id && (subtasks.length > 0 || error)
      ? {
          height: SUBTASK_HEIGHT * Math.max(1, subtasks.length),
          content: (
            <SubtaskRows
              subtasks={subtasks}
              error={error}
              tick={tick}
              columns={table.partColumns}
              hasMark={hasBulk}
              isLeaving={unfolded.isLeaving}
              onOpen={(subtask) => openCard(subtask.id)}
            />
          ),
        }
      : null

  // Gives undefined for a missing id or a card that is no longer placed, and then neither the menu
  // nor the dragged row is drawn.
  const cardOf = (id: string | null | undefined) => placedCards.find((card) => card.id === id)
  const menuCard = menu && cardOf(menu.cardId)
  const draggedCard = cardOf(drag.draggedId)
  // The column with the lowest order receives cards added below the ungrouped table. toSorted
  // makes a copy, so the shared columns keep their order; without columns the id is undefined.
  const firstColumnId = columns.toSorted((a, b) => a.order - b.order)[0]?.id
  return (
    <>
      {children || (
        // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- one set of listeners for all rows
        <div
          ref={list}
          // The titles leave room for the button that unfolds subtasks.
          className={`min-h-0 flex-1 [&_.quillon-row]:scroll-mt-17 [&_.quillon-row]:scroll-mb-9 ${hasBulk ? '[&_[role=columnheader]:nth-child(2)]:pl-8' : '[&_[role=columnheader]:first-child]:pl-10'}`}
          onKeyDownCapture={foldFirst}
          onPointerDown={drag.onPointerDown}
          {...clicks}
        >
          <Table<PlacedCard>
            fadesIn
            label={view?.name ?? t('workUnit.module.tasks')}
            place={`list ${view?.id}`}
            rows={shownGroups ? shownGroups.flatMap(({ cards }) => cards) : sorted}
            columns={table.columns}
            sort={sort}
            onSort={setSort}
            nameOf={({ title }) => title}
            rowHeight={ROW_HEIGHT}
            {...(bands && { groups: bands, groupOf: ({ columnId }) => columnId, onFoldGroup: fold })}
            unfoldedOf={partsOf}
            currentId={openId ?? undefined}
            onOpen={openRow}
            onMenu={({ id }, point) => setMenu({ cardId: id, point })}
            onKey={({ id }, { key }) => {
              if (key !== 'F2' || !updateCard) return false
              setRenamedId(id)
              return true
            }}
            {...(hasBulk && { chosenIds: chosen, onChoose: setChosen })}
            actionsOf={({ id }) => (
              <RowTools cardId={id} onGripKey={groups && moveCard ? onKeyDown : undefined} onDelete={setDoomedId} />
            )}
            end={
              !groups &&
              addCard && (
                <div className="flex h-9 items-center border-b border-line pr-4 pl-12">
                  <AddRow draftKey={scope?.id ?? ''} columnId={firstColumnId} addCard={addCard} />
                </div>
              )
            }
          />
        </div>
      )}
      <BulkActionBar chosen={chosen} onChoose={setChosen} listed={listed} columns={columns} colours={colours} />
      <p role="status" aria-live="assertive" className="sr-only">
        {spoken}
      </p>
      {draggedCard && <DraggedRow card={draggedCard} copy={drag.copy} mark={drag.mark} />}
      {/* It loads when it is first asked for, while the rows stay. */}
      <Suspense>
        {menu && menuCard && (
          <ListMenu
            card={menuCard}
            point={menu.point}
            onRename={updateCard && (() => setRenamedId(menuCard.id))}
            onDelete={deleteCard && (() => setDoomedId(menuCard.id))}
            onClose={() => setMenu(null)}
          />
        )}
      </Suspense>
      <ConfirmDialog
        danger
        isOpen={doomedId !== null}
        title={t('card.deleteTitle')}
        message={t('card.deleteConfirmMessage')}
        confirmLabel={t('common.delete')}
        onConfirm={() => {
          // Not awaited: the dialog closes at once while the deletion is still under way.
          if (doomedId) void deleteCard?.(doomedId)
          setDoomedId(null)
        }}
        onCancel={() => setDoomedId(null)}
      />
      {doomedColumn && (
        <ColumnDeletion
          column={doomedColumn}
          onConfirm={async (targetId) => {
            // Awaited, unlike the deletion of a card: the dialog stays until the column is gone,
            // and a rejected promise leaves it open because the next line is not reached.
            await deleteColumn?.(doomedColumn.id, targetId)
            setDoomedColumn(null)
          }}
          onCancel={() => setDoomedColumn(null)}
        />
      )}
    </>
  )
}
