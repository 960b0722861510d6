import { ArrowRight, Bot, ChevronRight, FolderKanban, ListTodo, Scale, SquareKanban, Target } from 'lucide-react'
import type { CockpitEvent, CockpitMissionStatus } from '../../../../api/pilotage-records.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { formatDateTime, formatTimeAgo } from '../../../../ui/format/date-format.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { Property, PropertyList } from '../../../../ui/layout/PropertyList.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import {
  cockpitStatusLabel,
  eventIconStyle,
  eventMetadata,
  firstMetadataString,
  metadataString,
  MISSION_STATUS_HUES,
  resolveEventTargetId,
} from '../../../cockpit/public.ts'
import { DetailLink } from '../DetailLink.tsx'
import { useInHomePanels } from '../home-panels.ts'
import { PanelMark } from '../PanelMark.tsx'
import { EventProposal } from './EventProposal.tsx'
import { eventCategoryLabel, eventSentence, eventTone, isProposalEvent, placesOf } from './facts.ts'

const LONG_DATE = { weekday: 'long', day: 'numeric', month: 'long', hour: '2-digit', minute: '2-digit' } as const

/** Who did it, and the way to them. */
function EventActorCard({ event }: { event: CockpitEvent }) {
  // The card is a button only if there is somebody to open; otherwise the same content stands in a
  // plain box.
  const t = useText()
  const { openAgent, openMember, members } = useInHomePanels()
  const { actorId, actorName, actorIsAgent, actorType } = event
  const name = actorName ?? t('cockpit.activity.system')
  // An agent counts as known without a lookup, a person only when the member list has them.
  // Someone who has left the workspace, or a list that isn't loaded yet, therefore gives a card
  // that can't be clicked.
  const isKnown = actorIsAgent || members.some(({ userId }) => userId === actorId)
  const content = (
    <>
      <UserAvatar name={name} seed={actorId ?? name} isAgent={actorIsAgent} size="lg" />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{name}</span>
        <span className="text-xs text-muted">{textFor(`cockpit.event.actorType.${actorType}`, actorType)}</span>
      </span>
    </>
  )
  const look = 'flex items-center gap-3 rounded-lg border border-line px-3 py-2.5 text-left'
  // The check on `actorId` also narrows its type for the click handler below.
  if (!actorId || actorType === 'system' || !isKnown) return <div className={look}>{content}</div>
  return (
    <button
      type="button"
      className={`${look} transition hover:border-line-strong hover:bg-hover`}
      onClick={() => (actorIsAgent ? openAgent : openMember)(actorId)}
    >
      {content}
      <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />
    </button>
  )
}

/** What an event is about, where that still exists. */
function EventTarget({ event }: { event: CockpitEvent }) {
  const t = useText()
  const { dashboard, openMission, openTodo, openDecision, openAgent } = useInHomePanels()
  // The id is resolved from the whole event, not read straight from `targetId`.
  const id = resolveEventTargetId(event)
  const { targetType } = event
  // Looks the resolved id up in whichever list is passed and keeps that list's record type, so the
  // branches can read `objective`, `label` or `title`.
  const named = <Record extends { id: string }>(all: readonly Record[]) => all.find((one) => one.id === id)
  if (targetType === 'mission') {
    const mission = named(dashboard.missions)
    // Nothing is rendered for a mission the dashboard doesn't hold, as `openMission` would do
    // nothing with its id. The branches below follow the same rule.
    if (!mission) return null
    const open = () => openMission(mission.id)
    return (
      <DetailLink
        icon={<Target />}
        title={t('cockpit.insights.openMission')}
        detail={mission.objective}
        onOpen={open}
      />
    )
  }
  if (targetType === 'todo') {
    const todo = named(dashboard.todos)
    if (!todo) return null
    const open = () => openTodo(todo.id)
    return (
      <DetailLink icon={<ListTodo />} title={t('cockpit.eventDetail.openTodo')} detail={todo.label} onOpen={open} />
    )
  }
  if (targetType === 'decision') {
    const decision = named(dashboard.decisions)
    if (!decision) return null
    const open = () => openDecision(decision.id)
    return (
      <DetailLink
        icon={<Scale />}
        title={t('cockpit.eventDetail.openDecision')}
        detail={decision.title}
        onOpen={open}
      />
    )
  }
  // Agents are matched by `agentId`, not `id`, so `named` doesn't fit here. Any other target type
  // leaves this undefined and ends in the null below.
  const agent = targetType === 'agent' ? dashboard.agents.find(({ agentId }) => agentId === id) : undefined
  if (!agent) return null
  // `openAgent` takes this same id and finds the panel's `configId` itself.
  const open = () => openAgent(agent.agentId)
  return <DetailLink icon={<Bot />} title={t('cockpit.eventDetail.openAgent')} detail={agent.name} onOpen={open} />
}

