/*
 * Shows the stored briefing of a workspace and lets a reader with the right permission have a new
 * one written. useBriefing gets the dashboard's last briefing and gives back the text, whether one
 * is being written, the last error and the function that starts a new one. With no briefing the
 * widget ends early in a loading or an empty state. With one, it shows either a short summary at
 * the smallest density or the full text with its lists, and that text stays on screen while its
 * successor is written.
 */
import { ArrowRight, Check, RefreshCw, Sparkles, TriangleAlert, type LucideIcon } from 'lucide-react'
import { usePermissions } from '../../../../contexts/permissions.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { ScrollArea } from '../../../../ui/layout/ScrollArea.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { useBriefing } from '../../data/briefing.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { formatAgeShort } from '../../kit/options.ts'
import { WidgetEmptyState, WidgetLoadingState, WidgetSectionLabel } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

/**
 * The order here is the order on screen. Each list value is also the key under which the briefing
 * holds its lines, and the const assertion keeps those keys literal so that briefing[list]
 * type-checks.
 */
const SECTIONS = [
  { list: 'highlights', labelKey: 'cockpit.widgets.briefing.highlights', Icon: Check, tone: 'text-success' },
  { list: 'concerns', labelKey: 'cockpit.widgets.briefing.concerns', Icon: TriangleAlert, tone: 'text-warning' },
  { list: 'suggestedActions', labelKey: 'cockpit.widgets.briefing.actions', Icon: ArrowRight, tone: 'text-blue' },
] as const

interface BulletProps {
  items: readonly string[]
  icon: LucideIcon
  tone: string
}

/**
 * The index is part of the key because two lines may be equal: two times "Ship it" gives "0 Ship
 * it" and "1 Ship it", where the text alone would give React the same key twice.
 */
const BriefingBulletList = ({ items, icon: Icon, tone }: BulletProps) => (
  <ul className="grid gap-1.5">
    {items.map((item, at) => (
      // oxlint-disable-next-line react/no-array-index-key -- two lines may say the same
      <li key={`${at} ${item}`} className="flex gap-2 leading-4.5">
        <Icon size={14} aria-hidden className={`mt-0.5 shrink-0 ${tone}`} />
        <span className="line-clamp-3 min-w-0 wrap-anywhere">{item}</span>
      </li>
    ))}
  </ul>
)

/** The state of the workspace in a few lines, which somebody can have written anew. */
export default function AiBriefingWidget({ data }: CockpitWidgetProps) {
  // The hooks all run before the first early return. React needs the same hooks in the same order
  // on each render, so a new one belongs up here too.
  const t = useText()
  const now = useNow('minute')
  const isXs = isXsDensity(useWidgetDensity())
  const canWrite = usePermissions().can('ai.use')
  const { briefing, isWriting, error, write } = useBriefing(data, data.dashboard.lastBriefing)
  // Only a first briefing gets the loading state. When one is there already, this test fails and
  // the spinning button further down shows the progress instead.
  if (!briefing && isWriting) return <WidgetLoadingState label={t('cockpit.widgets.briefing.generating')} />
  // Here nothing is being written, so there was either a failure or no attempt yet. The error's
  // own text takes the place of the hint, and without the permission the button is left out.
  if (!briefing)
    return (
      <WidgetEmptyState
        icon={Sparkles}
        title={t(error ? 'cockpit.widgets.briefing.error' : 'cockpit.widgets.briefing.empty')}
        hint={error ?? t('cockpit.widgets.briefing.emptyHint')}
        action={
          canWrite && (
            <Button size="sm" variant="secondary" onClick={() => void write()}>
              <Sparkles size={14} aria-hidden />
              {t('cockpit.widgets.briefing.generate')}
            </Button>
          )
        }
      />
    )
  const age = formatAgeShort(briefing.generatedAt, now)
  // A falsy age passes through as it is, so no sentence is built around an empty time. The small
  // layout puts the title in its place when it is null or undefined.
  const written = age && t('cockpit.widgets.briefing.generatedAgo', { time: age })
  if (isXs)
    return (
      <>
        <p className="mb-1 flex shrink-0 items-center gap-1.5 text-xs text-muted">
          <Sparkles size={12} aria-hidden />
          {written ?? t('cockpit.widgets.briefing.title')}
        </p>
        <p className="min-h-0 flex-1 overflow-hidden text-xs leading-4.5">{briefing.summary}</p>
      </>
    )
  // A failed rewrite leaves the old briefing readable under an alert, and the alert goes away as
  // soon as another attempt runs. Lists without lines lose their heading too.
  return (
    <>
      <WidgetEyebrow
        icon={Sparkles}
        label={t('cockpit.widgets.aiBriefing')}
        meta={written}
        trailing={
          canWrite && (
            <IconButton
              size="sm"
              icon={<RefreshCw className={isWriting ? 'animate-spin' : ''} />}
              label={t('cockpit.widgets.briefing.regenerate')}
              aria-busy={isWriting || undefined}
              onClick={() => void write()}
            />
          )
        }
      />
      {error && !isWriting && (
        <p role="alert" className="mb-2 shrink-0 text-xs text-error">
          {t('cockpit.widgets.briefing.failed')}
        </p>
      )}
      <ScrollArea place={`aiBriefing ${data.wsBase}`} label={t('cockpit.widgets.aiBriefing')}>
        <div className="grid gap-3">
          <p className="rounded-lg border border-line bg-elevated/40 px-3 py-2.5 leading-5 wrap-anywhere select-text">
            {briefing.summary}
          </p>
          {SECTIONS.map(
            ({ list, labelKey, Icon, tone }) =>
              briefing[list].length > 0 && (
                <section key={list} className="grid gap-1.5">
                  <WidgetSectionLabel icon={Icon} label={t(labelKey)} />
                  <BriefingBulletList items={briefing[list]} icon={Icon} tone={tone} />
                </section>
              ),
          )}
        </div>
      </ScrollArea>
    </>
  )
}
