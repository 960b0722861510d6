import { RUNNER_MESSAGES } from '../../../../shared/runner-messages.ts'
import type { Translate } from '../../../core/i18n.ts'

type Name = keyof typeof RUNNER_MESSAGES

/** A longer one is what a tool printed. */
const MAX_CHARS = 1_000

/** A name that comes again in the same sentence stands for the same words. */
function patternOf(message: string): RegExp {
  const known = new Set<string>()
  const source = message.replace(/[\\^$.*+?()[\]|]/g, '\\$&').replace(/\{\{(\w+)\}\}/g, (_, name: string) => {
    const isKnown = known.has(name)
    known.add(name)
    return isKnown ? `\\k<${name}>` : `(?<${name}>.+?)`
  })
  return new RegExp(`^${source}$`, 's')
}

const PATTERNS = Object.entries(RUNNER_MESSAGES).map(([name, message]) => [name as Name, patternOf(message)] as const)

/** What the main process said of a runner, in the reader's language as far as the sentence is known. */
export function runnerMessage(message: string, t: Translate): string {
  if (message.length > MAX_CHARS) return message
  for (const [name, pattern] of PATTERNS) {
    const found = pattern.exec(message)
    if (found) return t(`desktop.runnerMessages.${name}`, found.groups)
  }
  return message
}
