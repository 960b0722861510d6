import { Activity, History, Pencil, Play, Power, PowerOff, Trash2, Workflow } from 'lucide-react'
import { useState, type ReactElement } from 'react'
import { useNavigate } from 'react-router'
import type { Pipeline } from '../../../api/pipelines.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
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
}

const ROW_HEIGHT = 68
const runsOf = ({ _count }: Pipeline) => _count?.runs ?? 0

function PipelineRow({ orgSlug, wsSlug, pipeline }: { orgSlug: string; wsSlug: string; pipeline: Pipeline }) {
  const t = useText()
  const now = useNow('minute')
  const runs = usePipelineRuns(orgSlug, wsSlug, pipeline)
  const { name, steps, enabled, createdBy, updatedAt } = pipeline
  return (
    <div className="flex min-w-0 items-center gap-4">
      <div className="grid min-w-0 flex-1 gap-1">
        <div className="flex min-w-0 items-center gap-2">
          <Workflow size={14} aria-hidden className={`shrink-0 ${enabled ? 'text-ai' : 'text-faint'}`} />
          <span className={`truncate font-semibold ${enabled ? '' : 'text-muted'}`}>{name}</span>
          <Badge>{availabilitySummary(pipeline, t)}</Badge>
          {!enabled && <Badge>{t('common.disabled')}</Badge>}
        </div>
        <div className="flex min-w-0 items-center gap-3 text-xs text-muted">
          <StepKindSummary steps={steps} label={t('pipelines.stepCount', { count: steps.length })} />
          <span className="shrink-0">{t('pipelines.runCount', { count: runsOf(pipeline) })}</span>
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
}: Omit<Props, 'place' | 'pipelines' | 'defaultId'> & {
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
    runsOf(pipeline) > 0 && {
      id: 'history',
      label: t('pipelines.runHistory.title'),
      icon: <History aria-hidden />,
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
  const offers = useOffers(props)
  return ROW_ORDER.map((id) => {
    const offer = offers[id]
    if (!offer || (id === 'open-pipeline' && !props.isDefault)) return null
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
  const items: MenuEntry[] = MENU_ORDER.flatMap((key) => offers[key] ?? [])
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

/** The workspace's workflow first, then all others. */
export function PipelineList({ place, pipelines, defaultId, ...shared }: Props) {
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
      >
        {(pipeline) => <PipelineRow {...shared} pipeline={pipeline} />}
      </List>
      {menu && <PipelineMenu {...propsOf(menu.pipeline)} place={menu} onClose={() => setMenu(undefined)} />}
    </>
  )
}
