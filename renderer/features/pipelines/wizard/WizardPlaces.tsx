import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { includesWords } from '../../../core/names.ts'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import {
  AT_A_GLANCE,
  scopeLabel,
  toggled,
  type AvailabilitySelection,
  type Directory,
} from '../availability/summary.ts'
import { WizardChoice } from './WizardChoice.tsx'

interface Props {
  inputs: AvailabilitySelection
  directory: Directory
  isBusy: boolean
  onMode(mode: AvailabilitySelection['mode']): void
  onWish(change: Partial<AvailabilitySelection>): void
}

/** Where the workflow will be offered. */
export function WizardPlaces({ inputs, directory, isBusy, onMode, onWish }: Props) {
  const t = useText()
  const [search, setSearch] = useState('')
  const { mode, projectIds, scopeIds } = inputs
  const { projects, scopes } = directory
  const chosen = mode === 'projects' ? projectIds : scopeIds
  const entries =
    mode === 'projects'
      ? projects.map(({ id, name }) => ({ id, label: name }))
      : scopes.map((scope) => ({ id: scope.id, label: scopeLabel(scope, directory) }))
  const shown = entries.filter(({ label }) => includesWords(label, search.trim().toLowerCase()))
  const choose = (id: string) =>
    onWish(mode === 'projects' ? { projectIds: toggled(projectIds, id) } : { scopeIds: toggled(scopeIds, id) })
  return (
    <div className="grid gap-2">
      <WizardChoice
        label={t('pipelines.aiWizard.contextLabel')}
        columns={3}
        disabled={isBusy}
        value={mode}
        options={[
          {
            value: 'workspace',
            title: t('pipelines.aiWizard.contextWorkspace'),
            detail: t('pipelines.aiWizard.contextWorkspaceDesc'),
          },
          {
            value: 'projects',
            title: t('pipelines.aiWizard.contextProject'),
            detail: t('pipelines.aiWizard.contextProjectDesc'),
            disabled: !projects.length,
          },
          {
            value: 'scopes',
            title: t('pipelines.aiWizard.contextScope'),
            detail: t('pipelines.aiWizard.contextScopeDesc'),
            disabled: !scopes.length,
          },
        ]}
        onChange={(next) => {
          setSearch('')
          onMode(next)
        }}
      />
      {mode !== 'workspace' && (
        <>
          {entries.length > AT_A_GLANCE && (
            <SearchField className="w-full" label={t('common.searchPlaceholder')} value={search} onChange={setSearch} />
          )}
          <div
            role="group"
            aria-label={t(
              mode === 'projects' ? 'pipelines.aiWizard.selectProjects' : 'pipelines.aiWizard.selectScopes',
            )}
            className="grid max-h-44 overflow-y-auto rounded-lg border border-line p-1"
          >
            {shown.map(({ id, label }) => (
              <button
                key={id}
                type="button"
                disabled={isBusy}
                aria-pressed={chosen.includes(id)}
                onClick={() => choose(id)}
                className="flex min-w-0 items-center gap-2 rounded-md px-2 py-1.5 text-left hover:bg-hover"
              >
                <span
                  aria-hidden
                  className={`size-2 shrink-0 rounded-full ${chosen.includes(id) ? 'bg-ai' : 'border border-line-strong'}`}
                />
                <span className="truncate">{label}</span>
              </button>
            ))}
          </div>
        </>
      )}
    </div>
  )
}
