import type {
  AiModelRole,
  AiRoute,
  AiRouteCandidate,
  AiRoutingCatalog,
  AiRoutingCatalogCandidate,
} from '../../../api/ai-config.ts'
import type { TextKey } from '../../../core/texts.ts'

/** Every policy names all of them, in this order. */
export const AI_ROUTING_PURPOSES = [
  'main',
  'fast',
  'economic',
  'image',
  'vision',
  'image_edit',
  'transcription',
] as const
type AiRoutingPurpose = (typeof AI_ROUTING_PURPOSES)[number]

/** Those that people arrange here. */
export const AI_ROUTING_EDITABLE_PURPOSES = ['economic', 'image', 'vision'] as const
export type EditablePurpose = (typeof AI_ROUTING_EDITABLE_PURPOSES)[number]

const MODEL_ROLES: Partial<Record<AiRoutingPurpose, AiModelRole>> = {
  fast: 'mini',
  economic: 'nano',
  image: 'image',
  image_edit: 'image',
  transcription: 'transcription',
}
export const modelRoleForPurpose = (purpose: AiRoutingPurpose): AiModelRole => MODEL_ROLES[purpose] ?? 'main'

const FIELDS = ['profileId', 'modelRole', 'provider', 'model', 'targetMode', 'hostId', 'options'] as const

/** What a route keeps of a source: what names it, and none of what the catalogue says about it. */
export const normalizeAiRouteCandidate = (candidate: AiRouteCandidate): AiRouteCandidate => ({
  sourceType: candidate.sourceType,
  id: candidate.id,
  ...Object.fromEntries(FIELDS.flatMap((field) => (candidate[field] ? [[field, candidate[field]]] : []))),
})

export const normalizeAiRoutes = (routes: readonly AiRoute[] | undefined): AiRoute[] =>
  AI_ROUTING_PURPOSES.map((purpose) => ({
    purpose,
    fallbackMode: 'ordered',
    candidates: (routes?.find((route) => route.purpose === purpose)?.candidates ?? []).map(normalizeAiRouteCandidate),
  }))

/** Those for which only a newer program has a use: the policy is saved as a whole, and keeps them. */
export const otherAiRoutes = (routes: readonly AiRoute[]) =>
  routes.filter(({ purpose }) => !(AI_ROUTING_PURPOSES as readonly string[]).includes(purpose))

/** Two with the same one are the same source. */
export function aiRouteCandidateKey({ sourceType, profileId, modelRole, provider, model, hostId }: AiRouteCandidate) {
  const role = modelRole ?? 'main'
  if (sourceType === 'local_desktop') return `local:${provider}:${model}:${hostId || 'any'}`
  return sourceType === 'profile' ? `profile:${profileId}:${role}` : `server:${role}`
}

/** A source that a purpose can fall back on in the end: the last such one stays in the route. */
export const isDefaultRoutingSource = (purpose: AiRoutingPurpose, { sourceType, modelRole }: AiRouteCandidate) =>
  sourceType !== 'local_desktop' && (modelRole ?? 'main') === modelRoleForPurpose(purpose)

/** What the catalogue says of a source now. One that it no longer has can still be moved and taken out. */
export function resolveRouteCandidate(
  candidate: AiRouteCandidate,
  offered: readonly AiRoutingCatalogCandidate[],
  nameless: string,
): AiRoutingCatalogCandidate {
  const key = aiRouteCandidateKey(candidate)
  const found = offered.find((one) => aiRouteCandidateKey(one) === key || (candidate.id && one.id === candidate.id))
  return (
    found ?? {
      ...candidate,
      key,
      label: candidate.model || candidate.modelRole || nameless,
      sourceLabel: '',
      sourceIsBuiltInServer: false,
      status: 'unavailable',
      unavailableReasonCode: 'unavailable',
      capabilities: {},
    }
  )
}

