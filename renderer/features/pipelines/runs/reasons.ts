import { isCancelledByUserReason } from '../../../contexts/ai-tasks/follow.ts'
import { messageKeyOfCode } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'

/** What a cloud says to programs, also where only a newer one knows it. */
const CODE = /^[A-Z\d]+(?:_[A-Z\d]+)+$/

/** Why a step or a run failed or waits, in words for people. */
export function reasonOf(told: unknown, otherwise: TextKey = 'pipelines.testRun.unknownError'): string {
  const said = typeof told === 'string' ? told.trim() : ''
  const known = messageKeyOfCode(said)
  return known || !said || CODE.test(said) ? text(known ?? otherwise) : said
}

/** Somebody has ended the run: nothing went wrong with it. */
export const wasStopped = (reason: unknown) =>
  isCancelledByUserReason(reason) || reason === text('pipelines.testRun.runCancelledReason')
