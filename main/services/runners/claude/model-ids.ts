/** Claude's model names: which ones count, how they sort and what people call them. */
import type { LocalRunnerModelOption } from '../../../../shared/runners.ts'

const FAMILIES = ['opus', 'sonnet', 'haiku', 'fable']
const MODEL_ID = /^claude-(?!(?:opus|sonnet|haiku|fable)$)[a-z0-9._:/+[\]-]{1,113}$/
const SHORT_NAME = /^(opus|sonnet|haiku|fable)-\d/

/** Turns a name that some file mentions into a model id; aliases such as `opus` name no model. */
export function normalizeClaudeDetectedModel(name: string): string | undefined {
  const lower = name.trim().toLowerCase()
  if (lower === 'opusplan') return lower
  const id = SHORT_NAME.test(lower) ? `claude-${lower}` : lower
  return MODEL_ID.test(id) ? id : undefined
}

/** Without its date: both forms name the same model. */
export const canonicalClaudeModelId = (id: string) => id.replace(/-\d{8}(?=$|\[)/, '')

/** The best family first. */
function familyRank(id: string) {
  if (id === 'opusplan') return 4
  const rank = ['opus', 'fable', 'sonnet', 'haiku'].findIndex((family) => id.includes(family))
  return rank < 0 ? 5 : rank
}

export const compareClaudeModelIds = (left: string, right: string) =>
  familyRank(left.toLowerCase()) - familyRank(right.toLowerCase()) ||
  right.localeCompare(left, 'en', { numeric: true, sensitivity: 'base' })

export function claudeModelDisplayName(id: string): string {
  if (id === 'opusplan') return 'Opus Plan'
  const pieces = id
    .replace(/^claude-/i, '')
    .replace(/-\d{8}$/, '')
    .split('-')
    .filter(Boolean)
  const [family, ...version] = pieces
  if (!family) return id
  return [family[0]!.toUpperCase() + family.slice(1), version.join('.')].filter(Boolean).join(' ')
}

export function toClaudeLocalRunnerModelOption(id: string, origin: 'session' | 'installed'): LocalRunnerModelOption {
  return {
    provider: 'claude',
    value: id,
    label: claudeModelDisplayName(id),
    description:
      origin === 'session'
        ? 'Detected from local Claude Code sessions.'
        : 'Offered by the installed Claude Code; not used on this computer yet.',
    source: origin === 'session' ? 'claude-code-sessions' : 'claude-code-install',
    ready: true,
    capabilities: { chat: true, reasoning: !id.toLowerCase().includes('haiku'), repoEdits: true },
  }
}

const CLAUDE_MODEL_ID_PARTS = new RegExp(`^claude-(${FAMILIES.join('|')})-(\\d+)(?:-(\\d{1,2}))?(?:-(\\d{8}))?$`)

/** Of each family only the newest major version, and of each version one id, without a date where there is one. */
export function newestClaudeGeneration(ids: string[]): string[] {
  const models = ids.flatMap((id) => {
    const [, family, major, minor = '', date] = CLAUDE_MODEL_ID_PARTS.exec(id) ?? []
    return family ? [{ id, family, major: Number(major), minor, isDated: date !== undefined }] : []
  })
  const newest = (family: string) => Math.max(...models.filter((m) => m.family === family).map((m) => m.major))
  const kept = new Map<string, (typeof models)[number]>()
  for (const model of models) {
    if (model.major !== newest(model.family)) continue
    const key = `${model.family}-${model.minor}`
    const known = kept.get(key)
    if (!known || (known.isDated && !model.isDated)) kept.set(key, model)
  }
  return [...kept.values()].map((model) => model.id)
}
