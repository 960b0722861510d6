/*
 * Keeps one row for each pair of workspace and e-mail, and mails its link. Inviting the same
 * address again overwrites that row, so its old token is found no more.
 */
import { randomBytes } from 'node:crypto'
import type { IssuedInvitation } from '../../renderer/api/workspaces.ts'
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { workspaces } from '../server/directory.ts'
import { sendMail } from '../server/sent-mails.ts'

export interface InvitationRow {
  id: string
  token: string
  workspaceId: string
  email: string
  roleSlug: string
  invitedById: string
  expiresAt: string
  usedAt: string | null
}

/** No mail to these addresses ever arrives, so that a failing one can be tried. */
export const UNREACHABLE_DOMAIN = 'unreachable.test'

/**
 * Seven days, counted anew each time an invitation is issued.
 */
const LIFE_MS = 7 * 86_400_000

export const invitations = (cloud: Cloud) => cloud.table<InvitationRow>('invitations')

type Invited = Pick<InvitationRow, 'workspaceId' | 'email' | 'roleSlug' | 'invitedById'>

/** Mails a new link to the invited person; the one before leads nowhere any more. */
export function issueInvitation(cloud: Cloud, invited: Invited): IssuedInvitation {
  const { workspaceId, email, roleSlug, invitedById } = invited
  const known = invitations(cloud).find((row) => row.workspaceId === workspaceId && row.email === email)
  // 24 random bytes make 32 characters, none of which needs escaping in a link.
  const token = randomBytes(24).toString('base64url')
  const expiresAt = new Date(Date.now() + LIFE_MS).toISOString()
  // usedAt goes back to null, so an invitation that was used before is open again under its new
  // token.
  const row = { workspaceId, email, roleSlug, invitedById, token, expiresAt, usedAt: null }
  if (known) invitations(cloud).change(known.id, row)
  else invitations(cloud).add(row)
  // The row is stored by now, so the caller gets a token that counts although no mail went out.
  if (email.endsWith(`@${UNREACHABLE_DOMAIN}`)) return { token, emailSent: false }
  const workspace = workspaces(cloud).get(workspaceId)!
  const host = accounts(cloud).get(invitedById)?.name ?? workspace.name
  const subject =
    workspace.locale === 'fr' ? `${host} t'invite dans ${workspace.name}` : `${host} invites you to ${workspace.name}`
  sendMail(cloud, email, subject, `/invite/${token}`)
  return { token, emailSent: true }
}
