/*
 * Shows the items of an import source grouped by kind, with boxes that decide which are taken
 * along. The set of ticked ids belongs to the caller: a group hands a changed copy to onChange,
 * and the boxes follow once that copy comes back as a prop. The panel itself remembers only which
 * group is open. MCP servers are merely listed by name and have no box.
 */
import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import { useText } from '../../../core/i18n.ts'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { AGENT_CONFIG_GROUPS, toolLabel, type AgentConfigGroup, type ImportSource } from '../logic/agent-config.ts'
import { ConfigItem } from './ConfigItem.tsx'

/**
 * The selection holds item ids of all groups together, and onChange receives the whole new set,
 * not a difference.
 */
interface Props {
  source: ImportSource
  desktop: QuillonBridge
  selected: ReadonlySet<string>
  onChange(selected: ReadonlySet<string>): void
  canCreateSkills: boolean
  disabled: boolean
}

/** What a folder says to coding agents, and which of it the workspace gets. */
export function AgentConfigImportPanel(props: Props) {
  const t = useText()
  const { items, mcpServers } = props.source.config
  // Holds a single kind, so opening one group closes the one that was open. It has to stand before
  // the early return, since hooks must run in the same order on each render.
  const [openKind, setOpenKind] = useState<string | null>(null)
  if (!items.length && !mcpServers.length) return null
  // The set drops repeated labels: five items of one tool name that tool once, in the order of
  // first appearance.
  const tools = [...new Set(items.map(({ tool }) => toolLabel(tool)))].join(', ')
  return (
    <section data-testid="agent-config-import" className="rounded-lg border border-line">
      <div className="p-3">
        <h3 className="leading-5 font-semibold">{t('project.create.import.title')}</h3>
        <p className="text-xs leading-4 text-muted">
          {items.length
            ? t('project.create.import.description', { tools })
            : t('project.create.import.descriptionMcpOnly')}
        </p>
      </div>
      {AGENT_CONFIG_GROUPS.filter(({ kind }) => items.some((item) => item.kind === kind)).map((group) => (
        <Group
          key={group.kind}
          {...props}
          group={group}
          isOpen={openKind === group.kind}
          onToggle={() => setOpenKind(openKind === group.kind ? null : group.kind)}
        />
      ))}
      {mcpServers.length > 0 && (
        <div className="border-t border-line p-3">
          <p className="leading-5">{t('project.create.import.mcp', { count: mcpServers.length })}</p>
          <p className="text-xs leading-4 wrap-anywhere text-muted">{mcpServers.map(({ name }) => name).join(', ')}</p>
        </div>
      )}
    </section>
  )
}

interface GroupProps extends Props {
  group: AgentConfigGroup
  isOpen: boolean
  onToggle(): void
}

/**
 * What remains in rights is canCreateSkills and disabled; the group's own disabled is worked out
 * from both.
 */
function Group({ group, isOpen, onToggle, source, desktop, selected, onChange, ...rights }: GroupProps) {
  const t = useText()
  const { kind } = group
  const items = source.config.items.filter((item) => item.kind === kind)
  // Counts just this group's share of the common selection. With one of three items ticked, the
  // box is mixed, the partial note says 1, and a click empties the group, because a click fills it
  // only when nothing is ticked.
  const chosen = items.filter(({ id }) => selected.has(id))
  // Without the permission the skill boxes are locked and the hint gives the reason, but the list
  // can still be opened and read.
  const isForbidden = kind === 'skill' && !rights.canCreateSkills
  const disabled = rights.disabled || isForbidden
  const title = t(group.title)
  const listId = `agent-config-${kind}`
  // Works on a copy, so the caller's set stays as it was and React sees a new object. Ids of other
  // groups are carried over: from a, b and c, taking out b hands over a and c. The group's box
  // passes all its ids, a single item only its own.
  const change = (ids: readonly string[], isIn: boolean) => {
    const next = new Set(selected)
    for (const id of ids) {
      if (isIn) next.add(id)
      else next.delete(id)
    }
    onChange(next)
  }
  // The list is rendered only while the group is open, so aria-controls is left out when there is
  // no element with that id.
  return (
    <div className="border-t border-line px-3 py-2.5">
      <div className="flex items-center gap-2.5">
        <Checkbox
          ariaLabel={title}
          checked={chosen.length === 0 ? false : chosen.length === items.length || 'mixed'}
          disabled={disabled}
          // A box that is half full empties, as one that is full.
          onChange={() =>
            change(
              items.map(({ id }) => id),
              chosen.length === 0,
            )
          }
        />
        <div className="min-w-0 flex-1">
          <p className="flex gap-2 leading-5">
            <span className="font-medium">{title}</span>
            <span className="text-faint tabular-nums">{items.length}</span>
            {chosen.length > 0 && chosen.length < items.length && (
              <span className="text-muted">{t('project.create.import.partial', { count: chosen.length })}</span>
            )}
          </p>
          <p className="text-xs leading-4 text-muted">
            {t(isForbidden ? 'project.create.import.skillsPermission' : group.to)}
          </p>
        </div>
        <IconButton
          icon={<ChevronDown className={`transition-transform ${isOpen ? 'rotate-180' : ''}`} />}
          size="sm"
          label={t('project.create.import.showItems', { group: title })}
          aria-expanded={isOpen}
          aria-controls={isOpen ? listId : undefined}
          onClick={onToggle}
        />
      </div>
      {isOpen && (
        <ul id={listId} className="mt-1.5 pl-6.5">
          {items.map((item) => (
            <ConfigItem
              key={item.id}
              item={item}
              place={source.place}
              desktop={desktop}
              checked={selected.has(item.id)}
              disabled={disabled}
              onChange={(isIn) => change([item.id], isIn)}
            />
          ))}
        </ul>
      )}
    </div>
  )
}
