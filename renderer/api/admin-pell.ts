/*
 * Reads and changes the settings, knowledge, actions, conversations and figures of the assistant
 * on the public website. Most calls go through requestAdminPell, which adds the common address and
 * picks a loading or a saving text by the method. Lists and a single conversation use other
 * helpers and so write out the full address themselves. An empty answer arrives as null although
 * the type doesn't say so, which matters most for deletions.
 */
import { callJsonOrNull, callList, path, query, readIfAny, type CallOptions, type Method } from './client.ts'
import { filling } from './plain-parts.ts'

/** The administration of Pell as the public website's visitors meet it. */
type Both = { fr: string; en: string }

/**
 * The form in which settings are read. They are written as PellConfigUpdate, where texts and
 * budget have other names, so a loaded configuration can't simply be sent back.
 */
export interface PellAssistantConfig {
  version: number
  model: string
  enabled: boolean
  keyConfigured: boolean
  dailyBudgetEur: number
  eurPerUsdMicros: number
  safetyMarginBps: number
  initialBurstPercent: number
  inputMicroUsdPerMillion: number
  outputMicroUsdPerMillion: number
  systemPrompt: string
  welcomeMessages: Both
  fallbackMessages: Both
  heroCoreEnabled: boolean
  heroCoreTooltipMessages: Both
  fairyIntroEnabled: boolean
  maxInputChars: number
  maxOutputTokens: number
  maxMessagesPerConversation: number
  allowedOrigins: string[]
}

/** A change names its texts one by one, and its budget in millionths of a euro. */
export type PellConfigUpdate = Partial<
  Omit<
    PellAssistantConfig,
    'version' | 'keyConfigured' | 'dailyBudgetEur' | 'welcomeMessages' | 'fallbackMessages' | 'heroCoreTooltipMessages'
  > & {
    /**
     * Reading gives euros and writing takes millionths: a budget shown as 5 has to be sent as
     * 5000000.
     */
    dailyBudgetMicroEur: number
    welcomeFr: string
    welcomeEn: string
    fallbackFr: string
    fallbackEn: string
    heroCoreTooltipFr: string
    heroCoreTooltipEn: string
  }
>

export interface PellKnowledge {
  id: string
  title: string
  content: string
  locale: 'fr' | 'en' | 'all'
  /**
   * Named as a list when the entries are fetched, so that a screen can rely on it being one.
   */
  keywords: string[]
  enabled: boolean
  /** -100 to 100. */
  priority: number
}

export interface PellAction {
  id: string
  slug: string
  labelFr: string
  labelEn: string
  kind: 'link' | 'highlight'
  /**
   * Null where there is none, as with the two descriptions, while the address below is always text
   * by its type.
   */
  anchor: string | null
  descriptionFr: string | null
  descriptionEn: string | null
  url: string
  enabled: boolean
  position: number
}

export interface PellMessage {
  id: string
  role: 'user' | 'assistant'
  content: string
  mood?: string
  /**
   * Present only on some messages, and even then the target may be missing.
   */
  command?: { name: string; target?: string }
  createdAt: string
}
export interface PellConversation {
  id: string
  createdAt: string
  pagePath: string | null
  locale: 'fr' | 'en'
  messageCount: number
  /** In a list, only the last one. */
  messages: PellMessage[]
}
export interface PellConversationPage {
  items: PellConversation[]
  total: number
  pages: number
}

export interface PellAnalytics {
  totals: Record<
    | 'conversations'
    | 'userMessages'
    | 'actionClicks'
    | 'blockedRequests'
    | 'positiveFeedback'
    | 'negativeFeedback'
    | 'heroCoreHints'
    | 'heroCoreOpens'
    | 'fairyIntroShows'
    | 'fairyIntroOpens'
    | 'floatingLauncherOpens',
    number
  >
  /** Costs are millionths of a euro, which may come as text. */
  daily: { dayKey: string; userMessages: number; conversations: number; costMicroEur: number | string }[]
  /**
   * Totals for whole periods can be text too. They need turning into numbers before adding, or "5"
   * + 3 gives "53".
   */
  costPeriods: Record<'last7Days' | 'last30Days' | 'last3Months' | 'last12Months', number | string>
}

