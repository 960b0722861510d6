/*
 * Shows an event by its id. One that the caller already has is displayed at once without a
 * request; otherwise recent events are fetched and searched for the id.
 */
import { useQuery } from '@tanstack/react-query'
import type { CockpitEvent } from '../../../../api/pilotage-records.ts'
import { listPilotageEvents } from '../../../../api/pilotage.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { PanelLoading } from '../../../../shell/panels/PanelLoading.tsx'
import { PaneFailed } from '../../../../ui/layout/PaneState.tsx'
import { useInHomePanels } from '../home-panels.ts'
import { RecordGone } from '../RecordGone.tsx'
import { EventDetailPanel } from './EventDetailPanel.tsx'

/** As far back as a link to an event leads. */
const FAR_BACK = 300

/**
 * A component of its own, so that the query runs only when the event wasn't passed in.
 */
function OlderEvent({ id }: { id: string }) {
  const t = useText()
  const { orgSlug, wsSlug } = useInHomePanels()
  const { data, error, refetch } = useQuery({
    queryKey: ['cockpit-event', orgSlug, wsSlug, id],
    // `null` means searched and not found, for instance an event older than the 300 asked for. A
    // query may not return `undefined`, which stands for still loading in the checks below.
    queryFn: async () => (await listPilotageEvents(orgSlug, wsSlug, FAR_BACK)).find((event) => event.id === id) ?? null,
  })
  if (data) return <EventDetailPanel event={data} />
  if (error) return <PaneFailed description={safeErrorMessage(error, t('common.loadingError'))} onRetry={refetch} />
  return data === null ? <RecordGone /> : <PanelLoading />
}

/** An event that the home knows, or an older one that a link names. */
export const EventPanel = ({ id, event }: { id: string; event: CockpitEvent | undefined }) =>
  event ? <EventDetailPanel event={event} /> : <OlderEvent id={id} />
