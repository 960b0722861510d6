import { AGENT_EMAIL_DOMAIN } from '../../../shared/agent-accounts.ts'

/** The address to show people: none for an agent's, which no mail reaches. */
export const displayEmail = (email: string | null | undefined) =>
  !email || email.trim().toLowerCase().endsWith(`@${AGENT_EMAIL_DOMAIN}`) ? '' : email

const ADDRESS = /^[^\s@]+@[^\s@]+\.[^\s@]+$/
/** Whether mail could reach it, as far as its form tells. */
export const isAddress = (text: string) => ADDRESS.test(text)
