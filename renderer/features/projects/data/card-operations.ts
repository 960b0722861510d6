/*
 * Builds what a person can do with the cards of a project, on the open board or without one. An
 * operation sends its change first and then updates the shared lists of cards and places, so that
 * a failure leaves both as they were, apart from what storeChange does itself. Wrappers add the
 * telling: saying shows the error and throws it on, quietly ends it there. The single archive,
 * delete and move are also handed to the bulk operations, which tell their failures themselves.
 */
import { deleteCard, updateCard, type Card, type CardInput, type CardPatch } from '../../../api/cards.ts'
import { CardDescriptionConflictError } from '../../../api/errors.ts'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import { finalColumnIds, isFinalStatus, statusForColumn } from '../../../api/progress-status-rules.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { ProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { makeOnce, sendOnce, type Attempt } from '../../../ui/forms/made-once.ts'
import { buildCopyTitle } from '../logic/copy-title.ts'
import { drop, dropScopeTask, takeCard, takeScopeTask } from '../logic/list-changes.ts'
import { tasksInColumn } from '../logic/placements.ts'
import { patchOf, takeCardAway } from '../../cards/public.ts'
import type { CardOperations } from '../page-context.ts'
import { bulkOperations } from './bulk-operations.ts'
import type { ProjectLists } from './lists.ts'
import { storeChange } from './moves.ts'
import type { ProjectId } from './records.ts'
import { cardCalls } from './send-card.ts'

interface CardDesk {
  id: ProjectId
  /** None while its columns are not known. */
  scopeId: string | undefined
  lists: ProjectLists
  can: ProjectAbilities
  showError(message: string | null): void
  /** Filters may hide it. */
  onCreated(card: Card & { columnId: string }): void
}

/** What a copy takes over. */
const buildCardCopyInput = (card: Card, title: string): CardInput => ({
  title,
  description: card.description,
  startDate: card.startDate,
  dueDate: card.dueDate,
  priority: card.priority,
  ...(card.assignees.length && { assigneeIds: card.assignees.map(({ userId }) => userId) }),
  labelIds: card.labelIds,
  customFields: card.customFields,
  checklist: (card.checklist ?? [])
    .filter(({ title: item }) => item.trim())
    .map(({ title: item, done, order }, at) => ({ title: item, done, order: order ?? at })),
})

/** Where the copy of a card begins: finished work is not copied as finished. */
function columnOfCopy(
  card: Pick<Card, 'status'>,
  columnId: string | null | undefined,
  columns: readonly ScopeColumn[],
  statuses: readonly ProgressStatus[],
): string | undefined {
  // Either sign is enough: the status of the card itself, or a column that counts as final.
  const isDone = card.status === 'done' || finalColumnIds(columns, statuses).has(columnId ?? '')
  if (!isDone) return columnId ?? undefined
  // Sorted first, because the status of a column is worked out from its position and the number of
  // columns. The first one with progress 0 that is not final wins; if there is none, the result is
  // undefined and the caller decides.
  return columns
    .toSorted((a, b) => a.order - b.order)
    .find((column, at, sorted) => {
      const status = statusForColumn(statuses, column, sorted.length, at, sorted)
      return status.progress === 0 && !isFinalStatus(status)
    })?.id
}

/** Of which card the last failure was told. */
const told: { about: unknown } = { about: undefined }

/**
 * An operation the person may not use, or that needs a board while none is known, is left out of
 * the result, so its presence tells whether it can be offered.
 */
