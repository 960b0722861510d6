import { updateUserPreferences } from '../../api/account.ts'
import { SessionUnreachableError } from '../../api/auth.ts'
import { clearSocketTokenCache } from '../../api/realtime.ts'
import type { SessionUser, UserPreferences } from '../../api/session-user.ts'
import { clearCsrfToken } from '../../core/csrf.ts'
import { UserFacingError } from '../../core/errors.ts'
import { changeLanguage, currentLanguage } from '../../core/i18n.ts'
import { copyWords } from '../../core/left-words.ts'
import { readLocalDraft, writeLocalDraft } from '../../core/local-drafts.ts'
import { setRecentNavUser } from '../../core/recent-nav.ts'
import { runSignInReturn, runSignOutReset } from '../../core/sign-out.ts'
import { createStore } from '../../core/store.ts'
import { clearLastOrgWorkspace, syncLastOrgWorkspace } from './last-workspace.ts'
import type { SessionWays } from './ways.ts'

export interface SessionState {
  user: SessionUser | null
  /** The first look for a session has not ended yet. */
  loading: boolean
  /** Whose session ended under their hands. */
  expiredSessionEmail: string | null
  /** The cloud did not say whether there is a session. */
  sessionUnreachable: boolean
}

const pick = <Fields extends object>(fields: Fields, names: object) =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => Object.hasOwn(names, name))) as Partial<Fields>

const LAST_PERSON = 'quillon:last-person'

/** Who is signed in, for the whole page. */
export function createSession(ways: Pick<SessionWays, 'restore' | 'refresh' | 'logout'>) {
  const state = createStore<SessionState>({
    user: null,
    loading: true,
    expiredSessionEmail: null,
    sessionUnreachable: false,
  })
  /** Whose data the page's caches may hold, and what was typed here before the window was loaded anew. */
  let lastUserId = readLocalDraft('local', LAST_PERSON, (id) => typeof id === 'string')

  const leave = () => {
    if (lastUserId !== null) copyWords(lastUserId)
  }
  window.addEventListener('pagehide', () => {
    leave()
    // By then all have written down the last words of their fields.
    document.addEventListener('visibilitychange', leave, { once: true })
  })

  const change = (changes: Partial<SessionState>) => state.set((now) => ({ ...now, ...changes }))
  const changePreferences = (userId: string, preferences: Partial<UserPreferences>) => {
    const { user } = state.get()
    if (user?.id === userId) change({ user: { ...user, preferences: { ...user.preferences, ...preferences } } })
  }

  function adopt(user: SessionUser) {
    if (lastUserId !== null && lastUserId !== user.id) runSignOutReset(lastUserId)
    if (state.get().user?.id !== user.id) runSignInReturn(user.id)
    if (lastUserId !== user.id) writeLocalDraft('local', LAST_PERSON, user.id)
    lastUserId = user.id
    setRecentNavUser(user.id)
    change({ user, expiredSessionEmail: null, sessionUnreachable: false })
    if (user.language && user.language !== currentLanguage()) void changeLanguage(user.language)
    syncLastOrgWorkspace(user.preferences, user.id)
  }

  return {
    state,
    adopt,

    /** Looks for a session; an answer that comes after somebody signed in is out of date. */
    async restore(): Promise<SessionUser | null> {
      const before = state.get().user
      try {
        const user = await ways.restore()
        if (state.get().user !== before) return null
        if (user) adopt(user)
        else change({ sessionUnreachable: false })
        return user
      } catch (error) {
        if (error instanceof SessionUnreachableError) change({ sessionUnreachable: true })
        return null
      } finally {
        change({ loading: false })
      }
    },

    /** Reads the account again. An answer for somebody who has left meanwhile signs nobody in. */
    async refresh() {
      const before = state.get().user?.id
      const user = await ways.refresh()
      if (user && [before, user.id].includes(state.get().user?.id)) adopt(user)
    },

    /** The cloud ended the session: what the page shows stays where it is, for whoever signs in again. */
    expire() {
      setRecentNavUser(null)
      clearSocketTokenCache()
      const { user } = state.get()
      if (user) change({ user: null, expiredSessionEmail: user.email })
    },

    async logout() {
      await ways.logout().catch((error: unknown) => {
        // Without an answer of the cloud the page forgets the session all the same.
        if (error instanceof UserFacingError) throw error
      })
      change({ user: null, expiredSessionEmail: null })
      clearLastOrgWorkspace()
      setRecentNavUser(null)
      clearCsrfToken()
      clearSocketTokenCache()
      runSignOutReset(lastUserId)
    },

    /** Shows the change at once; a refused one is taken back, unless somebody else is signed in by then. */
    async updatePreferences(changes: Partial<UserPreferences>) {
      const { user } = state.get()
      if (!user) return
      changePreferences(user.id, changes)
      try {
        changePreferences(user.id, await updateUserPreferences(changes))
      } catch (error) {
        changePreferences(user.id, pick(user.preferences, changes))
        throw error
      }
    },
  }
}
