/*
 * Sorts the capabilities of a tool catalogue into a few kinds and puts them into words. The id is
 * tested against a table of patterns, which yields a key, an icon and translated texts;
 * capabilities with the same key then become one group with joined ids, verdicts and counts. No
 * state is kept between calls.
 */
import {
  Blocks,
  Bot,
  Code,
  FileText,
  Globe,
  LayoutDashboard,
  MessageSquare,
  Puzzle,
  Search,
  SquareTerminal,
  Workflow,
  type LucideIcon,
} from 'lucide-react'
import type { ToolCatalog, ToolCatalogCapability } from '../../../api/tool-access.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { Verdict } from './verdicts.ts'

/** The first that an id matches decides. */
const KINDS = [
  ['communication', /chat|comment|communication/, MessageSquare],
  ['content', /document|knowledge|describe|list|docs/, FileText],
  ['web', /browser|\.web$/, Globe],
  ['search', /find|search/, Search],
  ['automation', /automation|workflow|pipeline/, Workflow],
  ['work', /cockpit|pilotage|project|board|scope|task|workspace/, LayoutDashboard],
  ['code', /repository|code/, Code],
  ['terminal', /terminal|restart|stop|^run$|\.run$/, SquareTerminal],
  ['integration', /mcp|plugin/, Puzzle],
  ['ai', /ai|skill/, Bot],
] as const

export interface CapabilityPresentation {
  key: (typeof KINDS)[number][0] | 'general'
  title: string
  description: string
  icon: LucideIcon
}

export function capabilityPresentation(
  { id, name }: Pick<ToolCatalogCapability, 'id' | 'name'>,
  t: Translate,
): CapabilityPresentation {
  // Patterns match parts of an id, so the order of the table matters: plugin.email contains ai as
  // well, but integration stands earlier and wins.
  const found = KINDS.find(([, pattern]) => pattern.test(id.toLowerCase()))
  const [key, , icon] = found ?? (['general', undefined, Blocks] as const)
  // Used as the title only for the general kind, which has no telling title of its own; the other
  // kinds pass it to their description.
  const own = name || t('agent.toolAccess.capabilityPresentation.general.title')
  return {
    key,
    icon,
    title: key === 'general' ? own : t(`agent.toolAccess.capabilityPresentation.${key}.title`),
    description: t(`agent.toolAccess.capabilityPresentation.${key}.description`, { name: own }),
  }
}

export interface CapabilityGroup extends CapabilityPresentation {
  ids: string[]
  verdicts: Verdict[]
  readCount: number
  actionCount: number
}

/** What people see as one thing: capabilities of the same kind, in the order of the catalogue. */
export function groupCapabilities({ capabilities }: ToolCatalog, verdicts: readonly Verdict[], t: Translate) {
  // Each capability starts with an empty list. A verdict whose capability is not in the catalogue
  // finds no list and is left out.
  const byCapability = new Map<string, Verdict[]>(capabilities.map(({ id }) => [id, []]))
  for (const verdict of verdicts) byCapability.get(verdict.tool.capabilityId)?.push(verdict)
  const groups = new Map<string, CapabilityGroup>()
  for (const capability of capabilities) {
    const presentation = capabilityPresentation(capability, t)
    // The first capability of a kind gives the group its title and description; later ones add
    // only ids, verdicts and counts.
    const group = groups.get(presentation.key) ?? {
      ...presentation,
      ids: [],
      verdicts: [],
      readCount: 0,
      actionCount: 0,
    }
    // Setting a key again doesn't move it in a Map, so groups stay in the order in which their
    // kinds first appear.
    groups.set(presentation.key, group)
    group.ids.push(capability.id)
    group.verdicts.push(...(byCapability.get(capability.id) ?? []))
    group.readCount += capability.readCount
    group.actionCount += capability.actionCount
  }
  return [...groups.values()]
}

/** What a level means for a group, in plain words. */
export function capabilityLevelConsequence(
  t: Translate,
  level: 'none' | 'read' | 'act' | null,
  count: number,
  readCount: number,
  approval: number,
) {
  // Null means that no single level holds for the group, so no count is given.
  if (level === null) return t('agent.toolAccess.levelConsequence.mixed')
  if (level === 'read') return t('agent.toolAccess.levelConsequence.read', { count: readCount })
  if (level === 'act') return t('agent.toolAccess.levelConsequence.act', { count, approval })
  return t('agent.toolAccess.levelConsequence.none', { count })
}
