import { RUNNER_MESSAGES } from '../../../../shared/runner-messages.ts'

type Messages = typeof RUNNER_MESSAGES
type Texts = { [Name in keyof Messages as `desktop.runnerMessages.${Name}`]: string }

/** These sentences come in English, and stay as they are. */
const texts = Object.fromEntries(
  Object.entries(RUNNER_MESSAGES).map(([name, message]) => [`desktop.runnerMessages.${name}`, message]),
) as Texts
export default texts

declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
