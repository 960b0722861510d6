import { recognizeRunnerMessage } from '../../../../shared/runner-messages.ts'
import type { Translate } from '../../../core/i18n.ts'

/** What the main process said of a runner, in the reader's language as far as the sentence is known. */
export function runnerMessage(message: string, t: Translate): string {
  const known = recognizeRunnerMessage(message)
  return known ? t(`desktop.runnerMessages.${known.name}`, known.words) : message
}
