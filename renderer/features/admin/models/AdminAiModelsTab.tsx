/*
 * Shows the catalog of AI models as a filtered list beside an editor for the one that is open. The
 * filters go to `useCatalog`; its answer feeds the list, the counts on the chips and
 * `useOpenModel`, which picks the model for the editor from the address, the list and what was
 * shown before. Changes made in the editor come back through the query cache and not through a
 * callback. Problems of the editor and of the discovery button meet in one message above both
 * columns.
 */
import { Activity, ArrowLeft, RefreshCw } from 'lucide-react'
import { useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import { discoverAdminAiModels } from '../../../api/admin.ts'
import type { AiModelCatalogEntry } from '../../../api/admin-records.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOpened } from '../../../contexts/url-state.ts'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { PHONE_WIDTH, useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { SplitView } from '../../../ui/layout/SplitView.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useUnsaved } from '../edits/use-edits.ts'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { RowsLoading } from '../kit/RowsLoading.tsx'
import { AiModelEditor } from './AiModelEditor.tsx'
import { AiModelListRow } from './AiModelListRow.tsx'
import {
  AI_MODEL_KIND_FILTERS,
  editsOf,
  STATUS_FILTERS,
  useAnsweredModel,
  useCatalog,
  useModelCache,
  type Filters,
} from './catalog.ts'
import { formatSeen, modelWords } from './looks.tsx'

/**
 * The model that is open: the address keeps it, so that a link opens it again. It stays open when a decision or a filter
 * takes it out of the list: under the same buttons nobody wants the next one.
 */
function useOpenModel(models: readonly AiModelCatalogEntry[]) {
  const { value: asked, open, close } = useOpened('aiModel')
  // The whole entry and not just its id, since the list may no longer have it when it has to be
  // drawn again.
  const [last, setLast] = useState<AiModelCatalogEntry>()
  // Asks the cloud nothing: it only reads what `show` has stored for this id after a read or a
  // change.
  const answered = useAnsweredModel(last?.id)
  const wanted = asked ?? last?.id
  // The list goes first, then the remembered model in its latest answered form, then the first
  // row. With the filter at pending, a model that gets approved drops out of the reloaded list;
  // its id is still the wanted one, so it stays open as approved and the first row doesn't take
  // its place. The same holds while `models` is empty during a load. An id that neither knows
  // falls to the first row, or to nothing in an empty list.
  const model = models.find(({ id }) => id === wanted) ?? (last && last.id === wanted ? (answered ?? last) : models[0])
  // Set while drawing, so that React draws again at once with the right `last`. The comparison
  // ends this: the next time both are the same object.
  if (model && model !== last) setLast(model)

  // The address asks for one model and another is shown. While no model is there, as in a first
  // load, this stays null, so a link isn't corrected before the list has answered.
  const instead = asked && model && model.id !== asked ? model.id : null
  // Reads the `asked` of the latest drawing, so that the effect below runs for a new `instead`
  // alone.
  const correct = useEffectEvent((id: string) => close(asked, id))
  useEffect(() => {
    if (instead) correct(instead)
  }, [instead])
  return { model, asked, open, close }
}

/**
 * Lets the cloud look for models, then asks for the lists again and tells how many were created
 * and updated.
 */
function DiscoveryButton({ onProblem }: { onProblem(message: string): void }) {
  const t = useText()
  const { addNotification } = useNotifications()
  const catalog = useModelCache()
  const label = t('admin.aiModels.reload')
  const { isBusy, submit } = useSubmission(true, 'admin.aiModels.reloadError', label, { onError: onProblem })
  const discover = () => {
    // Takes away the message of an earlier try.
    onProblem('')
    void submit(
      async () => {
        const found = await discoverAdminAiModels()
        // Only after the discovery, or the lists would be asked for before the new models are in
        // them. Because it is awaited, the button stays busy until the reload is through.
        await catalog.reload()
        return found
      },
      ({ created, updated }) =>
        addNotification({ type: 'success', message: t('admin.aiModels.reloaded', { created, updated }) }),
    )
  }
  return (
    <Button variant="secondary" disabled={isBusy} aria-busy={isBusy} onClick={discover}>
      <RefreshCw size={14} aria-hidden className={isBusy ? 'animate-spin' : ''} />
      {label}
    </Button>
  )
}

/**
 * Heads both columns with the same least height, so that their lines meet. Without children, as
 * while the list loads, there is no empty span.
 */
const ColumnTitle = ({ title, children }: { title: string; children?: ReactNode }) => (
  <div className="flex min-h-10 shrink-0 items-center gap-2 border-b border-line px-4">
    <h3 className="flex-1 font-semibold">{title}</h3>
    {children && <span className="text-xs text-muted tabular-nums">{children}</span>}
  </div>
)

