/*
 * Keeps the state of a workspace's guided set-up in session storage: its answers, whether it was
 * put off, and which workspace asked for it. The first two have a key for each organization and
 * workspace, while the request has a single key, so a newer one replaces it. Changes pass through
 * `write`, which raises a counter that tells subscribers to read again. What is read back is
 * checked first, and a storage that fails counts as empty.
 */
import { isWorkspaceSlug } from './slug.ts'
import { createStore } from './store.ts'

/** What the guided set-up of a workspace keeps until the window closes. */
export interface OnboardingSession {
  /** By question. */
  answers: Record<string, unknown>
  selectedLanguage: 'fr' | 'en' | null
  customizeSetup?: true
}

const GUIDED = 'quillon_guided_setup'
const keyOf = (kind: 'session' | 'deferred', orgSlug: string, wsSlug: string) =>
  `quillon_onboarding_${kind}:${orgSlug}:${wsSlug}`

const changes = createStore(0)
export const subscribeSetupMemory = changes.subscribe

function read(key: string): string | null {
  try {
    return sessionStorage.getItem(key)
  } catch {
    return null
  }
}

function write(key: string, value: string | null) {
  try {
    if (value === null) sessionStorage.removeItem(key)
    else sessionStorage.setItem(key, value)
  } catch {
    // the set-up goes on without a memory
  }
  // Raised even when the same text is written again: the store tells its listeners of a different
  // value only, and a higher count is one.
  changes.set((count) => count + 1)
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  value !== null && typeof value === 'object' && !Array.isArray(value)

export function readOnboardingSession(orgSlug: string, wsSlug: string): OnboardingSession | null {
  try {
    // A missing entry becomes the text `null`, which parses to null and is turned away by the next
    // line. Broken JSON ends in the catch.
    const stored: unknown = JSON.parse(read(keyOf('session', orgSlug, wsSlug)) ?? 'null')
    if (!isRecord(stored)) return null
    const { answers, selectedLanguage, customizeSetup } = stored
    return {
      answers: isRecord(answers) ? answers : {},
      selectedLanguage: selectedLanguage === 'fr' || selectedLanguage === 'en' ? selectedLanguage : null,
      ...(customizeSetup === true && { customizeSetup }),
    }
  } catch {
    return null
  }
}
export const saveOnboardingSession = (orgSlug: string, wsSlug: string, session: OnboardingSession) =>
  write(keyOf('session', orgSlug, wsSlug), JSON.stringify(session))
export const clearOnboardingSession = (orgSlug: string, wsSlug: string) =>
  write(keyOf('session', orgSlug, wsSlug), null)

export const deferOnboarding = (orgSlug: string, wsSlug: string) => write(keyOf('deferred', orgSlug, wsSlug), '1')
export const isOnboardingDeferred = (orgSlug: string, wsSlug: string) =>
  read(keyOf('deferred', orgSlug, wsSlug)) === '1'
export const clearOnboardingDeferral = (orgSlug: string, wsSlug: string) =>
  write(keyOf('deferred', orgSlug, wsSlug), null)

/** The workspace whose guided set-up was asked for, as `<organization>/<workspace>`. */
export function readGuidedSetup(): string | null {
  const stored = read(GUIDED)
  const slugs = stored?.split('/') ?? []
  // A slug cannot hold a slash, so exactly two parts are expected: `acme/main` passes, while
  // `acme` and `acme/main/x` give null.
  return slugs.length === 2 && slugs.every(isWorkspaceSlug) ? stored : null
}
export const isGuidedSetupPending = (orgSlug: string, wsSlug: string) => readGuidedSetup() === `${orgSlug}/${wsSlug}`
export function markGuidedSetup(orgSlug: string, wsSlug: string) {
  if (isWorkspaceSlug(orgSlug) && isWorkspaceSlug(wsSlug)) write(GUIDED, `${orgSlug}/${wsSlug}`)
}
export const clearGuidedSetup = () => write(GUIDED, null)

/** The query that opens a new workspace with its guided set-up. */
export function requestGuidedSetup(orgSlug: string, wsSlug: string): string {
  markGuidedSetup(orgSlug, wsSlug)
  return '?setup=guided'
}
