import { useText } from '../../core/i18n.ts'
import { runnerMessage } from './rules/runner-messages.ts'

/** What the program or a coding app said of a mission, in the reader's language as far as the sentence is known. */
export default function RunnerSentence({ message }: { message: string }) {
  return runnerMessage(message, useText())
}
