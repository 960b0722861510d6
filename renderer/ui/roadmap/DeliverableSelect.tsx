import { Milestone, Unlink } from 'lucide-react'
import type { ProjectRoadmap } from '../../api/roadmap.ts'
import { useText } from '../../core/i18n.ts'
import { phrase } from '../../core/names.ts'
import type { SelectOption } from '../select/options.ts'
import { SelectField } from '../select/SelectField.tsx'

/** Stands for "no deliverable" in the list, and is never sent. */
const UNLINKED_DELIVERABLE_VALUE = '__unlinked__'

type Roadmap = Pick<ProjectRoadmap, 'phases'> | null | undefined

/** Each card of a roadmap has the same list to choose from, and it may be long. */
const known = new WeakMap<ProjectRoadmap['phases'], SelectOption[]>()

function optionsOf(phases: ProjectRoadmap['phases']) {
  const options =
    known.get(phases) ??
    phases.flatMap((phase, at) =>
      phase.deliverables.map(({ id, title }) => ({
        value: id,
        label: title,
        icon: <Milestone />,
        group: phase.id,
        groupLabel: phrase(at + 1, '. ', phase.name),
        groupBadge: String(phase.deliverables.length),
      })),
    )
  known.set(phases, options)
  return options
}

/** The deliverables of a roadmap, phase by phase. */
export function useDeliverableOptions(roadmap: Roadmap, withNone = true): SelectOption[] {
  const t = useText()
  const none = { value: UNLINKED_DELIVERABLE_VALUE, label: t('roadmapView.notLinked'), icon: <Unlink /> }
  const deliverables = roadmap ? optionsOf(roadmap.phases) : []
  return withNone ? [none, ...deliverables] : deliverables
}

/** What a list of deliverables to choose from always has. */
export function useDeliverableSearch() {
  const t = useText()
  return {
    searchable: true,
    searchPlaceholder: t('roadmapView.searchDeliverable'),
    emptyMessage: t('roadmapView.noDeliverableMatch'),
    dropdownMinWidth: 300,
    triggerClassName: 'quillon-input quillon-input-compact',
  }
}

interface Props {
  roadmap: Roadmap
  /** Of the deliverable. */
  value: string | null
  onChange(deliverableId: string | null): void
  disabled?: boolean
  ariaLabel: string
  className?: string
}

/** Chooses the deliverable that a card serves, or none. */
export function DeliverableSelect({ roadmap, value, onChange, ...rest }: Props) {
  const options = useDeliverableOptions(roadmap)
  return (
    <SelectField
      {...useDeliverableSearch()}
      {...rest}
      value={value ?? UNLINKED_DELIVERABLE_VALUE}
      options={options}
      onChange={(next) => onChange(next === UNLINKED_DELIVERABLE_VALUE ? null : next)}
    />
  )
}
