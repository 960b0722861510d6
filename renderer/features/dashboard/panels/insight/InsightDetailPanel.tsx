/*
 * Lays out one insight from its title down to the buttons that act on it. The insight itself comes
 * in as a property, but the mission, agent or sprint it concerns is looked up in the home's
 * dashboard on every render, so that part follows the dashboard's present state. Severity decides
 * the colours and the type decides the icon, each with a fallback. Impact, reasoning and the
 * related record are left out when there is nothing to show.
 */
import { Lightbulb, TrendingUp, TriangleAlert } from 'lucide-react'
import type { PilotageInsight } from '../../../../api/pilotage-records.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { useInHomePanels } from '../home-panels.ts'
import { PanelMark } from '../PanelMark.tsx'
import { confidenceOf, insightSourceLabel, sprintFigures } from './facts.ts'
import { InsightActions } from './InsightActions.tsx'
import { InsightRelatedAgent } from './RelatedAgent.tsx'
import { InsightRelatedMission } from './RelatedMission.tsx'
import { InsightRelatedSprint } from './RelatedSprint.tsx'

/**
 * A risk and a warning share the triangle; the badge beside it tells them apart in words.
 */
const ICONS = { risk: TriangleAlert, warning: TriangleAlert, suggestion: Lightbulb, prediction: TrendingUp }
/**
 * `as const` keeps each hue and badge a literal type, as props that accept only certain names
 * need.
 */
const SEVERITIES = {
  high: { hue: 'rose', badge: 'error' },
  medium: { hue: 'amber', badge: 'warning' },
  low: { hue: 'blue', badge: 'accent' },
} as const

/**
 * Each lookup is tied to its own target type, so at most one of the three finds something, and the
 * heading can be chosen by testing them in turn. With an unknown type, or a mission or agent that
 * is gone from the dashboard, the whole section disappears instead of standing there empty.
 */
function Related({ insight: { targetType, targetId } }: { insight: PilotageInsight }) {
  const t = useText()
  const { dashboard } = useInHomePanels()
  const mission = targetType === 'mission' && dashboard.missions.find(({ id }) => id === targetId)
  const agent = targetType === 'agent' && dashboard.agents.find(({ agentId }) => agentId === targetId)
  // There is one current sprint on the dashboard, so this takes its figures without a search; they
  // are null when no sprint is running.
  const sprint = targetType === 'sprint' && sprintFigures(dashboard)
  if (!mission && !agent && !sprint) return null
  return (
    <section className="grid gap-2 rounded-lg border border-line bg-elevated/40 p-3">
      <h3 className="text-xs font-medium text-muted">
        {t(
          mission
            ? 'cockpit.insightDetail.relatedMission'
            : agent
              ? 'cockpit.insightDetail.relatedAgent'
              : 'cockpit.insightDetail.relatedSprint',
        )}
      </h3>
      {mission && <InsightRelatedMission mission={mission} />}
      {agent && <InsightRelatedAgent agent={agent} />}
      {sprint && <InsightRelatedSprint figures={sprint} />}
    </section>
  )
}

/** What was noticed about the workspace, why, and what can be done about it. */
export function InsightDetailPanel({ insight }: { insight: PilotageInsight }) {
  const t = useText()
  const { type, severity, title, description, estimatedImpact, reasoning } = insight
  // The tables cover the known values; a type outside them gets the light bulb.
  const Icon = ICONS[type] ?? Lightbulb
  // A severity outside the table is coloured like a low one, while its badge still shows the word
  // itself if there is no text for it.
  const { hue, badge } = SEVERITIES[severity] ?? SEVERITIES.low
  return (
    <div className="grid gap-5">
      <header className="flex items-start gap-3">
        <PanelMark icon={Icon} hue={hue} />
        <div className="grid min-w-0 gap-2">
          <p className="text-md leading-5 font-semibold wrap-anywhere">{title}</p>
          <p className="flex flex-wrap gap-1.5">
            <Badge variant={badge}>{textFor(`cockpit.insights.type.${type}`, type)}</Badge>
            <Badge>{textFor(`cockpit.insights.severity.${severity}`, severity)}</Badge>
          </p>
        </div>
      </header>
      <p className="leading-5 wrap-anywhere whitespace-pre-line">{description}</p>
      {estimatedImpact && (
        <section>
          <SectionHeading level={3} title={t('cockpit.insightDetail.impact')} />
          <p className="leading-5 wrap-anywhere">{estimatedImpact}</p>
        </section>
      )}
      {reasoning && (
        <section>
          <SectionHeading level={3} title={t('cockpit.insightDetail.reasoning')} />
          <p className="leading-5 wrap-anywhere">{reasoning}</p>
        </section>
      )}
      <p className="text-xs text-muted">
        {t(`cockpit.insights.confidence.${confidenceOf(insight)}`)} · {insightSourceLabel(insight)}
      </p>
      <Related insight={insight} />
      <section className="grid gap-1.5">
        <SectionHeading level={3} title={t('cockpit.insightDetail.actions')} />
        <InsightActions insight={insight} />
      </section>
    </div>
  )
}
