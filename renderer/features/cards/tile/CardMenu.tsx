/*
 * Builds the context menu of one card out of what the person may do with it. `CardMenu` starts
 * with the entry that opens the card and appends the others only where their callback exists, so a
 * missing right leaves no entry behind. `editEntries` supplies the pickers for people, dates,
 * labels and priority, which write through `save` or `changeLabels`. Assignees pass through an
 * optimistic value held here, while the optimistic labels belong to the caller and arrive inside
 * `card`.
 */
import { Archive, CalendarDays, Copy, Pencil, SquareArrowOutUpRight, Tag, Trash2, UserRound } from 'lucide-react'
import type { Card, CardPatch } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { useSerializedOptimisticValue } from '../../../ui/behaviour/useSerializedOptimisticValue.ts'
import { CardDatesMenu } from '../../../ui/cards/CardDatesMenu.tsx'
import { LabelDots } from '../../../ui/cards/LabelDots.tsx'
import { LabelPickerMenu } from '../../../ui/cards/LabelPickerMenu.tsx'
import { isSamePriority } from '../../../ui/cards/priority.ts'
import { PriorityPicker } from '../../../ui/cards/PriorityPicker.tsx'
import { formatShortDate } from '../../../ui/format/date-format.ts'
import { isoDayOf } from '../../../ui/dates/iso-date.ts'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import type { ContextReference } from '../../../ui/menu/reference-menu.ts'
import { AssigneeDropdown } from '../../../ui/people/AssigneeDropdown.tsx'
import { toggleAssignee } from '../../../ui/people/assignees.ts'
import { AvatarStack } from '../../../ui/people/AvatarStack.tsx'
import type { CardSurroundings } from './surroundings.ts'

interface Props {
  card: Card
  around: CardSurroundings
  point: { x: number; y: number }
  reference: ContextReference
  /** Answers whether it was done. Absent for whoever may not edit. */
  save: ((changes: CardPatch) => Promise<boolean>) | undefined
  /**
   * Takes a function of the present ids instead of a finished list, so that a second toggle builds
   * on the first even before `card` has caught up.
   */
  changeLabels(change: (labelIds: string[]) => string[]): void
  /** Where its title can be changed in place. */
  rename?: (() => void) | undefined
  askToDelete: (() => void) | undefined
  onClose(): void
}

interface People {
  /** Those that are chosen already while the cloud still stores the one before. */
  ids: string[]
  /**
   * `next` receives the ids chosen so far. Working from `card.assignees` instead would lose a
   * person picked a moment ago.
   */
  change(next: (ids: string[]) => string[]): void
}

