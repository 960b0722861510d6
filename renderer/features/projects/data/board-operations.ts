/*
 * Sends changes to the columns of one board and then brings the local lists of columns and tasks
 * into line with them. columnWork does the sending and rejects with words for the person;
 * columnOperations puts it behind the person's abilities and turns most rejections into a shown
 * line and false. The lists change once the cloud has answered, except for a new order, which is
 * handed to the list together with its sending. Orders of all boards share one queue in this
 * module.
 */
import {
  deleteProjectColumn,
  listScopeColumns,
  reorderScopeColumns,
  toldColumn,
  updateProjectColumn,
  type ColumnInput,
  type ScopeColumn,
} from '../../../api/project-columns.ts'
import type { ProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { newestIn, removeOnce, sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { makeOnce, sendOnce, type Attempt } from '../../../ui/forms/made-once.ts'
import { drop, put, replace } from '../logic/list-changes.ts'
import { emptyColumn } from '../logic/placements.ts'
import type { ColumnOperations } from '../page-context.ts'
import type { ProjectLists } from './lists.ts'
import type { ProjectId } from './records.ts'
import { columnCalls } from './send-column.ts'

type Places = Pick<ColumnDesk, 'id' | 'lists'> & { scopeId: string }

/** Each order is a whole one: the last that somebody has made must arrive last. */
let ordering: Promise<unknown> = Promise.resolve()
/**
 * The next order starts whether the one before worked or failed, since send stands in both places
 * of then. One failure therefore does not block the queue, and its rejection still reaches whoever
 * asked for that order.
 */
const inOrder = <Result>(send: () => Promise<Result>) => {
  const turn = ordering.then(send, send)
  ordering = turn
  return turn
}

/** What changes the columns of one board, whichever is open. All of it rejects with words for the person. */
export function columnWork({ id, lists, scopeId }: Places) {
  const at = [id.orgSlug, id.wsSlug, id.projectId] as const
  const columns = lists.columns(scopeId)
  const tasks = lists.tasks(scopeId)
  const saying = async (fallback: TextKey, work: () => Promise<unknown>) => {
    try {
      await work()
    } catch (error) {
      // The first error stays as the cause, so that the words for the person do not hide what
      // really happened.
      throw new UserFacingError(safeErrorMessage(error, text(fallback)), { cause: error })
    }
  }
  return {
    /** What outlives the page brings its own attempt. */
    add: (input: ColumnInput, attempt?: Attempt) =>
      saying('column.error.add', async () => {
        const { make, look } = columnCalls({ ...id, scopeId }, input)
        const made = await (attempt
          ? sendOnce(attempt, make, look)
          : makeOnce(['column', ...at, scopeId, input], make, look))
        columns.change(put(made))
      }),
    update: (columnId: string, changes: Partial<ScopeColumn>) =>
      saying('name' in changes ? 'column.error.rename' : 'column.error.update', async () =>
        columns.change(replace(toldColumn(await sendAgainIfLost(() => updateProjectColumn(...at, columnId, changes))))),
      ),
    remove: (columnId: string, moveCardsTo?: string) =>
      saying('column.error.delete', async () => {
        // The lists stay as they are if this rejects: nothing below runs until the column is gone.
        await removeOnce(
          columnId,
          () => deleteProjectColumn(...at, columnId, { moveCardsTo }),
          newestIn(columns, () => listScopeColumns(...at, scopeId)),
        )
        // Cards leave the column before the column itself goes. With a target they move there;
        // without one their places are dropped from the board. The refresh at the end reads the
        // places again.
        tasks.change((all) =>
          moveCardsTo ? emptyColumn(all, columnId, moveCardsTo) : all.filter((task) => task.columnId !== columnId),
        )
        columns.change(drop(columnId))
        tasks.refresh()
      }),
    reorder: (columnIds: readonly string[]) =>
      saying('api.columns.reorderError', () =>
        columns.attempt(
          (all) =>
            all.map((column): ScopeColumn => {
              // The place in columnIds becomes the order: with k2, k1 the column k2 gets 0 and k1
              // gets 1. A column that is not named gives -1 and keeps its order.
              const order = columnIds.indexOf(column.id)
              return order < 0 ? column : { ...column, order }
            }),
          () => inOrder(() => sendAgainIfLost(() => reorderScopeColumns(...at, scopeId, columnIds))),
        ),
      ),
  }
}

interface ColumnDesk {
  id: ProjectId
  /** None while its columns are not known. */
  scopeId: string | undefined
  lists: ProjectLists
  can: ProjectAbilities
  showError(message: string | null): void
}

export function columnOperations({ id, scopeId, lists, can, showError }: ColumnDesk): ColumnOperations {
  // Without the right, or before the board is known, the operations are absent rather than
  // failing.
  if (!can.editScope || !scopeId) return {}
  const work = columnWork({ id, lists, scopeId })
  const showing =
    <Args extends unknown[]>(act: (...args: Args) => Promise<void>) =>
    (...args: Args) =>
      act(...args).then(
        () => true,
        (error: UserFacingError) => {
          showError(error.message)
          return false
        },
      )
  // Adding is not wrapped: its rejection goes to the caller, who gets no true or false.
  return {
    addColumn: work.add,
    updateColumn: showing(work.update),
    deleteColumn: showing(work.remove),
    reorderColumns: showing(work.reorder),
  }
}
