/*
 * Turns a mission run from the server into the props of a TaskRow, with a fixed progress value for
 * each status instead of a measured one.
 */
import type { MissionRun } from '../../api/missions.ts'
import { textFor, useText } from '../../core/i18n.ts'
import { Spinner } from '../../ui/Spinner.tsx'
import { TaskRow } from './TaskRow.tsx'

/** Its events are not followed here: this only tells a mission that waits from one that works. */
const missionProgressEstimate = (status: MissionRun['status']) =>
  status === 'queued' ? 12 : status === 'awaiting_approval' ? 72 : 48

interface Props {
  run: MissionRun
  wsBase: string
  position: number
  onFollow(): void
}

/** A mission that was started elsewhere. */
export function ServerMissionRow({ run, wsBase, position, onFollow }: Props) {
  const t = useText()
  const { status, card, cardId, projectId, updatedAt, createdAt } = run
  // Opens the mission's card within the project. The id is encoded so that a character such as &
  // or # cannot cut the query short: 'a&b' becomes ?card=a%26b. Without a card the link leads to
  // the project, and without a project there is no link.
  const query = cardId ? `?card=${encodeURIComponent(cardId)}` : ''
  return (
    <TaskRow
      icon={<Spinner size={15} />}
      tint="bg-violet/12 text-violet"
      title={card?.title?.trim() || t('aiTasks.missionFallbackTitle')}
      subtitle={textFor(`aiActivity.status.${status}`, status)}
      progress={missionProgressEstimate(status)}
      time={updatedAt || createdAt}
      link={projectId ? { to: `${wsBase}/projects/${projectId}${query}`, label: t('aiTasks.viewProject') } : undefined}
      position={position}
      onFollow={onFollow}
    />
  )
}
