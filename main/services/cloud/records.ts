import { redactSecret } from '../stores/encrypted-json-store.ts'
import type { CloudUser } from '../../../shared/records.ts'

/** The answer of the routes that sign in: a session, or the wish for a second factor. */
export interface CloudSignInReply {
  access_token?: string
  csrfToken?: string
  user: CloudUser
  requiresTwoFactor?: boolean
  twoFactorToken?: string
}

export interface StoredCloudSession {
  apiUrl: string
  accessToken: string
  csrfToken?: string
  user: CloudUser
}

/** What the log may know of a session. */
export const describeSession = (session: StoredCloudSession | null) =>
  session
    ? {
        authenticated: true,
        apiUrl: session.apiUrl,
        userId: session.user.id,
        accessToken: redactSecret(session.accessToken),
        csrfToken: redactSecret(session.csrfToken),
      }
    : { authenticated: false }

export interface SocketToken {
  token: string
  expiresAt?: string
}

export interface MissionMcpLease {
  missionRunId: string
  policyHash: string
  token: string
  url: string
  [field: string]: unknown
}
