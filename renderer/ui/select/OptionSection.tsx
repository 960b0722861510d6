/*
 * Renders one section of the dropdown: a listbox of options and, for a named group, a header
 * button above it that folds it. The fold state lives in the parent, which passes expanded and
 * receives onToggle. A folded list stays mounted but inert, so aria-controls still points at an
 * element while reachable() leaves its options out.
 */
import { FoldMark } from '../FoldMark.tsx'
import { Option } from './Option.tsx'
import type { Section, SelectOption } from './options.ts'

interface Props<Value extends string> {
  section: Section<Value>
  listId: string
  /** The accessible name of the list of options without a group. */
  name: string
  value: Value | null | undefined
  expanded: boolean
  onToggle(): void
  onChoose(option: SelectOption<Value>): void
}

export function OptionSection<Value extends string>({ section, listId, name, ...props }: Props<Value>) {
  const { value, expanded, onToggle, onChoose } = props
  const { key, options } = section
  // toSections creates a section together with its first option, so there is one here. It supplies
  // the title and description for the whole group.
  const head = options[0]!
  const title = head.groupLabel ?? key
  // The first groupBadge found in the section wins over the count. The count covers the options
  // passed in, so a search that leaves 2 of 9 shows 2.
  const badge = options.find(({ groupBadge }) => groupBadge)?.groupBadge ?? options.length
  // The listbox has display contents, so its options take part in the outer grid and can share
  // rows with the actions outside it.
  const list = (
    <div
      className={
        options.some(({ action }) => Boolean(action)) ? 'grid grid-cols-[minmax(0,1fr)_auto] items-center' : ''
      }
    >
      <div role="listbox" id={listId} aria-label={key ? title : name} className="contents">
        {options.map((option, row) => (
          <Option
            key={option.value}
            option={option}
            row={row}
            selected={option.value === value}
            onChoose={() => onChoose(option)}
          />
        ))}
      </div>
      {/* Beside the list and not in it: screen readers see nothing inside an option. */}
      {options.map(({ value: id, action }, row) =>
        action ? (
          <div key={id} className="col-start-2 pr-1" style={{ gridRow: row + 1 }}>
            {action}
          </div>
        ) : null,
      )}
    </div>
  )
  if (!key) return list
  return (
    <div>
      <button
        type="button"
        tabIndex={-1}
        data-select-item={title}
        aria-expanded={expanded}
        aria-controls={listId}
        className="quillon-option"
        onClick={onToggle}
      >
        <FoldMark isOpen={expanded} />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-medium">{title}</span>
          {head.groupDescription && (
            <span className="block truncate text-2xs leading-4 text-muted">{head.groupDescription}</span>
          )}
        </span>
        <span className="shrink-0 text-2xs text-muted tabular-nums">{badge}</span>
      </button>
      <div
        inert={!expanded}
        className={`grid transition-[grid-template-rows,opacity] duration-200 ${expanded ? 'grid-rows-[1fr]' : 'grid-rows-[0fr] opacity-0'}`}
      >
        <div className="min-h-0 overflow-hidden pl-4">{list}</div>
      </div>
    </div>
  )
}