function editEntries(
  { card, around, save, changeLabels }: Props,
  chosen: People,
  t: ReturnType<typeof useText>,
): MenuEntry[] {
  // Without the right to edit, the separator and the priority panel go too, not only the submenus.
  if (!save) return []
  const { members, labels } = around
  const { assignees, labelIds, priority } = card
  // A missing day is dropped by the badge below, so a card with only a due date shows that one day
  // and no arrow.
  const [startDate, dueDate] = [isoDayOf(card.startDate), isoDayOf(card.dueDate)]
  // The ticks follow `chosen.ids` and change at once; the badge shows `assignees` as the card has
  // them and follows when the card itself changes.
  const people: MenuEntry = {
    id: 'assign-picker',
    type: 'submenu',
    isDialog: true,
    label: t('card.assignee'),
    icon: <UserRound />,
    badge: <AvatarStack people={assignees} />,
    content: (
      <AssigneeDropdown
        compact
        autoFocusSearch
        showHeader={false}
        members={[...members]}
        selectedUserIds={chosen.ids}
        onToggle={(id) => chosen.change((ids) => toggleAssignee(ids, id))}
        missingHint={t('card.assigneeOutsideProject')}
      />
    ),
  }
  const dates: MenuEntry = {
    id: 'dates-picker',
    type: 'submenu',
    isDialog: true,
    label: t('card.dates'),
    icon: <CalendarDays />,
    // Without the years, beside which the French name would have no room.
    badge: [startDate, dueDate].flatMap((day) => (day ? formatShortDate(day) : [])).join(' → '),
    content: <CardDatesMenu startDate={startDate} dueDate={dueDate} onChange={(range) => void save({ ...range })} />,
  }
  // The badge starts from the board's labels, so an id on the card whose label no longer exists
  // gives no dot. `onToggle` removes an id that is present and appends one that isn't: `['a',
  // 'b']` toggled with `b` becomes `['a']`, with `c` it becomes `['a', 'b', 'c']`.
  const labelling: MenuEntry = {
    id: 'labels-picker',
    type: 'submenu',
    isDialog: true,
    label: t('taskCard.labels'),
    icon: <Tag />,
    badge: <LabelDots labels={labels.filter(({ id }) => labelIds.includes(id))} />,
    content: (
      <LabelPickerMenu
        labels={labels}
        selectedIds={labelIds}
        onToggle={(id) =>
          changeLabels((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]))
        }
        onClear={() => changeLabels(() => [])}
      />
    ),
  }
  // A panel shows its choices in the menu itself, whereas the entries above open a submenu.
  const picker: MenuEntry = {
    id: 'priority-picker',
    type: 'panel',
    grow: false,
    isolate: false,
    content: (
      <PriorityPicker
        value={priority}
        onChange={(next) => {
          // Choosing the priority the card already has must not cause a save. Choosing none is a
          // real change and goes out as `{ priority: null }`.
          if (!isSamePriority(priority, next)) void save({ priority: next })
        }}
      />
    ),
  }
  // A board without labels has nothing to pick from, so the label entry is left out even if the
  // card still holds old ids.
  return [
    people,
    dates,
    ...(labels.length > 0 ? [labelling] : []),
    { id: 'separator-priority', type: 'separator' },
    picker,
  ]
}

/** Everything that can be done with a card, at a right click on its tile. */
export function CardMenu(props: Props) {
  const { card, around, point, reference, save, rename, askToDelete, onClose } = props
  const { openCard, duplicateCard, archiveCard } = around
  const t = useText()
  // Called even when nothing may be edited, since a hook can't be conditional. The callback has to
  // answer whether the save worked, and a missing `save` counts as not done; in that case no
  // picker is there to call `change`.
  const [ids, change] = useSerializedOptimisticValue(
    card.assignees.map(({ userId }) => userId),
    async (assigneeIds) => (await save?.({ assigneeIds })) ?? false,
  )
  const items: MenuEntry[] = [
    {
      id: 'open',
      label: t('contextMenu.openCard'),
      icon: <SquareArrowOutUpRight />,
      onSelect: () => openCard(card.id),
    },
  ]
  // `CardTile` passes no `rename`, so the menu of a tile on a board lacks this entry.
  if (rename)
    items.push({ id: 'rename', label: t('common.rename'), icon: <Pencil />, shortcut: 'F2', onSelect: rename })
  if (duplicateCard)
    items.push({
      id: 'duplicate',
      label: t('contextMenu.duplicateCard'),
      icon: <Copy />,
      onSelect: () => void duplicateCard(card),
    })
  items.push(...editEntries(props, { ids, change }, t))
  // The separator is pushed together with its entry, here and for deletion, so no line is left
  // with nothing beneath it.
  if (archiveCard)
    items.push(
      { id: 'separator-actions', type: 'separator' },
      { id: 'archive', label: t('common.archive'), icon: <Archive />, onSelect: () => void archiveCard(card.id) },
    )
  // Choosing this only asks. `CardTile` keeps the question in its own state, so the dialog doesn't
  // depend on this menu staying mounted.
  if (askToDelete)
    items.push(
      { id: 'separator-danger', type: 'separator' },
      { id: 'delete', label: t('common.delete'), icon: <Trash2 />, danger: true, onSelect: askToDelete },
    )
  return (
    <ContextMenu
      open
      point={point}
      items={items}
      onClose={onClose}
      ariaLabel={t('toolbar.moreActions')}
      widthClassName="w-64"
      reference={reference}
    />
  )
}
