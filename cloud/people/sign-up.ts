/*
 * Opens accounts and checks the e-mail and password they begin with. openAccount works in a fixed
 * order, as each step needs the id made before it: account, then organization, then first
 * workspace. It sends no mail; mailVerification is a separate call.
 */
import { accounts, hashPassword, type Account } from '../server/accounts.ts'
import { Refusal, requiredText } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { organizations } from '../server/directory.ts'
import { sendMail } from '../server/sent-mails.ts'
import { issueToken } from '../server/one-time-tokens.ts'
import { freeSlug, openFirstWorkspace, openOrganization } from './new-workspace.ts'
import { now } from '../server/input.ts'

/**
 * Only the address looked for is put in lower case, so stored ones must be so already, as
 * requiredEmail returns them.
 */
export const accountByEmail = (cloud: Cloud, email: string) =>
  accounts(cloud).find((account) => account.email === email.trim().toLowerCase())

export function requiredEmail(body: Record<string, unknown>) {
  const email = requiredText(body, 'email').toLowerCase()
  if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This is no e-mail.')
  return email
}

/** The hash of a new password that is long enough. */
export function newPassword(value: unknown) {
  // Nothing is trimmed, so spaces count towards the 8 characters.
  if (typeof value !== 'string' || value.length < 8)
    throw new Refusal(400, 'INVALID_REQUEST_BODY', 'A password has at least 8 characters.')
  return hashPassword(value)
}

export function mailVerification(cloud: Cloud, { id, email, language }: Account) {
  const token = issueToken(cloud, 'email-verification', id, 24 * 60)
  const subject = language === 'fr' ? 'Confirme ton adresse e-mail' : 'Confirm your e-mail address'
  sendMail(cloud, email, subject, `/verify-email?token=${token}`)
}

/** A new account, with a place of its own to start in. */
export function openAccount(cloud: Cloud, fields: Pick<Account, 'email' | 'name' | 'language'> & Partial<Account>) {
  const account = accounts(cloud).add({
    pilotageRole: 'contributor',
    emailVerified: false,
    twoFactorEnabled: false,
    hasPassword: true,
    isSuperAdmin: false,
    onboardingCompletedAt: null,
    preferences: {},
    createdAt: now(),
    passwordHash: '',
    ...fields,
  })
  // The name "Été Bleu" gives "ete-bleu", or "ete-bleu-2" if an organization has that already.
  // People with equal names thus get different addresses.
  const slug = freeSlug(account.name, (taken) =>
    organizations(cloud)
      .all()
      .some((row) => row.slug === taken),
  )
  const organization = openOrganization(cloud, account, { name: account.name, slug, isPersonal: true })
  openFirstWorkspace(cloud, organization, account)
  return account
}
