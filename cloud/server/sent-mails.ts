import { now } from './input.ts'
import type { Cloud } from './cloud.ts'

/** A mail that the real service would send. Tests and people read it through `/__control/mails`. */
interface SentMailRow {
  id: string
  to: string
  subject: string
  /** The address of the web application that the mail leads to. */
  link: string
  /** What it says, where somebody wrote that. */
  text?: string
  sentAt: string
}

export const sentMails = (cloud: Cloud) => cloud.table<SentMailRow>('sentMails')

export const sendMail = (cloud: Cloud, to: string, subject: string, path: string, text?: string) =>
  sentMails(cloud).add({ to, subject, link: cloud.webUrl + path, sentAt: now(), ...(text && { text }) })
