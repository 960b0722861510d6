import type { TextKey } from '../../../core/texts.ts'

/** What the cloud said against an invitation. */
export interface InvitationRefusal {
  message: string
  code: string | undefined
  inviterName: string | undefined
}

interface Telling {
  title: TextKey
  hint?: TextKey
  /** Another account may be the invited one. */
  otherAccount?: 'primary' | 'secondary'
}

const TELLINGS: Record<string, Telling> = {
  INVITATION_EMAIL_MISMATCH: {
    title: 'invite.otherAddressTitle',
    hint: 'invite.mismatchHint',
    otherAccount: 'primary',
  },
  INVITATION_EXPIRED: { title: 'invite.expiredTitle', hint: 'invite.expiredHint' },
  INVITATION_ALREADY_USED: { title: 'invite.usedTitle', hint: 'invite.usedHint', otherAccount: 'secondary' },
  INVITATION_NOT_FOUND: { title: 'invite.invalidTitle', hint: 'invite.notFoundHint' },
}

export function tellRefusal({ code = '', inviterName }: InvitationRefusal): Telling {
  const telling = Object.hasOwn(TELLINGS, code) ? TELLINGS[code]! : { title: 'invite.invalidTitle' as const }
  return code === 'INVITATION_EXPIRED' && inviterName ? { ...telling, hint: 'invite.expiredHintFrom' } : telling
}

/**
 * The way back to an invitation from another page. The query takes off one encoding, and the token must still be one
 * segment of the path then, whatever it is made of.
 */
export const backToInvitation = (page: '/login' | '/register', token: string) =>
  `${page}?redirect=/invite/${encodeURIComponent(encodeURIComponent(token))}`
