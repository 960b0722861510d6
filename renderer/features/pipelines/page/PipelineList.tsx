import {
  Activity,
  History,
  Pencil,
  Play,
  Plus,
  Power,
  PowerOff,
  SlidersHorizontal,
  Trash2,
  Workflow,
} from 'lucide-react'
import { useState, type ReactElement } from 'react'
import { useNavigate } from 'react-router'
import type { Pipeline } from '../../../api/pipelines.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import { List } from '../../../ui/rows/List.tsx'
import { availabilitySummary } from '../availability/summary.ts'
import { usePipelineRuns } from './catalogue.ts'
import { LastRunBadge, StepKindSummary } from './PipelineParts.tsx'

interface Actions {
  onEdit(pipeline: Pipeline): void
  onRun(pipeline: Pipeline): void
  onHistory(pipeline: Pipeline): void
  onToggle(pipeline: Pipeline): void
  onDelete(pipeline: Pipeline): void
}

interface Props extends Actions {
  orgSlug: string
  wsSlug: string
  place: string
  pipelines: readonly Pipeline[]
  defaultId: string | null
  /** Begins a new one, where the person may. */
  onCreate: (() => void) | undefined
}

const ROW_HEIGHT = 68
const runsOf = ({ _count }: Pipeline) => _count?.runs ?? 0

function PipelineRow({
  orgSlug,
  wsSlug,
  pipeline,
  onHistory,
}: Pick<Props, 'orgSlug' | 'wsSlug' | 'onHistory'> & { pipeline: Pipeline }) {
  const t = useText()
  const now = useNow('minute')
  const runs = usePipelineRuns(orgSlug, wsSlug, pipeline)
  const { name, steps, enabled, createdBy, updatedAt } = pipeline
  return (
    <div className="flex min-w-0 items-center gap-4">
      <div className="grid min-w-0 flex-1 gap-1">
        <div className="flex min-w-0 items-center gap-2">
          <Workflow size={14} aria-hidden className={`shrink-0 ${enabled ? 'text-ai' : 'text-faint'}`} />
          <span className={`truncate font-semibold ${enabled ? '' : 'text-muted'}`}>
            {name || t('common.untitled')}
          </span>
          <Badge>
            <span className="-my-0.5 max-w-72 truncate leading-4">{availabilitySummary(pipeline, t)}</span>
          </Badge>
          {!enabled && <Badge>{t('common.disabled')}</Badge>}
        </div>
        <div className="flex min-w-0 items-center gap-3 text-xs text-muted">
          <StepKindSummary steps={steps} label={t('pipelines.stepCount', { count: steps.length })} />
          <button
            type="button"
            disabled={!runsOf(pipeline)}
            className="shrink-0 rounded-xs enabled:hover:text-ink enabled:hover:underline"
            onClick={() => onHistory(pipeline)}
          >
            {t('pipelines.runCount', { count: runsOf(pipeline) })}
          </button>
          <span className="truncate">
            {[createdBy?.name, formatTimeAgo(updatedAt, now)].filter(Boolean).join(' · ')}
          </span>
        </div>
      </div>
      <div className="shrink-0 @max-2xl:hidden">
        {(!runs.isPending || !runsOf(pipeline)) && <LastRunBadge run={runs.data?.[0]} />}
      </div>
    </div>
  )
}

interface Offer {
  id: 'open-pipeline' | 'latest-run' | 'history' | 'run' | 'toggle' | 'delete'
  label: string
  icon: ReactElement
  disabled?: boolean
  onSelect(): void
}

/** All that can be done with a workflow here, for its row and its menu alike. */
function useOffers({
  orgSlug,
  wsSlug,
  pipeline,
  isDefault,
  ...actions
}: Omit<Props, 'place' | 'pipelines' | 'defaultId' | 'onCreate'> & {
  pipeline: Pipeline
  isDefault: boolean
}): Partial<Record<Offer['id'], Offer>> {
  const t = useText()
  const navigate = useNavigate()
  const { can } = usePermissions()
  const latest = usePipelineRuns(orgSlug, wsSlug, pipeline).data?.[0]
  const { enabled } = pipeline
  const mayEdit = can('pipeline.update')
  const offers: (Offer | false | undefined)[] = [
    mayEdit && {
      id: 'open-pipeline',
      label: t('contextMenu.openPipeline'),
      icon: <Pencil aria-hidden />,
      onSelect: () => actions.onEdit(pipeline),
    },
    latest && {
      id: 'latest-run',
      label: t('pipelines.viewLatestRun'),
      icon: <Activity aria-hidden />,
      onSelect: () =>
        void navigate(`/o/${encodeURIComponent(orgSlug)}/w/${encodeURIComponent(wsSlug)}/pipelines/${latest.id}`),
    },
    {
      id: 'history',
      label: t('pipelines.runHistory.title'),
      icon: <History aria-hidden />,
      disabled: !runsOf(pipeline),
      onSelect: () => actions.onHistory(pipeline),
    },
    {
      id: 'run',
      label: t('pipelines.run'),
      icon: <Play aria-hidden />,
      disabled: !enabled,
      onSelect: () => actions.onRun(pipeline),
    },
    mayEdit &&
      !isDefault && {
        id: 'toggle',
        label: t(enabled ? 'pipelines.actions.disable' : 'pipelines.actions.enable'),
        icon: enabled ? <PowerOff aria-hidden /> : <Power aria-hidden />,
        onSelect: () => actions.onToggle(pipeline),
      },
    can('pipeline.delete') &&
      !isDefault && {
        id: 'delete',
        label: t('common.delete'),
        icon: <Trash2 aria-hidden />,
        onSelect: () => actions.onDelete(pipeline),
      },
  ]
  return Object.fromEntries(offers.flatMap((offer) => (offer ? [[offer.id, offer]] : [])))
}
type OfferProps = Parameters<typeof useOffers>[0]

