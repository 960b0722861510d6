import { createContext, use, useEffect, useState, type ReactNode } from 'react'
import type { CloudUser } from '../../shared/records.ts'
import { getQuillonBridge } from '../core/bridge.ts'

interface AuthState {
  user: CloudUser | null
  loading: boolean
  login(email: string, password: string): Promise<void>
  logout(): Promise<void>
}

const AuthContext = createContext<AuthState | null>(null)

export function AuthProvider({ children }: { children: ReactNode }) {
  const [user, setUser] = useState<CloudUser | null>(null)
  const [loading, setLoading] = useState(true)

  useEffect(() => {
    const restore = async () => {
      const session = await getQuillonBridge()?.session.get()
      setUser(session?.user ?? null)
    }
    restore()
      .catch(() => {})
      .finally(() => setLoading(false))
  }, [])

  const value: AuthState = {
    user,
    loading,
    async login(email, password) {
      const session = await getQuillonBridge()?.session.login({ email, password })
      setUser(session?.user ?? null)
    },
    async logout() {
      await getQuillonBridge()?.session.logout()
      setUser(null)
    },
  }
  return <AuthContext value={value}>{children}</AuthContext>
}

export function useAuth(): AuthState {
  const state = use(AuthContext)
  if (!state) throw new Error('useAuth must be used within AuthProvider')
  return state
}
