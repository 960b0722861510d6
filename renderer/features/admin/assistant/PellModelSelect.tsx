/*
 * Offers the approved text models of the catalog in a searchable select and reports the choice
 * through `onChange`, without saving it itself. The catalog entries become options sorted by
 * label, and the current model is added if the catalog lacks it. A button has the models
 * discovered anew and then reloads the same query, so the options, the count and the time of the
 * last scan below the select follow from one result.
 */
import { RefreshCw } from 'lucide-react'
import { Link } from 'react-router'
import { discoverAdminAiModels, listAdminAiModels } from '../../../api/admin.ts'
import type { AiModelCatalogEntry } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { compareNames } from '../../../core/names.ts'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import type { SelectOption } from '../../../ui/select/options.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useAdminLoad } from '../data/use-admin-load.ts'

function toOption({ modelId, displayName, family, category }: AiModelCatalogEntry): SelectOption {
  // `||` rather than `??`, so that an empty name falls back to the id as well. With the name 'One'
  // and the id 'm-1' the label is 'One' and the description 'm-1'. Without a name the label is
  // 'm-1' and the description is the family, so the id never stands there twice.
  const label = displayName || modelId
  const description = label === modelId ? family : modelId
  const badge = category || family
  // An empty description or badge is left out of the option altogether instead of being set to an
  // empty text.
  return { value: modelId, label, ...(description && { description }), ...(badge && { badge }) }
}

interface Props {
  value: string
  onChange(model: string): void
  isDisabled: boolean
}

/** With which model the assistant speaks: only those that the catalog has approved. */
export function PellModelSelect({ value, onChange, isDisabled }: Props) {
  const t = useText()
  const { data, error, isLoading, reload } = useAdminLoad(
    ['ai-models', 'of the assistant'],
    (signal) => listAdminAiModels({ provider: 'openai', kind: 'text', status: 'approved' }, { signal }),
    'admin.pell.modelCatalogError',
  )
  // This submission belongs to no dialog, so it is told that it is open at all times.
  const scan = useSubmission(true, 'admin.pell.modelScanError', t('admin.pell.modelRefresh'))
  const models = data?.models ?? []
  const options = models.map(toOption).toSorted((one, other) => compareNames(one.label, other.label))
  // The model in use may have lost its approval, and while the catalog loads or after it failed
  // the list is empty. In these cases the select would have no option for its value. It is added
  // after sorting, so it stands first, and it also keeps the select from being disabled for want
  // of options.
  if (value && !models.some(({ modelId }) => modelId === value))
    options.unshift({
      value,
      label: value,
      description: t('admin.pell.modelCurrentOnly'),
      badge: t('admin.pell.modelCurrent'),
    })
  const scanned = data?.lastDiscoveredAt
  // One line for two sources: the error of a scan hides that of the catalog, being the answer to
  // the last press.
  const problem = scan.error || error
  return (
    <div className="grid gap-1.5">
      <div className="flex items-end gap-2">
        <SelectField
          label={t('admin.pell.model')}
          value={value}
          options={options}
          disabled={isDisabled || isLoading || options.length === 0}
          placeholder={t(isLoading ? 'admin.pell.modelLoading' : 'admin.pell.modelEmpty')}
          searchable
          searchPlaceholder={t('admin.pell.modelSearch')}
          emptyMessage={t('admin.pell.modelEmpty')}
          dropdownMaxHeight={360}
          className="flex-1"
          onChange={onChange}
          dropdownFooter={
            <Link to="/super-admin?tab=ai-models" className="text-xs text-accent-text hover:underline">
              {t('admin.pell.openModelCatalog')}
            </Link>
          }
        />
        <IconButton
          icon={<RefreshCw className={scan.isBusy ? 'animate-spin' : ''} />}
          variant="subtle"
          label={t(scan.isBusy ? 'admin.pell.modelRefreshing' : 'admin.pell.modelRefresh')}
          disabled={isDisabled || isLoading || scan.isBusy}
          onClick={() =>
            void scan.submit(
              async () => {
                // The order matters: a reload before the discovery has ended would bring back the
                // old catalog. If the discovery fails, the reload is skipped.
                await discoverAdminAiModels()
                await reload()
              },
              () => {},
            )
          }
        />
      </div>
      <p className="text-xs text-muted">{t('admin.pell.modelCatalogHint')}</p>
      <p aria-live="polite" className="text-xs text-muted">
        {isLoading ? t('admin.pell.modelLoading') : data && t('admin.pell.modelCatalogCount', { count: models.length })}
        {scanned &&
          ` · ${t('admin.pell.modelCatalogScanned', { date: formatDateTime(scanned, { dateStyle: 'medium', timeStyle: 'short' }) })}`}
      </p>
      {problem && (
        <p role="alert" className="text-xs text-error">
          {problem}
        </p>
      )}
    </div>
  )
}
