import type { PellGuideIntent, PellGuideScreen } from '../../../../api/pell-guide.ts'
import { workspacePath } from '../../../../contexts/session/last-workspace.ts'
import type { TextKey } from '../../../../core/texts.ts'
import type { ChatPlace } from '../../contract.ts'

const KINDS = ['action', 'link', 'reply'] as const
type PellChipKind = (typeof KINDS)[number]

/** What an agent offers below its message, one press away. */
export interface PellChip {
  /** Kind and what it does: two of the same are one. */
  id: string
  kind: PellChipKind
  actionId?: PellGuideIntent
  dest?: PellGuideScreen
  /** Shown as it is. */
  label?: string
  /** Shown where there is no label. It may come out of a message, so nobody knows whether there is such a text. */
  labelKey?: string
}

const PELL_LINK_LABEL_KEYS: Readonly<Record<PellGuideScreen, TextKey>> = {
  home: 'pell.chip.link.home',
  'new-project': 'pell.chip.link.newProject',
  team: 'pell.chip.link.team',
  knowledge: 'pell.chip.link.knowledge',
  pipelines: 'pell.chip.link.pipelines',
  settings: 'pell.chip.link.settings',
  preferences: 'pell.chip.link.preferences',
  'ai-activity': 'pell.chip.link.aiActivity',
  integrations: 'pell.chip.link.integrations',
  skills: 'pell.chip.link.skills',
  'tool-access': 'pell.chip.link.toolAccess',
  delegation: 'pell.chip.link.delegation',
  organization: 'pell.chip.link.organization',
}

const IN_SETTINGS: Partial<Record<PellGuideScreen, string>> = {
  integrations: 'plugins',
  skills: 'skills',
  'tool-access': 'tool-access',
}

export function pellLinkRoute(place: Pick<ChatPlace, 'orgSlug' | 'wsSlug'>, dest: PellGuideScreen): string {
  if (dest === 'preferences') return '/settings#preferences'
  if (dest === 'organization') return `/o/${place.orgSlug}/settings`
  const home = workspacePath(place)
  if (dest === 'home') return home
  const section = IN_SETTINGS[dest]
  return section ? `${home}/settings/${section}` : `${home}/${dest}`
}

export const actionChip = (actionId: PellGuideIntent): PellChip => ({
  id: `action:${actionId}`,
  kind: 'action',
  actionId,
  labelKey: `pell.actions.${actionId}`,
})

export const linkChip = (dest: PellGuideScreen): PellChip => ({
  id: `link:${dest}`,
  kind: 'link',
  dest,
  labelKey: PELL_LINK_LABEL_KEYS[dest],
})

/** Two labels that differ by accents or marks alone say the same. */
export const normalizeChipLabel = (label: string) =>
  label
    .toLowerCase()
    .normalize('NFD')
    .replaceAll(/\p{M}/gu, '')
    .replaceAll(/[^a-z0-9]+/g, ' ')
    .trim()

/** What it stands for; nothing for one that says nothing. */
function identityOf({ actionId, dest, label, labelKey, id }: PellChip): string | undefined {
  if (actionId) return `action:${actionId}`
  if (dest) return `link:${dest}`
  const said = normalizeChipLabel(label ?? labelKey ?? id)
  return said ? `reply:${said}` : undefined
}

/** One list, each chip once, the actions first. */
export function mergePellChips(...lists: readonly (readonly PellChip[])[]): PellChip[] {
  const kept = new Map<string, PellChip>()
  for (const chip of lists.flat()) {
    const id = identityOf(chip)
    if (id && !kept.has(id)) kept.set(id, { ...chip, id })
  }
  return [...kept.values()].toSorted((one, other) => KINDS.indexOf(one.kind) - KINDS.indexOf(other.kind))
}

/** Empty for one that can't be shown. */
export const chipLabel = ({ label, labelKey }: PellChip, translate: (key: string) => string) =>
  label?.trim() || (labelKey ? translate(labelKey) : '')

/** The chips of each kind that is there, in their order. */
export const chipGroups = (chips: readonly PellChip[]) =>
  KINDS.map((kind) => ({ kind, chips: chips.filter((chip) => chip.kind === kind) })).filter(
    ({ chips: found }) => found.length > 0,
  )
