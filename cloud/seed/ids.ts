/** The people and places that seeds refer to. Everybody's password is `SEED_PASSWORD`. */
export const SEED_PASSWORD = 'quillon-demo'

export const PEOPLE = {
  ada: 'user-ada',
  lea: 'user-lea',
  marc: 'user-marc',
  nora: 'user-nora',
  victor: 'user-victor',
  /** Signs in with a second factor. */
  iris: 'user-iris',
  /** Has not confirmed the e-mail, and belongs to no workspace. */
  tom: 'user-tom',
} as const

/** What Iris's authenticator app knows. */
export const SEED_TOTP_SECRET = 'JBSWY3DPEHPK3PXPJBSWY3DPEHPK3PXP'

export const ORG = 'org-acme'
/** As the cloud draws them: the main process takes nothing else for a workspace's id. */
export const WORKSPACE = '7c0f4a52-3b1e-4d6a-9f27-5e8b1a6c2d01'
export const FRENCH_WORKSPACE = '7c0f4a52-3b1e-4d6a-9f27-5e8b1a6c2d02'
/** Nobody has arranged its home. */
export const LAB_WORKSPACE = '7c0f4a52-3b1e-4d6a-9f27-5e8b1a6c2d03'

/** A moment so many days from now: seeds stay around today, and what has happened is never still to come. */
export const daysFromNow = (days: number, hour = 9) => {
  const date = new Date()
  date.setDate(date.getDate() + days)
  date.setHours(hour, 0, 0, 0)
  const isAhead = days <= 0 && date.getTime() > Date.now()
  return (isAhead ? new Date(Date.now() - (24 - hour) * 60_000) : date).toISOString()
}