const ROW_ORDER = ['open-pipeline', 'latest-run', 'toggle', 'history', 'run', 'delete'] as const
const MENU_ORDER = ['open-pipeline', 'latest-run', 'history', 'run', 'toggle'] as const

function RowTools(props: OfferProps) {
  const t = useText()
  const { 'open-pipeline': opening, ...others } = useOffers(props)
  // A click on the row opens it; that the default one can be changed too has to be said.
  const change = { label: t('pipelines.defaultWorkflow.customizeFull'), icon: <SlidersHorizontal aria-hidden /> }
  const offers = { ...others, ...(opening && props.isDefault && { 'open-pipeline': { ...opening, ...change } }) }
  return ROW_ORDER.map((id) => {
    const offer = offers[id]
    if (!offer) return null
    const { label, icon, disabled, onSelect } = offer
    return <IconButton key={id} size="sm" icon={icon} label={label} disabled={disabled} onClick={onSelect} />
  })
}

interface MenuPlace {
  pipeline: Pipeline
  point: { x: number; y: number }
  row: HTMLElement
}

function PipelineMenu({ place, onClose, ...props }: OfferProps & { place: MenuPlace; onClose(): void }) {
  const t = useText()
  const { delete: removal, ...offers } = useOffers(props)
  const { id, name, description } = props.pipeline
  const items: MenuEntry[] = MENU_ORDER.flatMap((key) => {
    const offer = offers[key]
    return offer && !(key === 'history' && offer.disabled) ? offer : []
  })
  if (removal) items.push({ id: 'pipeline-danger-separator', type: 'separator' }, { ...removal, danger: true })
  return (
    <ContextMenu
      open
      point={place.point}
      items={items}
      ariaLabel={t('toolbar.moreActions')}
      triggerRef={{ current: place.row }}
      reference={{ kind: 'pipeline', id, name, summary: description, query: { edit: id, workflowPanel: null } }}
      onClose={onClose}
    />
  )
}

function NoOwnWorkflow({ onCreate }: Pick<Props, 'onCreate'>) {
  const t = useText()
  return (
    <div className="grid justify-items-start gap-2 px-4 pb-4">
      <p className="text-2xs font-semibold text-faint">{t('pipelines.sections.custom')}</p>
      <p className="text-muted">{t('pipelines.sections.noCustom')}</p>
      {onCreate && (
        <Button variant="secondary" size="sm" onClick={onCreate}>
          <Plus size={14} aria-hidden />
          {t('pipelines.create')}
        </Button>
      )}
    </div>
  )
}

/** The workspace's workflow first, then all others. */
export function PipelineList({ place, pipelines, defaultId, onCreate, ...shared }: Props) {
  const t = useText()
  const { can } = usePermissions()
  const [menu, setMenu] = useState<MenuPlace>()
  const isDefault = ({ id }: Pipeline) => id === defaultId
  const custom = pipelines.filter((pipeline) => !isDefault(pipeline))
  const propsOf = (pipeline: Pipeline) => ({ ...shared, pipeline, isDefault: isDefault(pipeline) })
  return (
    <>
      <List
        label={t('pipelines.title')}
        place={place}
        rows={[...pipelines.filter(isDefault), ...custom]}
        nameOf={({ name }) => name}
        rowHeight={ROW_HEIGHT}
        groupOf={(pipeline) =>
          isDefault(pipeline)
            ? t('pipelines.sections.default')
            : `${t('pipelines.sections.custom')} · ${t('pipelines.sections.customCount', { count: custom.length })}`
        }
        {...(can('pipeline.update') && { onOpen: shared.onEdit })}
        actionsOf={(pipeline) => <RowTools {...propsOf(pipeline)} />}
        onMenu={(pipeline, point, row) => setMenu({ pipeline, point, row })}
        fadesIn
        end={!custom.length && <NoOwnWorkflow onCreate={onCreate} />}
      >
        {(pipeline) => <PipelineRow {...shared} pipeline={pipeline} />}
      </List>
      {menu && <PipelineMenu {...propsOf(menu.pipeline)} place={menu} onClose={() => setMenu(undefined)} />}
    </>
  )
}
