import { ChevronRight, CircleHelp } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import type { Directory } from '../availability/summary.ts'
import type { PipelineCatalogueFilter } from './catalogue.ts'

interface Props extends Directory {
  filter: PipelineCatalogueFilter
  onFilter(change: Partial<PipelineCatalogueFilter>): void
}

const WAY = ['scopes', 'projects', 'workspace'] as const
const LABELS = {
  scopes: 'pipelines.routing.scope',
  projects: 'pipelines.routing.project',
  workspace: 'pipelines.routing.workspace',
} as const

/** The way in which a card finds its workflow, each step of which narrows the list down. */
export function RoutingBar({ filter, onFilter, projects, scopes }: Props) {
  const t = useText()
  const { level, projectId, scopeId, dedicatedOnly } = filter
  const projectName = (id: string) => projects.find((project) => project.id === id)?.name
  return (
    <Toolbar
      end={
        <>
          {level === 'projects' && (
            <SelectField
              className="-my-0.5 w-52"
              ariaLabel={t('pipelines.routing.project')}
              value={projectId}
              options={[
                { value: '', label: t('pipelines.availability.allProjects') },
                ...projects.map(({ id, name }) => ({ value: id, label: name })),
              ]}
              onChange={(next) => onFilter({ projectId: next, scopeId: '' })}
            />
          )}
          {level === 'scopes' && (
            <SelectField
              className="-my-0.5 w-52"
              ariaLabel={t('pipelines.routing.scope')}
              value={scopeId}
              options={[
                { value: '', label: t('pipelines.availability.allScopes') },
                ...scopes.map((scope) => {
                  const description = projectName(scope.projectId)
                  return { value: scope.id, label: scope.name, ...(description && { description }) }
                }),
              ]}
              onChange={(next) =>
                onFilter({ scopeId: next, projectId: scopes.find(({ id }) => id === next)?.projectId ?? '' })
              }
            />
          )}
          {(level === 'projects' || level === 'scopes') && (
            <FilterChip isOn={dedicatedOnly} onChange={(isOn) => onFilter({ dedicatedOnly: isOn })}>
              {t('pipelines.availability.dedicatedOnly')}
            </FilterChip>
          )}
          <IconButton
            size="sm"
            icon={<CircleHelp />}
            label={t('pipelines.routing.title')}
            tooltip={t('pipelines.routing.description')}
            tooltipPosition="bottom"
          />
        </>
      }
    >
      <FilterChip isOn={level === 'all'} onChange={() => onFilter({ level: 'all' })}>
        {t('pipelines.routing.all')}
      </FilterChip>
      <span aria-hidden className="mx-1 h-4 w-px bg-line" />
      <span className="text-xs font-medium text-faint">{t('pipelines.routing.card')}</span>
      {WAY.map((step) => (
        <span key={step} className="flex items-center gap-2">
          <ChevronRight size={12} aria-hidden className="text-faint" />
          <FilterChip isOn={level === step} onChange={() => onFilter({ level: step })}>
            {t(LABELS[step])}
          </FilterChip>
        </span>
      ))}
    </Toolbar>
  )
}
