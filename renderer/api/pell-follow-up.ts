import { call, callJson, workspaceApiPath, query } from './client.ts'

/** What the assistant keeps an eye on. */
export const PELL_FOLLOW_UP_CATEGORIES = [
  'planning',
  'attention',
  'agents',
  'delivery',
  'collaboration',
  'integration',
  'watch',
] as const
export type PellFollowUpCategory = (typeof PELL_FOLLOW_UP_CATEGORIES)[number]

/** One person's wishes in one workspace. They are sent back whole. */
export interface PellFollowUpSettings {
  enabled: boolean
  categories: PellFollowUpCategory[]
  /** Messages a day at most. */
  dailyLimit: number
  /** Hours of the day, as all further ones. */
  quietStart: number
  quietEnd: number
  timezone: string
  urgentDuringQuiet: boolean
  digestEnabled: boolean
  digestHour: number
  email: boolean
  desktop: boolean
  /** Analyses by a model, which count as AI usage. */
  aiEnabled: boolean
  dailyAiLimit: number
  /** In millionths of a US dollar. */
  dailyBudgetMicroUsd: number
  /** All projects when empty. */
  projectIds: string[]
}

/** A subject that needs somebody's attention. */
export interface PellInitiative {
  id: string
  title: string
  detail: string
  category: PellFollowUpCategory
  state: 'active' | 'waiting_user' | 'snoozed' | 'acting' | 'resolved' | 'dismissed' | 'expired'
  importance: string
  requiresAnswer: boolean
  /** An agent can take it over. */
  canAct: boolean
  interaction?: {
    kind: 'answer' | 'resume' | 'review'
    /** Suggested answers. */
    choices: string[]
    /** Sent back with an answer, so that it never meets another question. */
    version: string
  }
  /** The page of the subject. */
  href: string
  resolution?: string
  snoozedUntil?: string
  /** Why the assistant speaks of it. */
  reason: string
  evidence: unknown[]
  confidence: string
}

/** Something that a person asked the assistant to watch. */
export interface PellWatch {
  id: string
  title: string
  instruction: string
  enabled: boolean
}

export interface PellProactivitySnapshot {
  settings: PellFollowUpSettings
  lifecycle: 'active' | 'disabled' | 'inactive'
  /** Days of absence after which it pauses. */
  inactivityDays: number
  lastScanAt?: string
  initiatives: PellInitiative[]
  /** Missing after the last page. */
  nextInitiativesCursor?: string
  watches: PellWatch[]
  nextWatchesCursor?: string
  /** By category, and `analysis` for those of a model. */
  coverage: Record<string, { state: 'ready' | 'unavailable' | 'disabled'; reason?: string }>
  today: { messages: number; analyses: number }
}

export interface PellFollowUpActionInput {
  action: 'answer' | 'act' | 'snooze' | 'dismiss' | 'reopen'
  /** The same for each try of one action. */
  requestKey: string
  expectedVersion?: string
  answer?: string
}

export interface PellWatchInput {
  requestKey: string
  targetType: 'card' | 'project'
  targetId: string
  title: string
  instruction: string
}

/** What the assistant would like to say on the desktop. */
export interface PellDesktopPending {
  workspaceId: string
  /** Each id is `pell:` and a UUID. */
  items: { id: string; initiativeId: string }[]
  coveredItemIds?: string[]
}

const FALLBACK = 'pellFollowUp.requestError'

/** The follow-up of a workspace; with a cursor, the next page of that list. */
export const fetchPellProactivity = (
  orgSlug: string,
  wsSlug: string,
  { signal, ...page }: { signal?: AbortSignal; afterInitiative?: string; afterWatch?: string } = {},
) =>
  callJson<PellProactivitySnapshot>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/pell-proactivity` + query(page),
    FALLBACK,
    {
      lists: ['settings.categories', 'settings.projectIds', 'initiatives', 'watches'],
      plain: { coverage: {}, today: {} },
      signal,
    },
  )

export const updatePellFollowUpPreferences = (
  orgSlug: string,
  wsSlug: string,
  settings: Partial<PellFollowUpSettings>,
) =>
  callJson<PellProactivitySnapshot>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/pell-proactivity/preferences`,
    FALLBACK,
    {
      json: settings,
    },
  )

/** Has the assistant look again. */
export const refreshPellProactivity = (orgSlug: string, wsSlug: string) =>
  callJson<PellProactivitySnapshot>('POST', workspaceApiPath(orgSlug, wsSlug)`/pell-proactivity/refresh`, FALLBACK, {
    isLong: true,
  })

/** A subject as it is now or, with a follow-up, as it stood in that message. */
export const getPellInitiative = (
  orgSlug: string,
  wsSlug: string,
  initiativeId: string,
  { followUpId, signal }: { followUpId?: string; signal?: AbortSignal } = {},
) =>
  callJson<PellInitiative>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/pell-proactivity/initiatives/${initiativeId}` + query({ followUpId }),
    FALLBACK,
    { signal, plain: { evidence: [] } },
  )

export const postPellFollowUpAction = (
  orgSlug: string,
  wsSlug: string,
  initiativeId: string,
  input: PellFollowUpActionInput,
) =>
  callJson<PellInitiative>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/pell-proactivity/initiatives/${initiativeId}/follow-up`,
    FALLBACK,
    { json: input },
  )

export const createPellWatch = (orgSlug: string, wsSlug: string, input: PellWatchInput) =>
  callJson<PellProactivitySnapshot>('POST', workspaceApiPath(orgSlug, wsSlug)`/pell-proactivity/watches`, FALLBACK, {
    json: input,
  })

export const setPellWatchEnabled = (orgSlug: string, wsSlug: string, watchId: string, enabled: boolean) =>
  callJson<PellProactivitySnapshot>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/pell-proactivity/watches/${watchId}`,
    FALLBACK,
    { json: { enabled } },
  )

/** Tells the assistant that the person is here and at work. */
export const postPellPresence = (orgSlug: string, wsSlug: string) =>
  call('POST', workspaceApiPath(orgSlug, wsSlug)`/pell-proactivity/presence`, FALLBACK)

export const fetchPellDesktopPending = (orgSlug: string, wsSlug: string) =>
  callJson<PellDesktopPending>('GET', workspaceApiPath(orgSlug, wsSlug)`/pell-proactivity/desktop/pending`, FALLBACK, {
    plain: { items: [] },
  })