/** The card, project and mission around what an agent asked for. */
function EventContextLinks({ event }: { event: CockpitEvent }) {
  const t = useText()
  const { wsBase, dashboard, openMission } = useInHomePanels()
  // Ids from the metadata arrive here already encoded and built into paths. `card` is set only if
  // `project` is.
  const { project, card, cardTitle, missionId } = placesOf(event, wsBase)
  // The mission id comes from the event's metadata, so it counts only if the dashboard has that
  // mission.
  const mission = dashboard.missions.find(({ id }) => id === missionId)
  // Needs no test for `card`, which can't exist without a project. This keeps the heading from
  // standing over nothing.
  if (!project && !mission) return null
  return (
    <section className="grid gap-1.5">
      <SectionHeading level={3} title={t('cockpit.eventDetail.proposalContext')} />
      {card && (
        <DetailLink
          icon={<SquareKanban />}
          title={t('cockpit.eventDetail.openOnBoard')}
          detail={cardTitle || t('cockpit.eventDetail.cardContext')}
          to={card}
        />
      )}
      {project && <DetailLink icon={<FolderKanban />} title={t('cockpit.eventDetail.openProject')} to={project} />}
      {mission && (
        <DetailLink
          icon={<Target />}
          title={t('cockpit.insights.openMission')}
          detail={mission.objective}
          onOpen={() => openMission(mission.id)}
        />
      )}
    </section>
  )
}

/**
 * The status is free text from the metadata, so the cast proves nothing; a value missing from the
 * table falls back to slate.
 */
const statusHue = (status: string) => MISSION_STATUS_HUES[status as CockpitMissionStatus] ?? 'slate'

/** One thing that happened: what, by whom, and where it leads. */
export function EventDetailPanel({ event }: { event: CockpitEvent }) {
  const t = useText()
  // Serves the relative time in the header; the footer gives the moment itself.
  const now = useNow('minute')
  const metadata = eventMetadata(event)
  // Names and keys are paired by position, so a change to one list needs the same change in the
  // other.
  const [objective, module, title, blockedReason] = ['objective', 'module', 'title', 'blockedReason'].map((key) =>
    metadataString(metadata, key),
  )
  // The old and new status may be stored under either of two keys. The change is shown only when
  // both ends are found.
  const from = firstMetadataString(metadata, ['fromStatus', 'from'])
  const to = firstMetadataString(metadata, ['toStatus', 'to'])
  // Switches three things at once: the proposal block appears, the subject list is left out, and
  // context links replace the target link.
  const isProposal = isProposalEvent(event)
  // An event with an objective is labelled as a mission and may carry its module as a tag. With
  // only a title it is labelled as a subject, and a module is then not shown.
  return (
    <div className="grid gap-5">
      <header className="flex items-start gap-3">
        <PanelMark icon={eventIconStyle(event.eventType).Icon} hue={eventTone(event.eventType)} />
        <div className="grid min-w-0 justify-items-start gap-2">
          <p className="text-md leading-5.5 font-semibold wrap-anywhere">{eventSentence(event)}</p>
          <p className="flex flex-wrap items-center gap-2 text-xs text-muted">
            <Badge>{eventCategoryLabel(event.eventType)}</Badge>
            {formatTimeAgo(event.createdAt, now)}
          </p>
        </div>
      </header>
      {isProposal && <EventProposal event={event} />}
      {from && to && (
        <p className="flex flex-wrap items-center gap-2">
          <Tag hue={statusHue(from)}>{cockpitStatusLabel(from)}</Tag>
          <ArrowRight size={14} aria-hidden className="text-faint" />
          <Tag hue={statusHue(to)}>{cockpitStatusLabel(to)}</Tag>
        </p>
      )}
      {blockedReason && (
        <Callout tone="error">
          <span className="block text-xs text-muted">{t('cockpit.eventDetail.blockedReason')}</span>
          {blockedReason}
        </Callout>
      )}
      {(objective || title) && !isProposal && (
        <PropertyList>
          <Property label={t(objective ? 'cockpit.eventDetail.mission' : 'cockpit.eventDetail.subject')}>
            {objective || title}
            {objective && module && <Tag hue="blue">{module}</Tag>}
          </Property>
        </PropertyList>
      )}
      {isProposal ? <EventContextLinks event={event} /> : <EventTarget event={event} />}
      <EventActorCard event={event} />
      <footer className="text-xs text-muted">{formatDateTime(event.createdAt, LONG_DATE)}</footer>
    </div>
  )
}
