/*
 * Does one thing to many cards by calling the single operations it is given, and collects the
 * failures instead of stopping at them. Moves go one after another because each position depends
 * on the failures before it; archiving and deleting go through a gate. Each operation resolves
 * with the ids that failed, after one line has told of them.
 */
import type { ProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { createGate } from '../../../core/gate.ts'
import { text } from '../../../core/i18n.ts'
import type { CardOperations } from '../page-context.ts'

interface Single {
  can: ProjectAbilities
  isOpen: boolean
  move(cardId: string, columnId: string, order: number, isOneOfMany: true): Promise<void>
  /** Reads the places again, once for all moves: a long board takes longer to read than to change. */
  readMoved(): void
  archive(cardId: string): Promise<void>
  remove(cardId: string): Promise<void>
  showError(message: string | null): void
}

const TEXTS = {
  move: ['card.error.bulkMovePartial', 'card.error.bulkMoveAll'],
  archive: ['card.error.bulkArchivePartial', 'card.error.bulkArchiveAll'],
  delete: ['card.error.bulkDeletePartial', 'card.error.bulkDeleteAll'],
} as const

const AT_ONCE = 8

/** The same for many cards. What fails is told in one line, and stays selected by its id. */
export function bulkOperations({
  can,
  isOpen,
  move,
  readMoved,
  archive,
  remove,
  showError,
}: Single): Partial<CardOperations> {
  // With 2 failures of 5 the first text gets count 2 and total 5; with 5 of 5 the second gets
  // count 5. The reason added is that of the first failure collected.
  const tell = (kind: keyof typeof TEXTS, failures: readonly { error: unknown }[], total: number) => {
    const [first] = failures
    if (!first) return
    const [some, all] = TEXTS[kind]
    const said = failures.length < total ? text(some, { count: failures.length, total }) : text(all, { count: total })
    showError(`${said} ${safeErrorMessage(first.error, '')}`.trim())
  }
  const together =
    (kind: 'archive' | 'delete', work: (cardId: string) => Promise<void>) =>
    async (cardIds: readonly string[], onDone?: (count: number) => void) => {
      const gate = createGate(AT_ONCE)
      const failures: { cardId: string; error: unknown }[] = []
      let count = 0
      // The catch stands before finally, so a failed card counts as progress too and does not end
      // the wait for the others. Failures are listed as they happen, not in the order of cardIds.
      await Promise.all(
        cardIds.map((cardId) =>
          gate(() => work(cardId))
            .catch((error: unknown) => void failures.push({ cardId, error }))
            .finally(() => onDone?.(++count)),
        ),
      )
      tell(kind, failures, cardIds.length)
      return failures.map(({ cardId }) => cardId)
    }

  return {
    ...(can.moveCard &&
      isOpen && {
        async moveCards(cardIds, columnId, onDone) {
          const failures: { cardId: string; error: unknown }[] = []
          // If b fails among a, b, c, then a goes to 0, b was meant for 1, and c goes to 2 - 1 =
          // 1.
          for (const [at, cardId] of cardIds.entries()) {
            try {
              // At the top, one below the other, without a gap for those that failed.
              await move(cardId, columnId, at - failures.length, true)
            } catch (error) {
              failures.push({ cardId, error })
            }
            onDone?.(at + 1)
          }
          readMoved()
          tell('move', failures, cardIds.length)
          return failures.map(({ cardId }) => cardId)
        },
      }),
    ...(can.archiveCard && { archiveCards: together('archive', archive) }),
    ...(can.deleteCard && { deleteCards: together('delete', remove) }),
  }
}
