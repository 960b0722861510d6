/*
 * Holds the fixed words and looks for memories, with small functions that turn a filter, kind,
 * title or list into what is sent or shown. Most tables are checked against the types of the API,
 * so that a new horizon or status without an entry fails to compile.
 */
import type { AgentMemory, MemoryHorizon, MemoryKind, MemoryStatus } from '../../../api/memory.ts'
import { textFor } from '../../../core/i18n.ts'
import type { BadgeVariant } from '../../../ui/Badge.tsx'
import type { Hue } from '../../../ui/format/hues.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'

/** From what is soon out of date to what stays. */
export const MEMORY_HORIZONS = ['short_term', 'medium_term', 'long_term'] as const satisfies readonly MemoryHorizon[]

export const HORIZON_HUES: Record<MemoryHorizon, Hue> = {
  short_term: 'sky',
  medium_term: 'violet',
  long_term: 'emerald',
}
export const STATUS_LOOKS: Record<MemoryStatus, BadgeVariant> = {
  draft: 'warning',
  active: 'success',
  confirmed: 'accent',
  deprecated: 'default',
  conflicted: 'error',
}

/**
 * Partial on purpose: kinds without an entry fall under "general".
 */
const CATEGORIES: Partial<Record<MemoryKind, string>> = {
  preference: 'preferences',
  user_instruction: 'preferences',
  code_convention: 'codebase',
  architecture: 'codebase',
  api_contract: 'codebase',
  team_rule: 'team',
}
/** Stored with a memory of this kind. */
export const memoryCategoryForKind = (kind: MemoryKind) => CATEGORIES[kind] ?? 'general'

/**
 * "all" means what is in use: deprecated memories appear under "rejected" alone, and conflicted
 * ones under no filter.
 */
const STATUSES = {
  all: ['draft', 'active', 'confirmed'],
  candidates: ['draft', 'active'],
  active: ['active'],
  confirmed: ['confirmed'],
  rejected: ['deprecated'],
} as const satisfies Record<string, readonly MemoryStatus[]>
export type MemoryReviewFilter = keyof typeof STATUSES
/**
 * Keeps the order in which the filters are written above.
 */
export const REVIEW_FILTERS = Object.keys(STATUSES) as MemoryReviewFilter[]
export const memoryStatusesForFilter = (filter: MemoryReviewFilter): readonly MemoryStatus[] => STATUSES[filter]

/** Whether people proposed it or an agent captured it by itself. */
export const ORIGIN_FILTERS = ['all', 'proposed', 'captured'] as const
export type MemoryOriginFilter = (typeof ORIGIN_FILTERS)[number]

export const sourceOfMemory = (source: string) => textFor(`team.memory.source.${source}`, source)
/**
 * Takes a share and not a percentage: 0.5 becomes 50%.
 */
export const percent = (share: number) => formatNumber(share, { style: 'percent' })

/**
 * Includes the three dots, so a title of 53 characters keeps 49 of its own.
 */
const LONGEST_TITLE = 52
export const shortenMemoryTitle = (title: string) =>
  !title || title.length <= LONGEST_TITLE ? title : `${title.slice(0, LONGEST_TITLE - 3).trimEnd()}...`

/** Of the shown memories alone. */
export function statisticsOf(memories: readonly AgentMemory[]) {
  const sum = memories.reduce((total, { confidence }) => total + confidence, 0)
  // Narrower than the filter of that name: a candidate here must be distilled, while the filter
  // goes by status alone. An empty list counts as 0% instead of dividing by zero.
  return {
    candidates: memories.filter(({ distilled, status }) => distilled && status !== 'confirmed').length,
    confirmed: memories.filter(({ status }) => status === 'confirmed').length,
    confidence: percent(memories.length ? sum / memories.length : 0),
  }
}
