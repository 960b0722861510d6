type Area = 'localStorage' | 'sessionStorage'

export interface ClientStorageEntry {
  id: string
  area: Area
  /** What sign-out sets aside for its writer is a `draft`: words that somebody has typed and not sent. */
  category: 'layout' | 'navigation' | 'draft' | 'product-data' | 'security' | 'session'
  owner: string
  /** The person may put it back to how it was at first, in the account's preferences. */
  resettableByLayoutReset?: true
  /** Whole names. */
  keys?: readonly string[]
  /** Beginnings of names. */
  prefixes?: readonly string[]
}

/**
 * Every name under which the page keeps something in the browser. What is written through `local-drafts.ts` must stand
 * here, or it doesn't compile: so sign-out and the reset of the layout miss nothing.
 */
export const CLIENT_STORAGE_REGISTRY = [
  {
    id: 'shell',
    area: 'localStorage',
    category: 'layout',
    owner: 'app-shell',
    resettableByLayoutReset: true,
    keys: [
      'quillon_sidebar_collapsed',
      'quillon_app_chat',
      'quillon_app_chat_panel_sizes',
      'quillon_app_chat_active_space',
      'cockpit-exec-mode',
      'cockpit-user-prefs',
    ],
    prefixes: ['quillon_app_chat_active_space:'],
  },
  {
    id: 'documents',
    area: 'localStorage',
    category: 'layout',
    owner: 'documents',
    resettableByLayoutReset: true,
    keys: ['quillon.docExplorer.sidebarWidthPx'],
    prefixes: ['quillon:documents:sidebarCollapsed:', 'quillon:documents:view:'],
  },
  {
    id: 'pipelines',
    area: 'localStorage',
    category: 'layout',
    owner: 'pipelines',
    resettableByLayoutReset: true,
    keys: [
      'pipeline-run-panel-position',
      'pipeline-run-panel-size',
      'pipeline-test-panel-position',
      'pipeline-test-panel-size',
      'pipeline-debug-prompts-thinking-split',
      'pipeline-debug-split-ratio',
      'pipeline-debug-live-thinking-split',
      'pipeline-summary-split-ratio',
    ],
  },
  {
    id: 'reviews',
    area: 'localStorage',
    category: 'layout',
    owner: 'ai-review',
    resettableByLayoutReset: true,
    keys: ['ai-review-split-ratio'],
  },
  {
    id: 'workspace-context',
    area: 'localStorage',
    category: 'navigation',
    owner: 'org-workspace-context',
    keys: ['quillon_last_org_ws'],
  },
  {
    id: 'navigation-history',
    area: 'localStorage',
    category: 'navigation',
    owner: 'navigation',
    keys: ['quillon-recent-nav', 'quillon-favorites'],
    prefixes: ['quillon-recent-nav:', 'quillon-open-tabs-', 'quillon-roadmap-pin-', 'quillon:cockpit-view:'],
  },
  {
    id: 'dismissals',
    area: 'localStorage',
    category: 'navigation',
    owner: 'app-shell',
    keys: [
      'quillon:emailVerifyBannerDismissedAt',
      'quillon.starterProjectNote.dismissed',
      'quillon_desktop_update_banner_dismissed',
    ],
    prefixes: ['quillon:delegation:seen:'],
  },
  {
    id: 'pipeline-drafts',
    area: 'localStorage',
    category: 'draft',
    owner: 'pipelines',
    prefixes: ['quillon:pipeline-draft:'],
  },
  {
    id: 'ai-tasks',
    area: 'localStorage',
    category: 'product-data',
    owner: 'ai-tasks',
    keys: ['quillon_ai_tasks'],
    prefixes: ['quillon_ai_tasks:'],
  },
  { id: 'csrf', area: 'localStorage', category: 'security', owner: 'api-client', keys: ['quillon_csrf'] },
  {
    id: 'mobile-session-dev-fallback',
    area: 'localStorage',
    category: 'session',
    owner: 'mobile-runtime',
    keys: ['quillon_mobile_access_token'],
  },
  {
    id: 'onboarding-session',
    area: 'sessionStorage',
    category: 'draft',
    owner: 'onboarding',
    prefixes: ['quillon_onboarding_session:'],
  },
  {
    id: 'github-2fa-pending',
    area: 'sessionStorage',
    category: 'session',
    owner: 'github-auth',
    keys: ['quillon_github_2fa_pending'],
  },
  // Further drafts, by name.
  {
    id: 'chat-drafts',
    area: 'sessionStorage',
    category: 'draft',
    owner: 'chat',
    prefixes: ['quillon.chatDraft.'],
  },
  {
    id: 'cockpit-unsaved',
    area: 'localStorage',
    category: 'draft',
    owner: 'cockpit',
    prefixes: ['quillon:cockpit-unsaved:'],
  },
  {
    id: 'delegation-drafts',
    area: 'sessionStorage',
    category: 'draft',
    owner: 'delegation',
    prefixes: ['quillon:delegation-drafts:'],
  },
  {
    id: 'framing-edits',
    area: 'sessionStorage',
    category: 'draft',
    owner: 'creation',
    prefixes: ['quillon:framing-edit:'],
  },
  {
    id: 'project-briefs',
    area: 'localStorage',
    category: 'draft',
    owner: 'creation',
    prefixes: ['quillon:new-project-brief:'],
  },
  {
    id: 'orchestration-mandates',
    area: 'sessionStorage',
    category: 'draft',
    owner: 'orchestration',
    prefixes: ['quillon:orchestration-mandate:'],
  },
  {
    id: 'project-descriptions',
    area: 'sessionStorage',
    category: 'draft',
    owner: 'projects',
    prefixes: ['quillon.projectDescription.'],
  },
  {
    id: 'roadmap-edits',
    area: 'sessionStorage',
    category: 'draft',
    owner: 'roadmap',
    prefixes: ['quillon:roadmap-edit:'],
  },
  // What any field or form has that is not sent: `session` belongs to its window, and waits for the next one of its writer.
  { id: 'unsaved-forms', area: 'localStorage', category: 'draft', owner: 'forms', prefixes: ['quillon.draft.'] },
  { id: 'unsaved-texts', area: 'sessionStorage', category: 'draft', owner: 'forms', prefixes: ['quillon.draft.'] },
  // What is neither words nor layout, by name.
  {
    id: 'left-words',
    area: 'localStorage',
    category: 'product-data',
    owner: 'session',
    prefixes: ['quillon.left-words:'],
  },
  { id: 'last-person', area: 'localStorage', category: 'session', owner: 'session', keys: ['quillon:last-person'] },
] as const satisfies readonly ClientStorageEntry[]

type Entry = (typeof CLIENT_STORAGE_REGISTRY)[number]
type NamesOf<One> =
  | (One extends { keys: readonly (infer Key extends string)[] } ? Key : never)
  | (One extends { prefixes: readonly (infer Start extends string)[] } ? `${Start}${string}` : never)

/** A name that the registry knows, for one of the two storages. */
export type KeptKey<In extends Area> = NamesOf<Extract<Entry, { area: In }>>

export const storageEntryMatches = ({ keys = [], prefixes = [] }: ClientStorageEntry, key: string) =>
  keys.includes(key) || prefixes.some((start) => key.startsWith(start))
