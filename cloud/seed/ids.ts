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
export const WORKSPACE = 'ws-studio'
export const FRENCH_WORKSPACE = 'ws-atelier'

/** A moment so many days from now: seeds stay around today. */
export const daysFromNow = (days: number, hour = 9) => {
  const date = new Date()
  date.setDate(date.getDate() + days)
  date.setHours(hour, 0, 0, 0)
  return date.toISOString()
}
