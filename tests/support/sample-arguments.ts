import { ORG, PEOPLE, SEED_PASSWORD, WORKSPACE } from '../../cloud/seed/ids.ts'
import { CARDS, PROJECTS } from '../../cloud/seed/plan.ts'
import type { Cloud } from '../../cloud/server/cloud.ts'

/** Where the samples live, by table: rows that name these fit together. */
const HOME = { organizations: ORG, workspaces: WORKSPACE, projects: PROJECTS.relaunch.id, cards: CARDS.checkout.id }

/** Whether all of that still stands: some functions delete it. */
export const isHome = (cloud: Cloud) => Object.entries(HOME).every(([table, id]) => cloud.table(table).get(id))

const place = { orgSlug: 'acme', wsSlug: 'default', projectId: HOME.projects }
const file = new File(['Step,Visitors\nCart,1200\n'], 'steps.csv', { type: 'text/csv' })

/** What a parameter or a field of this name is given, wherever it occurs. Ids come from the seeded rows. */
const BY_NAME: Record<string, unknown> = {
  ...place,
  org: place.orgSlug,
  ws: place.wsSlug,
  location: place,
  signal: undefined,
  cursor: undefined,
  scheduledFor: undefined,
  expiresAt: undefined,
  siblingFields: {},
  payload: {},
  file,
  files: [file],
  from: '2026-01-01',
  to: '2026-12-31',
  startedAt: '2026-01-01T09:00:00.000Z',
  email: 'lea@acme.test',
  password: SEED_PASSWORD,
  currentPassword: SEED_PASSWORD,
  newPassword: SEED_PASSWORD,
  lang: 'en',
  language: 'en',
  provider: 'codex',
  contextType: 'project',
  entityType: 'pipeline_test_run',
  contextId: HOME.projects,
  contentText: 'sample',
  displayName: 'sample',
  emoji: '👍',
  limit: 20,
  days: 30,
  hours: 48,
  month: '2026-03',
  stepIndex: 0,
  sequence: 0,
  elapsedMs: 0,
  scopes: ['chat:read'],
  names: ['First', 'Second'],
  identities: [PEOPLE.ada],
  orgId: ORG,
  // No rows of their own, or none before somebody works.
  ...Object.fromEntries(
    ['assigneeId', 'commandId', 'exportId', 'guildId', 'publicationId', 'questionId'].map((name) => [name, 'sample']),
  ),
}
/** Where a name means something else. */
const BY_FUNCTION: Record<string, Record<string, unknown>> = {
  saveMailDraft: { content: { revision: 1, to: ['ada@acme.test'], cc: [], bcc: [], subject: 'Sample' } },
}
const FLAGS = new Set(['acceptTerms', 'approved', 'enabled', 'paused', 'pinned', 'relaunch'])
const RECORDS = new Set(['answers', 'changes', 'filters', 'permissions', 'preferences', 'prefs', 'settings'])
const TEXTS = new Set(
  `action actionType activityStatus answer code content credential description error evidence feedback filename fullName
  id jobTitle kind label mode module name need objective note originalName reason redirect reference returnTo search setupMode
  signatureText slug source summary title token twoFactorToken username`.split(/\s+/),
)

const plural = (word: string) =>
  /[^aeiou]y$/.test(word) ? `${word.slice(0, -1)}ies` : word + (word.endsWith('h') ? 'es' : 's')
const TABLES: Record<string, string> = {
  agentUserId: 'accounts',
  assetId: 'mediaAssets',
  entityId: 'pipelineRuns',
  entryId: 'pellKnowledge',
  itemId: 'auditLog',
  modelId: 'modelCatalog',
  orderId: 'standingOrders',
  organizationId: 'organizations',
  outboxId: 'mailOutbox',
  sourceId: 'projects',
  subtaskId: 'cards',
  taskId: 'cards',
  userId: 'accounts',
}

/** The id of a seeded row of this kind: one that lies where the samples live, if there is any. */
function seededId(cloud: Cloud, family: string, name: string) {
  const kind = plural(name.slice(0, -'Id'.length)).toLowerCase()
  const tables = Object.keys(cloud.counts()).filter((table) => table.toLowerCase().endsWith(kind))
  const table = TABLES[name] ?? tables.find((one) => one.startsWith(family)) ?? tables[0]
  const home = new Set<unknown>([...Object.values(HOME), PEOPLE.lea])
  const nearness = (row: object) => Object.values(row).filter((value) => home.has(value)).length
  const rows = table ? cloud.table(table).all() : []
  return rows.toSorted((a, b) => nearness(b) - nearness(a))[0]?.id
}

/** The parameters of a function as it is written: their names, or those of the fields that it takes out of a record. */
function parametersOf(source: string) {
  const only = /^(?:async )?(\w+) =>/.exec(source)?.[1]
  const parts = ['']
  let depth = 0
  for (const sign of only ? `${only})` : source.slice(source.indexOf('(') + 1)) {
    if (depth === 0 && sign === ')') break
    if ('([{'.includes(sign)) depth++
    if (')]}'.includes(sign)) depth--
    if (depth === 0 && sign === ',') parts.push('')
    else parts[parts.length - 1] += sign
  }
  return parts
    .map((part) => part.trim())
    .filter(Boolean)
    .map((part) => ({
      names: [...part.matchAll(/(?:^|[{,])\s*(\w+)/g)]
        .map(([, name]) => name!)
        .concat(part.includes('...') ? FIELDS : []),
      isRecord: part.startsWith('{'),
      isOptional: /^(\w+|\{[^]*\}) = /.test(part),
    }))
}

/** The fields that records often have. A route takes what it knows, and refuses what doesn't suit it. */
const FIELDS = `name title content contentText description label objective reason source slug email username displayName
  accountId agentId agentUserId cardId pipelineId userId`.split(/\s+/)

/** Arguments for a function of the client, after the names of its parameters. Those with a default keep it. */
export function sampleArguments(cloud: Cloud, family: string, run: (...given: never[]) => unknown): unknown[] {
  const own = BY_FUNCTION[run.name] ?? {}
  const valueOf = (name: string): unknown => {
    if (name in own) return own[name]
    if (name in BY_NAME) return BY_NAME[name]
    if (FLAGS.has(name)) return true
    if (TEXTS.has(name)) return 'sample'
    if (name.endsWith('Ids')) return [valueOf(name.slice(0, -1))]
    if (name.endsWith('Id')) return seededId(cloud, family, name)
    return name.endsWith('s') && !RECORDS.has(name) ? [record(FIELDS)] : record(FIELDS)
  }
  const record = (names: string[]) => Object.fromEntries(names.map((name) => [name, valueOf(name)]))
  return parametersOf(String(run)).map(({ names, isRecord, isOptional }) => {
    if (isOptional) return undefined
    return isRecord ? record(names) : valueOf(names[0]!)
  })
}
