/*
 * Shows what `listRisks` finds in the dashboard, either as a list of rows or, at the smallest
 * density, as one number. The config supplies the least severity and the length of the list. The
 * items come sorted, so the first one tells both whether there is anything to show and which tone
 * the big number takes.
 */
import { ShieldCheck, TriangleAlert } from 'lucide-react'
import { textFor, useText } from '../../../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../../../../ui/Badge.tsx'
import type { Hue } from '../../../../ui/format/hues.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { readConfigOption, readWidgetLimit } from '../../kit/options.ts'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow, type WidgetTone } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { RailRow } from './RailRow.tsx'
import { listRisks, MIN_SEVERITY_OPTIONS, type Severity } from './risks.ts'

/**
 * Keyed by the severity type, so that a severity added there doesn't compile until it has a look
 * here.
 */
const LOOKS: Record<Severity, { hue: Hue; badge: BadgeVariant; tone: WidgetTone }> = {
  high: { hue: 'rose', badge: 'error', tone: 'danger' },
  medium: { hue: 'amber', badge: 'warning', tone: 'warning' },
  low: { hue: 'blue', badge: 'default', tone: 'neutral' },
}

/** What is in the way of the work, worst first. */
export default function RisksBlockersWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const least = readConfigOption(config, 'minSeverity', MIN_SEVERITY_OPTIONS, 'all')
  // `total` is counted before the limit: with seven findings and a limit of three there are three
  // items, but the eyebrow and the big number say 7. A blocked mission that a listed risk already
  // stands for isn't counted twice.
  const { items, total } = listRisks(data.dashboard, least, readWidgetLimit(config, Infinity))
  // The list is sorted worst first, so its head is the gravest item, and undefined when the list
  // is empty.
  const [worst] = items
  if (!worst)
    return (
      <WidgetEmptyState
        icon={ShieldCheck}
        tone="positive"
        title={t('cockpit.widgets.risks.empty')}
        hint={t('cockpit.widgets.risks.emptyHint')}
      />
    )
  if (isXs)
    return (
      <WidgetBigNumber
        icon={TriangleAlert}
        value={total}
        label={t('cockpit.widgets.risks.glance')}
        tone={LOOKS[worst.severity].tone}
      />
    )
  const { openMission } = actions
  // A risk can name a mission that the dashboard doesn't hold. Such a row, like one without a
  // mission, gets no `onOpen`.
  const known = new Set(data.dashboard.missions.map(({ id }) => id))
  return (
    <>
      <WidgetEyebrow icon={TriangleAlert} hue="rose" label={t('cockpit.widgets.risksBlockers')} meta={total} />
      <FitToHeightList as="ul" className="grid gap-2">
        {items.map(({ key, severity, title, impact, source, missionId }) => (
          <RailRow
            key={key}
            hue={LOOKS[severity].hue}
            icon={<TriangleAlert size={14} aria-hidden />}
            title={title}
            onOpen={openMission && missionId && known.has(missionId) ? () => openMission(missionId) : undefined}
            end={<Badge variant={LOOKS[severity].badge}>{t(`cockpit.widgets.risks.sev.${severity}`)}</Badge>}
          >
            {impact && <p className="line-clamp-2 text-xs wrap-anywhere text-muted">{impact}</p>}
            <p className="text-xs text-faint">{textFor(`cockpit.insights.source.${source}`, source)}</p>
          </RailRow>
        ))}
      </FitToHeightList>
    </>
  )
}