/** Which AI models the platform knows, and which of them it offers. */
export default function AdminAiModelsTab() {
  const t = useText()
  const { addNotification } = useNotifications()
  const language = useLanguage()
  // Made here once for each drawing of the tab and handed to the rows, which would otherwise each
  // translate every kind and status.
  const words = modelWords(t)
  const isUnsaved = useUnsaved()
  const isPhone = useMediaQuery(PHONE_WIDTH)
  // Kept by the tab alone: unlike the open model, the filters aren't in the address and begin anew
  // when the tab is mounted again.
  const [filters, setFilters] = useState<Filters>({ search: '', status: 'all', kind: 'all' })
  const [problem, setProblem] = useState('')
  const catalog = useCatalog(filters)
  const { models, counts } = catalog
  const { model, asked, open, close } = useOpenModel(models)
  const isFiltered = filters.search !== '' || filters.status !== 'all' || filters.kind !== 'all'
  // Also gets an empty message when a new try begins: that clears the callout and notifies nobody.
  const complain = (message: string) => {
    setProblem(message)
    if (message) addNotification({ type: 'error', message })
  }
  // The editor shows the first row even when the address names none, but the detail counts as open
  // only when it names one. The key of the editor gives each model an instance of its own, so a
  // request under way for one doesn't make the next look busy.
  return (
    <>
      <ScreenHeader
        level={2}
        icon={<Activity aria-hidden />}
        title={t('admin.aiModels.title')}
        detail={t('admin.aiModels.subtitle')}
      >
        {counts && (
          <Badge className="mr-1">
            {t('admin.aiModels.lastDiscovery', { date: formatSeen(catalog.lastDiscoveredAt, t) })}
          </Badge>
        )}
        <DiscoveryButton onProblem={complain} />
      </ScreenHeader>
      <Toolbar>
        <div role="group" aria-label={t('admin.aiModels.statusFilter')} className="flex flex-wrap gap-1">
          {STATUS_FILTERS.map((status) => (
            <FilterChip
              key={status}
              isOn={filters.status === status}
              onChange={() => setFilters({ ...filters, status })}
            >
              {t(`admin.aiModels.status.${status}`)}{' '}
              {counts && (
                <span className="text-faint tabular-nums">
                  {formatNumber(counts[status === 'all' ? 'total' : status])}
                </span>
              )}
            </FilterChip>
          ))}
        </div>
        <SelectField
          ariaLabel={t('admin.aiModels.kindFilter')}
          value={filters.kind}
          options={AI_MODEL_KIND_FILTERS.map((value) => ({ value, label: t(`admin.aiModels.kind.${value}`) }))}
          triggerClassName="quillon-input quillon-input-compact"
          className="w-44"
          dropdownMaxHeight={360}
          dropdownMinWidth={220}
          onChange={(kind) => setFilters({ ...filters, kind })}
        />
        <SearchField
          value={filters.search}
          onChange={(search) => setFilters({ ...filters, search })}
          label={t('admin.aiModels.search')}
          className="w-64"
        />
      </Toolbar>
      {(catalog.error || problem) && (
        <div className="grid gap-2 px-4 pt-3">
          <AdminRetryBanner load={catalog} />
          {problem && (
            <Callout tone="error" role="alert" onClose={() => setProblem('')}>
              {problem}
            </Callout>
          )}
        </div>
      )}
      <SplitView
        width={440}
        listLabel={t('admin.aiModels.catalog')}
        detailLabel={t('admin.aiModels.details')}
        isDetailOpen={asked !== null && model !== undefined}
        list={
          <>
            <ColumnTitle title={t('admin.aiModels.catalog')}>
              {catalog.data && t('admin.aiModels.shown', { count: models.length })}
            </ColumnTitle>
            {catalog.isLoading && <RowsLoading rows={6} />}
            {catalog.data && models.length > 0 && (
              <List
                label={t('admin.aiModels.catalog')}
                rows={models}
                nameOf={({ displayName, modelId }) => displayName || modelId}
                rowHeight={52}
                place={`admin ai-models ${catalog.question}`}
                currentId={model?.id}
                onOpen={({ id }) => open(id)}
              >
                {(row) => (
                  <AiModelListRow model={row} isUnsaved={isUnsaved(editsOf(row))} words={words} language={language} />
                )}
              </List>
            )}
            {catalog.data && models.length === 0 && (
              <PaneEmpty
                title={t('admin.aiModels.emptyTitle')}
                description={t(isFiltered ? 'admin.aiModels.noMatch' : 'admin.aiModels.emptyDescription')}
              />
            )}
          </>
        }
      >
        <ColumnTitle title={t('admin.aiModels.details')}>
          {isPhone && (
            <Button variant="ghost" size="sm" onClick={() => close()}>
              <ArrowLeft size={14} aria-hidden />
              {t('admin.aiModels.catalog')}
            </Button>
          )}
        </ColumnTitle>
        {model ? (
          <AiModelEditor key={model.id} model={model} onProblem={complain} />
        ) : catalog.isLoading ? null : (
          <PaneEmpty
            title={t('admin.aiModels.noModelSelected')}
            description={t('admin.aiModels.noModelSelectedDescription')}
          />
        )}
      </SplitView>
    </>
  )
}