export function cardOperations(desk: CardDesk): CardOperations {
  const { id, scopeId, lists, can, showError } = desk
  const { orgSlug, wsSlug, projectId } = id
  const { cards, known } = lists
  const at = [orgSlug, wsSlug, projectId] as const

  /** Also which cards must be done first, as the tile says. */
  const complain = (error: unknown, fallback: TextKey, about?: unknown) => {
    const message = safeErrorMessage(error, text(fallback))
    // The case is recognised by its wording, so both sides must come from the same text key. Other
    // errors are shown as they are.
    if (message !== text('orchestration.dependenciesUnsatisfied')) return showError(message)
    // A card that is not known, or has no blockers listed, leaves the message without titles.
    const { dependencyState } = known.cards().find(({ id: other }) => other === about) ?? {}
    const titles = (dependencyState?.blockers ?? []).map(({ title }) => title).join(', ')
    showError(titles ? `${message} ${text('orchestration.waitsFor', { titles })}.` : message)
  }
  /** Says what went wrong; the caller may want to know as well. */
  const saying =
    <Args extends unknown[], Result>(fallback: TextKey, work: (...args: Args) => Promise<Result>) =>
    async (...args: Args) => {
      // The first argument names what the work is about. After a failed move of card a, a later
      // success with b leaves the line standing, while a success with a clears it. The mark lives
      // outside cardOperations, so it outlasts a new call of that function.
      const [about] = args
      try {
        const result = await work(...args)
        // What is said of a card goes once the thing has worked.
        if (told.about === about) {
          told.about = undefined
          showError(null)
        }
        return result
      } catch (error) {
        // A conflict over the description gets no line here; it is just passed on to the caller.
        if (!(error instanceof CardDescriptionConflictError)) {
          told.about = about
          complain(error, fallback, about)
        }
        throw error
      }
    }
  // Belongs around saying, which has told the person by then. Used alone it would swallow the
  // error unseen.
  const quietly =
    <Args extends unknown[]>(work: (...args: Args) => Promise<unknown>) =>
    (...args: Args) =>
      work(...args).then(
        () => {},
        () => {},
      )

  /** What outlives the page brings its own attempt. */
  const create = async (input: CardInput, columnId: string | undefined, attempt?: Attempt) => {
    const { make, look: calls } = cardCalls({ ...id, scopeId, columnId }, input)
    // While the cards are being fetched, known is undefined rather than an empty list, because
    // "not read yet" must not look like "there are none".
    const look = {
      ...calls,
      known: known.areCardsLoading() ? undefined : known.cards(),
      // The cloud's first answer may lack it among many alike; an event may have brought it here.
      list: async () => [...(await calls.list()), ...known.cards()],
    }
    const card = await (attempt
      ? sendOnce(attempt, make, look)
      : makeOnce(['card', ...at, scopeId, columnId, input], make, look))
    cards.change(takeCard(card))
    // Without a board there is no place to show, and onCreated is not called either.
    if (!scopeId) return
    const tasks = lists.tasks(scopeId)
    // Its place shows at once, until the cloud has told it.
    if (!known.tasks(scopeId).some(({ taskId }) => taskId === card.id)) {
      // Behind the last card: a column that holds 3 cards gives order 3. The id made up here
      // stands until the places are read again.
      const order = columnId ? tasksInColumn(known.tasks(scopeId), columnId).length : 0
      tasks.change(takeScopeTask({ id: `new-${card.id}`, taskId: card.id, columnId: columnId ?? null, order }))
    }
    tasks.refresh()
    desk.onCreated({ ...card, columnId: columnId ?? '' })
  }
  // Infinity means that no position was asked for, and order is then left out of what is sent. The
  // test is for a finite number, so position 0 is kept.
  const move = async (cardId: string, columnId: string, order = Infinity, isOneOfMany = false) => {
    if (!scopeId) return
    const place = { columnId, ...(Number.isFinite(order) && { order }) }
    // One of many reads nothing afterwards; readMoved does that once at the end for the whole lot.
    await storeChange(id, lists, { cardId, scopeId, place }, { isOneOfMany })
    // The column may have changed the card's status.
    if (!isOneOfMany) cards.refresh()
  }
  const readMoved = () => {
    if (scopeId) lists.tasks(scopeId).refresh()
    cards.refresh()
  }
  // Takes the card from the list of cards and from the open board; the places on other boards are
  // not touched here.
  const forget = (cardId: string) => {
    cards.change(drop(cardId))
    if (scopeId) lists.tasks(scopeId).change(dropScopeTask(cardId))
  }
  const takeAway = async (cardId: string, work: () => Promise<unknown>, archived?: 'all') => {
    // Read before the work, while the card is still in the list. Forgetting comes last, so a card
    // whose removal failed stays visible.
    const title = known.cards().find((card) => card.id === cardId)?.title
    await takeCardAway(at, { id: cardId, title }, work, archived)
    forget(cardId)
  }
  const archive = (cardId: string) => takeAway(cardId, () => updateCard(...at, cardId, { archived: true }))
  const remove = (cardId: string) => takeAway(cardId, () => deleteCard(...at, cardId), 'all')
  const duplicate = async (card: Card) => {
    const columns = scopeId ? known.columns(scopeId) : []
    // Without a board, or for a card that has no place on it, the copy starts with no column to go
    // by.
    const place = scopeId && known.tasks(scopeId).find(({ taskId }) => taskId === card.id)
    const columnId = columnOfCopy(card, place ? place.columnId : undefined, columns, known.progressStatuses())
    // Stops when the board has columns but none fits. If no columns are known, the copy is made
    // without one.
    if (!columnId && columns.length) throw new UserFacingError(text('card.duplicateNeedsInitialColumn'))
    const title = buildCopyTitle(card.title, text('common.untitled'), text('card.duplicateCopyMark'))
    await create(buildCardCopyInput(card, title), columnId)
  }

  return {
    cardSaved(card) {
      if (card.archived) return forget(card.id)
      // Must be worked out before the card is put into the list, or it would never count as back.
      // Subtasks are left out.
      const isBack = !card.parentTaskId && !known.cards().some(({ id: other }) => other === card.id)
      cards.change(takeCard(card))
      // From the archive: it has its old place again.
      if (isBack && scopeId) lists.tasks(scopeId).refresh()
    },
    cardDeleted: forget,
    ...(can.createCard &&
      scopeId && {
        // Not wrapped in saying: a failure goes to the caller, with no line shown from here.
        addCard: ({ columnId, ...input }, attempt) => create(input, columnId, attempt),
        duplicateCard(card) {
          showError(null)
          return quietly(saying('card.error.duplicate', duplicate))(card)
        },
      }),
    ...(can.editCard && {
      updateCard: saying('card.error.update', (cardId: string, patch: CardPatch, subtask?: Card) =>
        storeChange(id, lists, patchOf(cardId, subtask, patch)),
      ),
    }),
    ...(can.archiveCard && { archiveCard: quietly(saying('card.error.archive', archive)) }),
    ...(can.deleteCard && { deleteCard: quietly(saying('card.error.delete', remove)) }),
    ...(can.moveCard &&
      scopeId && {
        moveCard: quietly(
          saying('card.error.move', (cardId: string, columnId: string, order?: number) =>
            move(cardId, columnId, order),
          ),
        ),
      }),
    ...bulkOperations({ can, move, readMoved, archive, remove, showError, isOpen: Boolean(scopeId) }),
  }
}
