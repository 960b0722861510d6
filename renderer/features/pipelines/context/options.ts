import type { Pipeline } from '../../../api/pipelines.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { SelectOption } from '../../../ui/select/options.ts'

interface Known {
  /** What can be chosen here. */
  pipelines: readonly Pipeline[]
  chosen: string | null
  isLoading: boolean
  compact: boolean
  /** Null where there must be a workflow. */
  emptyLabel: string | null
  /** The workflow that runs without a choice, where the empty entry is to name it. */
  resolved: string | null
  t: Translate
}

export function pipelineOptions({ pipelines, chosen, emptyLabel, resolved, ...rest }: Known): SelectOption[] {
  const { isLoading, compact, t } = rest
  const options: SelectOption[] = []
  if (emptyLabel !== null)
    options.push(
      resolved && !chosen ? { value: '', label: resolved, description: emptyLabel } : { value: '', label: emptyLabel },
    )
  if (chosen && !isLoading && !pipelines.some(({ id }) => id === chosen))
    options.push({
      value: chosen,
      label: t('pipelines.availability.unavailableCurrent'),
      description: t('pipelines.availability.unavailableHere'),
    })
  for (const { id, name, description } of pipelines)
    options.push({ value: id, label: name, ...(!compact && description && { description }) })
  return options
}