/** Null for an answer without a body. */
export const requestAdminPell = <Reply>(method: Method, address: string, options?: CallOptions) =>
  callJsonOrNull<Reply>(
    method,
    `/admin/pell${address}`,
    method === 'GET' ? 'api.admin.pellLoadError' : 'api.admin.pellSaveError',
    options,
  ) as Promise<Reply>

export const getAdminPellConfig = () =>
  requestAdminPell<PellAssistantConfig>('GET', '/config', { lists: ['allowedOrigins'] })
/**
 * Sends only the changed fields and gets the whole configuration back, so the screen can replace
 * what it holds.
 */
export const updateAdminPellConfig = (changes: PellConfigUpdate) =>
  requestAdminPell<PellAssistantConfig>('PATCH', '/config', { json: changes })
/**
 * Takes no settings, so it tries the stored ones: changes have to be saved before they can be
 * tested.
 */
export const testAdminPellConfig = () =>
  requestAdminPell<{ ok: boolean; latencyMs: number }>('POST', '/config/test', { json: {} })

export const listAdminPellKnowledge = () =>
  callList<PellKnowledge>('GET', '/admin/pell/knowledge', 'api.admin.pellLoadError', { lists: ['keywords'] })
export const createAdminPellKnowledge = (entry: Omit<PellKnowledge, 'id'>) =>
  requestAdminPell<PellKnowledge>('POST', '/knowledge', { json: entry })
export const updateAdminPellKnowledge = (entryId: string, changes: Partial<PellKnowledge>) =>
  requestAdminPell<PellKnowledge>('PATCH', path`/knowledge/${entryId}`, { json: changes })
/**
 * The reply is typed as unknown because nothing in it is meant to be read; mayBeList allows it to
 * be a list, here and for the other deletions.
 */
export const deleteAdminPellKnowledge = (entryId: string) =>
  requestAdminPell<unknown>('DELETE', path`/knowledge/${entryId}`, { mayBeList: true })

export const listAdminPellActions = () => callList<PellAction>('GET', '/admin/pell/actions', 'api.admin.pellLoadError')
export const createAdminPellAction = (action: Omit<PellAction, 'id'>) =>
  requestAdminPell<PellAction>('POST', '/actions', { json: action })
/**
 * Position and enabled are ordinary fields, so moving an action or switching it off is a change
 * like any other.
 */
export const updateAdminPellAction = (actionId: string, changes: Partial<PellAction>) =>
  requestAdminPell<PellAction>('PATCH', path`/actions/${actionId}`, { json: changes })
export const deleteAdminPellAction = (actionId: string) =>
  requestAdminPell<unknown>('DELETE', path`/actions/${actionId}`, { mayBeList: true })

/**
 * Gives a listed conversation an empty list of messages where it has none, so that looking for the
 * last one doesn't fail.
 */
const fillConversation = filling<PellConversation>({ messages: [] })

export async function listAdminPellConversations(page = 1, limit = 30, search?: string, options?: CallOptions) {
  const address = '/conversations' + query({ page, limit, search })
  // The caller's options come first and lists after them, so a caller may add a signal but can't
  // undo the check of items.
  const found = await requestAdminPell<PellConversationPage>('GET', address, { ...options, lists: ['items'] })
  // The results of forEach are thrown away, so the filling works on the rows themselves and the
  // same page object is returned.
  found.items.forEach(fillConversation)
  return found
}
/**
 * Gives the messages in full, where the list above holds only the last, so a screen has to call
 * this before showing a whole conversation.
 */
export const getAdminPellConversation = (conversationId: string) =>
  readIfAny<PellConversation>(path`/admin/pell/conversations/${conversationId}`, 'api.admin.pellLoadError', {
    lists: ['messages'],
  })
export const deleteAdminPellConversation = (conversationId: string) =>
  requestAdminPell<unknown>('DELETE', path`/conversations/${conversationId}`, { mayBeList: true })

/**
 * Either end may be left out; both go to query as undefined then, and the choice of period is left
 * to the cloud.
 */
export const getAdminPellAnalytics = (from?: string, to?: string) =>
  requestAdminPell<PellAnalytics>('GET', '/analytics' + query({ from, to }))
