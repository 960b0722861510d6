/*
 * Shows the chosen places as a label on a button and opens a panel in which they can be changed.
 * The selection itself belongs to the caller: it comes in as props, and each click sends a
 * complete new one through `onChange`, so just the open state and the search text live here. The
 * directory turns ids into names for the label and into rows for the list, which the search then
 * narrows.
 */
import { MapPin } from 'lucide-react'
import { useId, useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { includesWords } from '../../../core/names.ts'
import { useEscapeToClose } from '../../../ui/behaviour/escape.ts'
import { LAYERS } from '../../../ui/behaviour/layers.ts'
import { Button } from '../../../ui/Button.tsx'
import { ChoiceButtons } from '../../../ui/ChoiceButtons.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { placesSummary, scopeLabel, toggled, type AvailabilitySelection, type Directory } from './summary.ts'

interface Props extends AvailabilitySelection, Directory {
  disabled?: boolean
  /**
   * Receives the whole selection, not the difference, so the caller can replace what it holds.
   */
  onChange(selection: AvailabilitySelection): void
}

/**
 * The order here is the order of the buttons in the panel.
 */
const MODES = ['workspace', 'projects', 'scopes'] as const

/** Says where a workflow may be used, and changes it. What is chosen counts at once. */
export function AvailabilityPicker({
  mode,
  projectIds,
  scopeIds,
  projects,
  scopes,
  disabled = false,
  onChange,
}: Props) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  const id = useId()
  const trigger = useRef<HTMLSpanElement>(null)
  // Escape ends here. The focus returns to the button that opened the panel, since the field or
  // row that had it disappears. That button is the first one inside the span, which is why a plain
  // `querySelector` finds it.
  const close = () => {
    setOpen(false)
    trigger.current?.querySelector('button')?.focus()
  }
  useEscapeToClose(isOpen, close)

  // Empties the ids that don't belong to the next mode, so a selection never carries projects and
  // boards together. Going from `projects` with `['p1']` to `workspace` reports two empty lists.
  // Without `own`, the ids in the props for the next mode are kept.
  const report = (next: (typeof MODES)[number], own: { projectIds?: string[]; scopeIds?: string[] } = {}) =>
    onChange({
      mode: next,
      projectIds: next === 'projects' ? (own.projectIds ?? projectIds) : [],
      scopeIds: next === 'scopes' ? (own.scopeIds ?? scopeIds) : [],
    })
  // Gives undefined for a project that the directory doesn't have; `placesSummary` then uses a
  // general word if it is the one place.
  const nameOfProject = (projectId: string) => projects.find((project) => project.id === projectId)?.name
  const label = placesSummary(
    mode,
    projectIds.map(nameOfProject),
    scopeIds.map((scopeId) => {
      // A board that isn't in the directory stays in the list as undefined, so the number in the
      // label still counts it.
      const scope = scopes.find((one) => one.id === scopeId)
      return scope && scopeLabel(scope, { projects })
    }),
    t,
  )
  // Also part of the list's `place`, so added blanks or capitals at the ends of a search don't
  // make it another place.
  const wanted = search.trim().toLowerCase()
  // In `workspace` mode this holds the board ids, which does no harm: the list that reads it isn't
  // drawn then.
  const chosen = mode === 'projects' ? projectIds : scopeIds
  // The position of each project in the directory. Boards are sorted by it, so that those of one
  // project stand together under one group heading.
  const order = new Map(projects.map((project, at) => [project.id, at]))
  const rows =
    mode === 'projects'
      ? projects.map(({ id: projectId, name }) => ({ id: projectId, name, text: name, group: '' }))
      : scopes
          .map(({ id: scopeId, name, projectId }) => {
            // The project's name goes into the searched text too: a search for a project finds its
            // boards, though the row shows just the board's name.
            const project = nameOfProject(projectId)
            const group = project ?? t('pipelines.routing.project')
            // Boards of an unknown project go last. Two of them would give Infinity - Infinity,
            // which is NaN, so the sort below tests for equal positions first. Equal positions
            // keep the directory's order, as the sort is stable.
            return { id: scopeId, name, text: `${name} ${project ?? ''}`, group, at: order.get(projectId) ?? Infinity }
          })
          .toSorted((a, b) => (a.at === b.at ? 0 : a.at - b.at))
  const shown = rows.filter(({ text }) => includesWords(text, wanted))

  return (
    <span ref={trigger} className="relative">
      <Tooltip text={t('pipelines.availability.availableIn')} position="bottom" disabled={isOpen}>
        <Button
          variant="ghost"
          size="sm"
          disabled={disabled}
          aria-expanded={isOpen}
          aria-controls={isOpen ? id : undefined}
          onClick={() => setOpen(!isOpen)}
        >
          <MapPin size={14} aria-hidden className="text-ai" />
          {/* Where room is short, the name of the workflow needs it more. */}
          <span className="max-w-28 truncate @max-[840px]:sr-only @min-[1120px]:max-w-52">{label}</span>
        </Button>
      </Tooltip>
      {isOpen && (
        <div
          id={id}
          role="group"
          aria-label={t('pipelines.availability.availableIn')}
          className={`absolute top-full left-0 mt-1 grid w-80 gap-2 rounded-lg border border-line-strong bg-overlay p-2 shadow-float ${LAYERS.popover}`}
        >
          <ChoiceButtons
            isWide
            label={t('pipelines.availability.availableIn')}
            value={mode}
            options={MODES.map((value) => ({ value, label: t(`pipelines.availability.mode.${value}`), tone: 'ai' }))}
            onChange={report}
          />
          {mode !== 'workspace' && (
            <>
              <SearchField
                className="w-full"
                label={t('common.searchPlaceholder')}
                value={search}
                onChange={setSearch}
              />
              <div className="flex h-60 min-h-0 flex-col [--ground:var(--quillon-surface-overlay)]">
                <List
                  label={t(`pipelines.availability.mode.${mode}`)}
                  place={`availability ${mode} ${wanted}`}
                  rows={shown}
                  nameOf={({ name }) => name}
                  rowHeight={32}
                  currentId={chosen[0]}
                  {...(mode === 'scopes' && { groupOf: ({ group }: (typeof shown)[number]) => group })}
                  onOpen={(row) =>
                    report(mode, { [mode === 'projects' ? 'projectIds' : 'scopeIds']: toggled(chosen, row.id) })
                  }
                >
                  {({ id: rowId, name }) => (
                    <span className="flex min-w-0 items-center gap-2">
                      <span
                        aria-hidden
                        className={`size-2 shrink-0 rounded-full ${chosen.includes(rowId) ? 'bg-ai' : 'border border-line-strong'}`}
                      />
                      <span className="truncate">{name}</span>
                      {chosen.includes(rowId) && <span className="sr-only">{t('pipelines.availability.chosen')}</span>}
                    </span>
                  )}
                </List>
              </div>
            </>
          )}
        </div>
      )}
    </span>
  )
}
