/*
 * Shows the deleted missions in a slide panel, grouped by project, and restores one on request.
 * One query loads the missions together with the projects that name their groups, and the panel
 * filters and groups that result as it renders. A row only tracks its own button; the restore
 * itself runs in the panel, which passes each row a callback bound to its mission. After a success
 * the list loses that mission and the home is refreshed, while a failure is notified and the trash
 * is read again.
 */
import { useQuery } from '@tanstack/react-query'
import { RotateCcw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import { getPilotageDashboard, listTrashedPilotageMissions, restorePilotageMission } from '../../../../api/pilotage.ts'
import { listWorkspaceProjects } from '../../../../api/projects.ts'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { useLiveList } from '../../../../core/live-list.ts'
import { Button } from '../../../../ui/Button.tsx'
import { formatDateTime } from '../../../../ui/format/date-format.ts'
import { changeOnce } from '../../../../ui/forms/change-once.ts'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { SelectField } from '../../../../ui/select/SelectField.tsx'
import { SlidePanel } from '../../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { useInHomePanels } from '../home-panels.ts'
import { EVERY_PROJECT, groupTrash, NO_PROJECT } from './trash-groups.ts'

/**
 * Both lists are one query result, so groups and filter options are drawn from the same load.
 */
interface Trash {
  missions: CockpitMission[]
  /**
   * Gives the groups their names and the filter its options. A mission whose project is absent
   * here is grouped under the project's id instead.
   */
  projects: { id: string; name: string }[]
}

/**
 * Without `canManage` the row is only to be read: the restore button isn't rendered at all.
 */
function MissionTrashRow({ mission, onRestore }: { mission: CockpitMission; onRestore(): Promise<void> }) {
  const t = useText()
  const { canManage } = useInHomePanels()
  // Held per row, so restoring one mission leaves the buttons of the others usable.
  const [isRestoring, setRestoring] = useState(false)
  const restore = async () => {
    setRestoring(true)
    // Relies on a promise that doesn't reject, as the reset below stands in no `finally`. The
    // panel's `restore` meets this by catching a failed request and turning it into a
    // notification.
    await onRestore()
    // Matters after a failure, when the mission may still be listed and the button has to work for
    // another try.
    setRestoring(false)
  }
  return (
    <li className="flex items-center gap-3 rounded-lg border border-line px-3 py-2">
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium">{mission.objective}</p>
        {mission.module && <p className="truncate text-xs text-muted">{mission.module}</p>}
        {mission.purgeAt && (
          <p className="text-xs text-muted">
            {t('cockpit.trash.purgeOn', {
              date: formatDateTime(mission.purgeAt, { dateStyle: 'medium', timeStyle: 'short' }),
            })}
          </p>
        )}
      </div>
      {canManage && (
        <Button
          variant="secondary"
          size="sm"
          about={mission.objective}
          disabled={isRestoring}
          aria-busy={isRestoring}
          onClick={() => void restore()}
        >
          {isRestoring ? <Spinner /> : <RotateCcw size={14} aria-hidden />}
          {t('cockpit.trash.restore')}
        </Button>
      )}
    </li>
  )
}

/** The deleted missions of the workspace, until they go for good. */
export function MissionTrashPanel({ onClose }: { onClose(): void }) {
  const t = useText()
  const { orgSlug, wsSlug, refresh, trashFilter, setTrashFilter } = useInHomePanels()
  const { addNotification } = useNotifications()
  // The query and the live list must share this key, or a restore would change a list that isn't
  // on screen. Organisation and workspace are part of it to keep the trash of one workspace out of
  // another.
  const key = ['cockpit-trash', orgSlug, wsSlug]
  // Each opening fetches again, even if the cached result still counts as fresh, because missions
  // get deleted and purged while the panel is closed. A cached list shows in the meantime.
  const { data, error, refetch } = useQuery({
    queryKey: key,
    refetchOnMount: 'always',
    queryFn: async (): Promise<Trash> => {
      // Both requests run side by side, and if either fails the query fails as a whole, so
      // missions never show up without the projects that belong to them.
      const [missions, projects] = await Promise.all([
        listTrashedPilotageMissions(orgSlug, wsSlug),
        listWorkspaceProjects(orgSlug, wsSlug),
      ])
      return { missions, projects }
    },
  })
  const trash = useLiveList<Trash>(key)
  const restore = async (id: string) => {
    try {
      // It also leaves the trash when its time is over.
      await changeOnce(() => restorePilotageMission(orgSlug, wsSlug, id), {
        read: () => getPilotageDashboard(orgSlug, wsSlug),
        // Success is read from the mission's return to the dashboard, not from its absence in the
        // trash.
        isDone: ({ missions }) => missions.some((mission) => mission.id === id),
      })
      // Filters the list as it is at this moment, so two restores that overlap each take out only
      // their own mission. A group that loses its last mission disappears with it, since groups
      // are derived from this list.
      trash.change((all) => ({ ...all, missions: all.missions.filter((mission) => mission.id !== id) }))
      // The dashboard is loaded apart from the trash, so the restored mission needs this to appear
      // there.
      refresh()
      addNotification({ type: 'success', message: t('cockpit.trash.restored') })
    } catch (failure) {
      const message = safeErrorMessage(failure, t('api.pilotage.restoreMissionFailed'))
      addNotification({ type: 'error', message })
      // Somebody else may have been quicker.
      trash.refresh()
    }
  }

  // Can be empty while the trash isn't: with three missions that all belong to projects and the
  // filter on `NO_PROJECT`, there are no groups, yet the select stays so that another choice can
  // be made.
  const groups = data ? groupTrash(data.missions, data.projects, trashFilter) : []
  // Data and error decide together what shows. An error alone fills the pane, neither of them
  // means loading, and an error beside older data becomes a warning above the list, which stays
  // usable.
  return (
    <SlidePanel open onClose={onClose} title={t('cockpit.trash.title')} width={480}>
      {!data && error && (
        <PaneFailed description={safeErrorMessage(error, t('cockpit.error.loading'))} onRetry={refetch} />
      )}
      {!data && !error && <PaneLoading />}
      {data && error && (
        <RetryCallout tone="warning" className="mb-4" onRetry={refetch}>
          {safeErrorMessage(error, t('cockpit.error.loading'))}
        </RetryCallout>
      )}
      {data?.missions.length === 0 && (
        <PaneEmpty
          icon={<Trash2 aria-hidden />}
          title={t('cockpit.trash.emptyTitle')}
          description={t('cockpit.trash.emptyHint')}
        />
      )}
      {data && data.missions.length > 0 && (
        <div className="grid gap-4">
          <div className="grid gap-1.5">
            <SelectField
              label={t('cockpit.trash.filterProject')}
              value={trashFilter}
              options={[
                { value: EVERY_PROJECT, label: t('cockpit.trash.allProjects') },
                { value: NO_PROJECT, label: t('cockpit.trash.noProject') },
                ...data.projects.map(({ id, name }) => ({ value: id, label: name })),
              ]}
              onChange={setTrashFilter}
            />
            <p className="text-xs text-muted">{t('cockpit.trash.scopeHint')}</p>
          </div>
          {groups.length === 0 && <p className="text-muted">{t('cockpit.trash.nothingForFilter')}</p>}
          {groups.map(({ projectId, name, missions }) => (
            <section key={projectId}>
              <SectionHeading level={3} title={name ?? t('cockpit.trash.noProject')} count={missions.length} />
              <ul className="grid gap-2">
                {missions.map((mission) => (
                  <MissionTrashRow key={mission.id} mission={mission} onRestore={() => restore(mission.id)} />
                ))}
              </ul>
            </section>
          ))}
        </div>
      )}
    </SlidePanel>
  )
}
