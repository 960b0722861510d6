/*
 * Works out the header title of a panel from its entry on the stack. Given the dashboard, the
 * members and the translation first, it returns a function for single entries, so that one set of
 * data serves the whole stack. Most record types are looked up by id on each call, which makes a
 * renamed record show its new name, and fall back to a general title when nothing is found.
 */
import type { CockpitEvent, PilotageDashboard } from '../../../api/pilotage-records.ts'
import type { WorkspaceMember } from '../../../api/workspaces.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import { eventCategoryLabel, eventSentence, isProposalEvent } from './event/facts.ts'

const LONGEST = 56
/**
 * 56 characters stay whole; 57 or more are cut to 53 plus the ellipsis, 54 in all.
 */
const shorten = (words: string) => (words.length > LONGEST ? `${words.slice(0, LONGEST - 3)}…` : words)

function eventTitle(event: CockpitEvent | undefined, t: Translate): string {
  if (!event) return t('cockpit.activity.title')
  return isProposalEvent(event) ? shorten(eventSentence(event)) : eventCategoryLabel(event.eventType)
}

/** What the header of a panel says: the name of its record, as it is now. */
export const resolveCockpitPanelTitle =
  (dashboard: PilotageDashboard, members: readonly WorkspaceMember[], t: Translate) =>
  ({ type, id, title, data }: PanelStackEntry): string => {
    const named = <Record extends { id: string }>(all: readonly Record[]) => all.find((one) => one.id === id)
    switch (type) {
      case 'mission':
        return named(dashboard.missions)?.objective ?? t('cockpit.missions.title')
      case 'todo':
        return named(dashboard.todos)?.label ?? t('cockpit.todoDetail.title')
      case 'decision':
        return named(dashboard.decisions)?.title ?? t('cockpit.decisionDetail.title')
      case 'agent': {
        // The id of an agent's panel may be either its agentId or its configId, so both are
        // compared.
        const agent = dashboard.agents.find(({ agentId, configId }) => agentId === id || configId === id)
        return agent?.name ?? t('cockpit.agentDetail.title')
      }
      case 'agent-memory-detail':
        return title ?? t('team.detail.memoryDetail')
      case 'memory-review-detail':
        return title ?? t('memory.review.detailTitle')
      case 'member': {
        const member = members.find(({ userId }) => userId === id)
        // With || instead of ??, an empty name also moves on to the email.
        return member?.name || member?.email || t('cockpit.memberDetail.title')
      }
      case 'insight': {
        // What was handed over with the entry comes before the dashboard, so an insight that is
        // not in the dashboard can still have its title.
        const handed = data as { title?: string } | undefined
        return handed?.title ?? named(dashboard.insights)?.title ?? t('cockpit.insights.panelFallback')
      }
      case 'event':
        return eventTitle((data as CockpitEvent | undefined) ?? named(dashboard.recentEvents), t)
      default:
        return title ?? ''
    }
  }
