/*
 * Shows one agent file as a row with a checkbox and a button that unfolds its text. Ticking is
 * passed straight up through onChange, while being open or closed is state of the row itself. The
 * text is asked for when the row is unfolded, because the part that runs the query is mounted only
 * then. The item and its place travel together from the row to that query.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronRight } from 'lucide-react'
import { useId, useState } from 'react'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { AgentConfigItem } from '../../../../shared/bridge/repos.ts'
import { useText } from '../../../core/i18n.ts'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { toolLabel, type AgentConfigPlace } from '../logic/agent-config.ts'

interface TextProps {
  item: AgentConfigItem
  place: AgentConfigPlace
  desktop: QuillonBridge
}

/** Agents will follow these words: people read them first, as they stand in the file. */
function ItemText({ item, place, desktop }: TextProps) {
  const t = useText()
  // The place is part of the key as well as the id, so items with the same id in two folders get
  // separate cache entries.
  const { data, isPending } = useQuery({
    queryKey: ['agent-config-text', place, item.id],
    queryFn: () => desktop.repos.readAgentConfig({ ...place, itemIds: [item.id] }),
  })
  // One id is asked for, so the first entry is the answer. A failed read leaves data undefined and
  // an empty answer has no first entry; both end in the alert below.
  const read = data?.[0]
  if (isPending) return <Spinner />
  if (!read)
    return (
      <p role="alert" className="text-xs text-error">
        {t('project.create.import.itemLoadError')}
      </p>
    )
  return (
    <>
      <pre
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls
        tabIndex={0}
        className="max-h-48 overflow-auto rounded-md border border-line bg-floor p-2.5 font-mono text-2xs leading-4 whitespace-pre-wrap wrap-anywhere select-text"
      >
        {read.content}
      </pre>
      {read.truncated && <p className="text-xs text-muted">{t('project.create.import.itemTruncated')}</p>}
    </>
  )
}

interface Props extends TextProps {
  checked: boolean
  disabled: boolean
  onChange(next: boolean): void
}

/** One file of a folder that speaks to agents. */
export function ConfigItem({ item, checked, disabled, onChange, ...place }: Props) {
  const textId = useId()
  const [isOpen, setOpen] = useState(false)
  // Instructions are told apart by their path, the other kinds by their name. The same word labels
  // the checkbox and the button.
  const name = item.kind === 'instructions' ? item.path : item.name
  const tool = toolLabel(item.tool)
  return (
    <li className="grid gap-2 py-1">
      <div className="flex min-h-7 items-center gap-2">
        <Checkbox size="xs" ariaLabel={`${name} (${tool})`} checked={checked} disabled={disabled} onChange={onChange} />
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={isOpen ? textId : undefined}
          className="flex min-w-0 flex-1 items-center gap-2 rounded-sm px-1 py-1 text-left text-xs leading-4 transition hover:bg-hover"
          onClick={() => setOpen(!isOpen)}
        >
          <span className="min-w-0 truncate">{name}</span>
          <span className="shrink-0 text-faint">{tool}</span>
          <ChevronRight
            size={12}
            aria-hidden
            className={`ml-auto shrink-0 text-faint transition-transform ${isOpen ? 'rotate-90' : ''}`}
          />
        </button>
      </div>
      {isOpen && (
        <div id={textId} className="grid gap-1 pl-5.5">
          <ItemText item={item} {...place} />
        </div>
      )}
    </li>
  )
}