export function filterRoutingCandidates(offered: readonly AiRoutingCatalogCandidate[], search: string) {
  const wanted = search.trim().toLowerCase()
  return offered.filter(({ label, sourceLabel, description, machineLabel, unavailableReason }) =>
    [label, sourceLabel, description, machineLabel, unavailableReason]
      .filter(Boolean)
      .join(' ')
      .toLowerCase()
      .includes(wanted),
  )
}

const GROUPS = [
  ['server', 'aiRouting.source.builtInServer'],
  ['profile', 'aiRouting.source.aiProfiles'],
  ['local_desktop', 'aiRouting.source.localApps'],
] as const

/** The kinds of sources that there are, each in the catalogue's order. */
export const groupRoutingCandidates = (offered: readonly AiRoutingCatalogCandidate[]) =>
  GROUPS.map(([sourceType, label]) => ({
    label,
    candidates: offered.filter((candidate) => candidate.sourceType === sourceType),
  })).filter(({ candidates }) => candidates.length > 0)

export const AI_ROUTING_REASON_KEYS: Record<string, TextKey> = {
  offline: 'aiRouting.reason.offline',
  paused: 'aiRouting.reason.paused',
  connection_required: 'aiRouting.reason.connectionRequired',
  setup_required: 'aiRouting.reason.setupRequired',
  repo_missing: 'aiRouting.reason.repoMissing',
  model_not_configured: 'aiRouting.reason.modelNotConfigured',
  incompatible_purpose: 'aiRouting.reason.incompatiblePurpose',
  unavailable: 'aiRouting.reason.unavailable',
}

/** What would have to be done for a purpose to have a source. */
export function routingEmptyStateText(purpose: EditablePurpose, catalog: AiRoutingCatalog | undefined): TextKey {
  if (purpose !== 'economic') return `aiRouting.empty.${purpose}`
  const kind = catalog?.emptyState?.kind
  if (kind === 'share_model') return 'aiRouting.empty.shareModel'
  return kind === 'connect_model' ? 'aiRouting.empty.connectModel' : 'aiRouting.empty.openDesktop'
}

interface RouteChange {
  candidates: AiRouteCandidate[]
  /** What the purpose had when it was first arranged, and what this person has made of it since: the cloud may have it. */
  own: readonly (readonly AiRouteCandidate[])[]
}
/** What somebody arranged and the cloud doesn't have yet, by purpose. */
export type RouteChanges = Partial<Record<EditablePurpose, RouteChange>>

const changeOf = (changes: RouteChanges, { purpose }: AiRoute) => changes[purpose as EditablePurpose]

/** The given routes with only those purposes replaced that were changed. */
export const withChanges = (routes: readonly AiRoute[], changes: RouteChanges): AiRoute[] =>
  routes.map((route) => ({ ...route, candidates: changeOf(changes, route)?.candidates ?? route.candidates }))

const keysOf = (candidates: readonly AiRouteCandidate[]) => candidates.map(aiRouteCandidateKey)

/** What the second list has too, in the order of the first. */
const sharedOf = (keys: readonly string[], others: readonly string[]) =>
  keys.filter((key) => others.includes(key)).join('\n')

/** Others may have changed the same purpose meanwhile: it has what both have added, and nothing that either took out. */
export const mergeChanges = (newest: readonly AiRoute[], changes: RouteChanges): AiRoute[] =>
  newest.map((route) => {
    const change = changeOf(changes, route)
    if (!change) return route
    const [mine, theirs, own] = [keysOf(change.candidates), keysOf(route.candidates), change.own.map(keysOf)]
    const keys = [
      ...mine.filter((key) => theirs.includes(key) || !own.every((known) => known.includes(key))),
      ...theirs.filter((key) => !mine.includes(key) && !own.some((known) => known.includes(key))),
    ]
    const isMoved = own.some((known) => sharedOf(known, mine) !== sharedOf(mine, known))
    const order = isMoved ? keys : [...new Set([...theirs, ...keys])].filter((key) => keys.includes(key))
    const all = [...change.candidates, ...route.candidates]
    return { ...route, candidates: order.map((key) => all.find((one) => aiRouteCandidateKey(one) === key)!) }
  })
