import { slugifyCapped, validateSlug } from '../../../core/slug.ts'

export const isValidAgentSlug = (slug: string) => validateSlug(slug) === null

export const randomAgentSlug = () =>
  `agent-${Array.from({ length: 6 }, () => Math.floor(Math.random() * 36).toString(36)).join('')}`

/** What an agent is called in addresses: its name, or the fallback where nothing usable is left of that. */
export function deriveAgentSlug(name: string, fallback: string): string {
  if (!name.trim()) return ''
  const slug = slugifyCapped(name)
  return isValidAgentSlug(slug) ? slug : fallback
}
