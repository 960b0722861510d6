import type { TextKey } from '../../../core/texts.ts'
import { recognizeRunnerMessage, type RunnerMessageName } from '../../../../shared/runner-messages.ts'

/** What keeps an agent from working on its computer, as far as a person can mend it. */
export type FailureKind = 'app' | 'folder' | 'model' | 'quota' | 'signedOut' | 'tools'

/** The program's own sentences. */
const KNOWN: Partial<Record<RunnerMessageName, FailureKind>> = {
  noRepository: 'folder',
  repositoryMissing: 'folder',
  repositoryGone: 'folder',
  policyNotEnforced: 'tools',
  toolsNotLimited: 'tools',
  toolsNotWithheld: 'tools',
  runnerChanged: 'tools',
  runnerChangedSinceClaim: 'tools',
  runnerChangedAtLaunch: 'tools',
  notSignedIn: 'signedOut',
  copilotNoToken: 'signedOut',
  noModel: 'model',
  noCursorModel: 'model',
  cursorModelNotReady: 'model',
  claudeNoModel: 'model',
  claudeNoModelYet: 'model',
  codexNoModel: 'model',
  claudeNotFound: 'app',
  codexNotFound: 'app',
  notFound: 'app',
  notExecutable: 'app',
  notExecutableHere: 'app',
  notHeadless: 'app',
  cursorNotHeadless: 'app',
  notStartable: 'app',
  tooOld: 'app',
}

/** How coding apps word what their maker's service answered. The first that fits counts. */
const SAID: [FailureKind, RegExp][] = [
  ['quota', /\b429\b|\b(?:usage|rate|hit your) limit|quota|credit balance|too many requests|out of credits/i],
  ['signedOut', /\b401\b|unauthori[sz]ed|\/login\b|api key|not (?:logged|signed) in|(?:log|sign) in again/i],
  ['model', /selected model|\b404\b.*\bmodel|\bmodel\b.*(?:not (?:exist|found|supported)|unavailable|no access)/i],
]

export function failureKindOf(message: string): FailureKind | undefined {
  const known = recognizeRunnerMessage(message.trim())
  return known ? KNOWN[known.name] : SAID.find(([, pattern]) => pattern.test(message))?.[0]
}

/** The one line that says why an agent stopped. */
export function failureTitle(message: string): TextKey {
  const kind = failureKindOf(message)
  return kind ? `mission.failure.${kind}` : 'card.attention.failure.agentFailed'
}
