import { isWholeResult, selectCompletionMessage } from './completion-message.ts'

/** Agents tick off their own plan after their last word, too: that is no work. */
const PLAN = /todo/i

/** Keeps what an agent said last. */
export class LastWord {
  text = ''

  isResult = () => isWholeResult(this.text)

  say(message: string) {
    this.text = selectCompletionMessage(this.text, message)
  }

  /** The agent goes on with these tools: what it said before was not its last word. */
  goOnWith(tools: readonly string[]) {
    if (tools.some((tool) => !PLAN.test(tool))) this.text = ''
  }
}
