/*
 * Draws a button with an unread count and, while the app panel named 'aiTasks' is open, the list
 * of AI work in the current workspace. The list joins two sources: tasks from the AI task store,
 * then missions polled from the server that the store does not hold. Whether the panel is open is
 * kept in the app-panel state rather than here, so opening, closing and following a link all go
 * through that state. Read marks belong to the store: this component asks for them to be set and
 * draws whatever tasks come back.
 */
import { ArrowRight, CheckCheck, Sparkles, X } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { Link } from 'react-router'
import { useOptionalAiTasks } from '../../contexts/ai-tasks.tsx'
import { useAuth } from '../../contexts/auth.tsx'
import { useOptionalPermissions } from '../../contexts/permissions.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { IconButton } from '../../ui/IconButton.tsx'
import { ActivityPanel } from '../activity/ActivityPanel.tsx'
import { ON_CORNER, UnreadPill } from '../activity/UnreadPill.tsx'
import { useAppPanel } from '../frame/app-panel.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { useActiveMissions } from './active-missions.ts'
import { AiTaskRow } from './AiTaskRow.tsx'
import { usePipelineRunTitles } from './run-titles.ts'
import { ServerMissionRow } from './ServerMissionRow.tsx'
import { newestFirst } from './task-texts.ts'

/** The button that tells of running AI work, and the panel that it opens. */
export function AiTasksPanel() {
  const t = useText()
  const { user } = useAuth()
  const { can } = useOptionalPermissions()
  const { orgSlug, wsSlug, wsBase } = useFramePlace()
  const { panel, openPanel, closePanel } = useAppPanel()
  const store = useOptionalAiTasks()
  const button = useRef<HTMLButtonElement>(null)
  const open = panel === 'aiTasks'

  // The store can hold tasks of several workspaces, so both slugs have to match. A missing store
  // counts as an empty list, which lets the hooks below run before the early return.
  const tasks = newestFirst((store?.tasks ?? []).filter((task) => task.orgSlug === orgSlug && task.wsSlug === wsSlug))
  // Ids of the missions that the store already tracks. If both sources report mission 'm1', it is
  // shown once, as the store's task, and left out of the server's missions.
  const known = new Set(tasks.flatMap(({ type, entityId }) => (type === 'mission' ? [entityId] : [])))
  const mayUseAi = can('ai.use')
  const missions = useActiveMissions({ userId: user?.id, orgSlug, wsSlug, mayUseAi, open })
  const others = newestFirst(missions.filter(({ id }) => !known.has(id)))
  usePipelineRunTitles(open, tasks)

  // Server missions have no read mark here, so they do not add to this count.
  const unreadCount = tasks.filter(({ readAt }) => !readAt).length
  // A mission from the server counts as busy even while it is queued or awaits approval; a task of
  // the store counts only while it runs.
  const isBusy = others.length > 0 || tasks.some(({ status }) => status === 'running')
  const markAllRead = () => store?.markAllTasksRead({ orgSlug, wsSlug })
  // Without a user, or with the preference unset, opening marks tasks read; only an explicit false
  // turns that off.
  const marksRead = user?.preferences.autoMarkAiTasksReadOnOpen ?? true
  // Also covers tasks that arrive while the panel is open, since a changed count runs the effect
  // again. The test of the count ends the cycle: at 0 the store is not called.
  useEffect(() => {
    if (open && marksRead && unreadCount) store?.markAllTasksRead({ orgSlug, wsSlug })
  }, [open, marksRead, unreadCount, store, orgSlug, wsSlug])

  // Has to stay below the hooks, because React needs the same hooks in the same order on each
  // render, with or without a store.
  if (!store) return null
  return (
    <span className="relative inline-flex" data-no-window-drag>
      <IconButton
        ref={button}
        icon={<Sparkles className={isBusy ? 'animate-pulse-briefly text-violet' : ''} />}
        label={unreadCount ? t('aiTasks.titleUnread', { count: unreadCount }) : t('aiTasks.title')}
        tooltip={t('aiTasks.runningTooltip')}
        tooltipPosition="bottom"
        aria-haspopup="dialog"
        aria-expanded={open}
        onClick={() => (open ? closePanel() : openPanel('aiTasks'))}
      />
      <UnreadPill count={unreadCount} most={Infinity} className={ON_CORNER} />
      {open && (
        <ActivityPanel
          title={t('aiTasks.title')}
          icon={<Sparkles size={15} aria-hidden />}
          unreadCount={unreadCount}
          triggerRef={button}
          onClose={closePanel}
          actions={
            <>
              {unreadCount > 0 && (
                <Button variant="ghost" size="sm" onClick={markAllRead}>
                  <CheckCheck size={14} aria-hidden />
                  {t('sidebar.markAllRead')}
                </Button>
              )}
              <IconButton icon={<X />} label={t('common.close')} size="sm" tooltip={false} onClick={closePanel} />
            </>
          }
          footer={
            wsBase &&
            mayUseAi && (
              <Link
                to={`${wsBase}/ai-activity`}
                onClick={closePanel}
                className="flex h-10 items-center justify-center gap-1.5 text-xs font-medium text-muted hover:bg-hover hover:text-ink"
              >
                {t('aiTasks.viewAllActivity')}
                <ArrowRight size={13} aria-hidden />
              </Link>
            )
          }
        >
          {tasks.length + others.length === 0 ? (
            <div className="px-8 py-12 text-center">
              <Sparkles size={20} aria-hidden className="mx-auto mb-3 text-faint" />
              <p className="font-medium">{t('aiTasks.noTasks')}</p>
              <p className="mt-1 text-xs text-muted">{t('aiTasks.noTasksHint')}</p>
            </div>
          ) : (
            <ul>
              {tasks.map((task, position) => (
                <AiTaskRow key={task.id} task={task} position={position} onFollow={closePanel} />
              ))}
              {others.map((run, at) => (
                <ServerMissionRow
                  key={run.id}
                  run={run}
                  wsBase={wsBase}
                  position={tasks.length + at}
                  onFollow={closePanel}
                />
              ))}
            </ul>
          )}
        </ActivityPanel>
      )}
    </span>
  )
}
