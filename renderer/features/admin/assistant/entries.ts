import type { PellAction, PellKnowledge } from '../../../api/admin-pell.ts'
import { WEBSITE_ORIGIN } from '../../../../shared/addresses.ts'

export type KnowledgeFields = Omit<PellKnowledge, 'id'>
export type ActionFields = Omit<PellAction, 'id'>

export const PELL_KNOWLEDGE_DEFAULTS: KnowledgeFields = {
  title: '',
  content: '',
  locale: 'fr',
  keywords: [],
  enabled: true,
  priority: 0,
}

export const PELL_ACTION_DEFAULTS: ActionFields = {
  slug: '',
  labelFr: '',
  labelEn: '',
  kind: 'link',
  anchor: null,
  descriptionFr: null,
  descriptionEn: null,
  url: '',
  enabled: true,
  position: 0,
}

/** The fields that a form shows of an entry, and nothing else that the cloud may know of it. */
export const fieldsOf = <Fields extends object>(defaults: Fields, entry: Partial<Fields>): Fields => {
  const known = Object.keys(defaults) as (keyof Fields)[]
  return Object.fromEntries(known.map((name) => [name, entry[name] ?? defaults[name]])) as Fields
}

/** An identifier has small letters, digits and hyphens. */
export const cleanSlug = (typed: string) => typed.toLowerCase().replaceAll(/[^a-z0-9-]/g, '')

const DISCORD_HOSTS = ['discord.com', 'discord.gg']

/** The assistant leads visitors to the own website or to Discord: a slip here would reach them all. */
export function isAllowedAddress(text: string) {
  if (!URL.canParse(text)) return false
  const { protocol, origin, hostname } = new URL(text)
  return protocol === 'https:' && (origin === WEBSITE_ORIGIN || DISCORD_HOSTS.includes(hostname))
}
