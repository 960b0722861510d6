/*
 * Draws one view of a cockpit, from the tab bar down to the widgets, and turns what people do
 * there into changes of the kept views. The grid, the catalog and the settings panel hand their
 * changes to `edit`, which passes them to the kept view with the active id; the result comes back
 * as a new `activeView`. Whether somebody is arranging belongs to the page, while the open dialog,
 * the configured widget and the view about to be deleted are state of the board. The room's lock
 * follows the configured widget.
 */
import { lazy, Suspense, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import { useOptionalAppChat } from '../../../contexts/app-chat.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { trackEvent } from '../../../core/telemetry.ts'
import { expectField, expectNothing } from '../../../ui/behaviour/expect-field.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import type { CockpitRoom } from '../data/room.ts'
import type { CockpitPlace, CockpitViews } from '../data/views.ts'
import { CockpitGrid } from '../grid/CockpitGrid.tsx'
import { addWidget, applyPreset, configureWidget, duplicateWidget, removeWidget } from '../logic/edits.ts'
import { findCockpitPreset } from '../presets.ts'
import type { KeptView } from '../state/kept-view.ts'
import type { ShownView } from '../state/surroundings.ts'
import type { CockpitWidgetActions, CockpitWidgetData } from '../widget-data.ts'
import { useCockpitAbilities } from './abilities.ts'
import { CockpitHistoryButton } from './CockpitHistoryButton.tsx'
import { PresenceAvatars } from './PresenceAvatars.tsx'
import { CockpitViewTabs } from './CockpitViewTabs.tsx'

/**
 * Both dialogs are rendered only while somebody arranges, so their code isn't loaded for those who
 * just look. `lazy` needs a default export from each module.
 */
const WidgetCatalogDialog = lazy(() => import('../catalog/WidgetCatalogDialog.tsx'))
const WidgetConfigPanel = lazy(() => import('../config/WidgetConfigPanel.tsx'))

/**
 * Used twice for typing in the settings panel: as the wait before an edit is passed on as settled,
 * and before telemetry counts it. One number keeps the two in step.
 */
const TYPING_PAUSE_MS = 500

export interface CockpitBoardProps {
  place: CockpitPlace
  views: CockpitViews
  /**
   * Only for showing. Changes go through `views`, looked up by this view's id.
   */
  activeView: ShownView
  room: CockpitRoom
  /** Owned by the page, which may have a switch of its own. */
  editing: boolean
  /**
   * The board calls this too: off when the right to edit is lost or the view has gone, on when a
   * new view was made.
   */
  setEditing(editing: boolean): void
  data: CockpitWidgetData
  actions: CockpitWidgetActions
  /** New figures and charts are about this project only. */
  lockProjectId?: string | undefined
  /**
   * Without it neither the grid nor the catalog gets a handler for presets.
   */
  showPresets?: boolean
  className?: string
}

/** A name that no view has yet, such as "View 3". */
function freeName(word: string, views: readonly ShownView[]) {
  const names = new Set(views.map(({ name }) => name))
  // Starts after the number of views and counts up past names in use. With "View 1" and "View 3"
  // there are two views, so "View 3" is tried first, found taken, and "View 4" is the answer.
  let number = views.length + 1
  while (names.has(`${word} ${number}`)) number++
  return `${word} ${number}`
}

/** Tells the chat what is on the screen, so that people can ask about it. */
function useVisibleCockpit({ id, name, visibility, layout }: ShownView) {
  const chat = useOptionalAppChat()
  // An effect event reads the latest chat without being a dependency, so a new chat value alone
  // sends nothing again. Without a chat around the cockpit it does nothing.
  const show = useEffectEvent((cockpit: Parameters<NonNullable<typeof chat>['setVisibleCockpit']>[0]) =>
    chat?.setVisibleCockpit(cockpit),
  )
  // Text is compared by value, where a fresh array would differ on every render. Moving or
  // resizing a widget leaves ids and types as they are, and the chat isn't told again.
  const widgets = JSON.stringify(layout.items.map(({ i, widgetType }) => ({ id: i, type: widgetType })))
  useEffect(() => {
    show({ viewId: id, viewName: name, visibility, widgets: JSON.parse(widgets) as { id: string; type: string }[] })
  }, [id, name, visibility, widgets])
  // Kept apart from the effect above, with no dependencies, so that the chat is cleared only when
  // the board goes. As a cleanup of that effect it would send null between any two updates.
  useEffect(() => () => show(null), [])
}

/** One view of a cockpit with everything that can be done to it and to the views beside it. */
export function CockpitBoard(props: CockpitBoardProps) {
  const { place, views, activeView, room, editing, setEditing, data, actions, lockProjectId, className = '' } = props
  const { showPresets = false } = props
  const t = useText()
  const { user } = useAuth()
  const { addNotification } = useNotifications()
  const abilities = useCockpitAbilities()
  const [isCatalogOpen, setCatalogOpen] = useState(false)
  // The view's id is kept with the widget's, so that the panel can be closed once another view is
  // active.
  const [configured, setConfigured] = useState<{ viewId: string; widgetId: string } | null>(null)
  // The whole view rather than its id, because the question before deleting shows its name.
  const [deleted, setDeleted] = useState<ShownView | null>(null)
  // A ref, since a second click can come before React has rendered again and would still see the
  // old state.
  const isCreating = useRef(false)
  const typing = useRef<ReturnType<typeof setTimeout>>(undefined)
  // The id of the view last deleted from here. `leave` compares with it, so that nobody is told of
  // a deletion of their own.
  const ownDeletion = useRef('')
  const { acquireLock, releaseLock } = room
  useVisibleCockpit(activeView)

  const viewId = activeView.id
  const canEdit = abilities.edit(activeView)
  // `editing` is what the page wants, this is what holds now. A restore pauses arranging without
  // touching `editing`, so arranging goes on by itself afterwards.
  const isArranging = editing && canEdit && !activeView.isRestoring
  // Neither comes back by itself with the next arranging, or with the view to which it belonged.
  if (isCatalogOpen && !isArranging) setCatalogOpen(false)
  // Setting state while rendering makes React render again at once, before anything closed is
  // painted. The condition is false after that, which ends the loop.
  if (configured && (!isArranging || configured.viewId !== viewId)) setConfigured(null)
  useEffect(() => {
    if (editing && !canEdit) setEditing(false)
  }, [editing, canEdit, setEditing])

  // A view that somebody else deletes or keeps to themselves: no click meant for it may change the next one.
  const shown = useRef({ view: activeView, projectId: place.projectId })
  const leave = useEffectEvent(({ view: { id, name }, projectId }: typeof shown.current) => {
    // A view that is still in the list was left by choice, and in another project the list says
    // nothing about the old view. Only an id missing from the list of the same project counts as
    // gone.
    const isElsewhere = projectId !== place.projectId || views.views.some((view) => view.id === id)
    if (isElsewhere || id === ownDeletion.current) return
    setEditing(false)
    addNotification({ type: 'info', message: t('cockpit.views.gone', { name }) })
  })
  useEffect(() => {
    // Remembered on every change of the view, not just of its id, so that the message carries the
    // last name it had. The old value has to be read before it is overwritten.
    const before = shown.current
    shown.current = { view: activeView, projectId: place.projectId }
    if (before.view.id !== activeView.id) leave(before)
  }, [activeView, place.projectId])

  const isProject = Boolean(place.projectId)
  // Bound to the view of this render. When `views` no longer has that view, the change is dropped.
  const edit: KeptView['edit'] = (change, options) => views.view(viewId)?.edit(change, options)
  // Takes an id of its own, because the tabs also change views that aren't open.
  const set = (id: string, fields: Parameters<KeptView['set']>[0]) => views.view(id)?.set(fields)
  const tell = (error: unknown, fallback: Parameters<typeof t>[0]) =>
    addNotification({ type: 'error', message: safeErrorMessage(error, t(fallback)) })
  // `kind` goes into telemetry and also builds the text key: "create" gives
  // `api.cockpitViews.createError`. A new kind needs a text of that form.
  const tellOf = (kind: 'create' | 'delete', error: unknown) => {
    trackEvent('cockpit_view_save_error', { kind })
    tell(error, `api.cockpitViews.${kind}Error`)
  }

  // Looked up in the present layout each time. If the widget is removed meanwhile, this is
  // undefined, the panel has no item and the lock is let go.
  const widget = activeView.layout.items.find(({ i }) => i === configured?.widgetId)
  // The id rather than the item, as every edit may bring a new item object and the lock would be
  // released and taken again with each. While it is set, a release from the grid takes the lock
  // back to this widget instead of giving it up.
  const heldId = widget?.i
  const hold = useEffectEvent((id: string) => acquireLock(viewId, id))
  const release = useEffectEvent(() => releaseLock())
  // Going from one widget to another runs the cleanup first: the old lock is released, then the
  // new one is taken.
  useEffect(() => {
    if (!heldId) return
    hold(heldId)
    return () => release()
  }, [heldId])

  /** Answers the id of the new view, whose name is to be typed next. */
  const create = async () => {
    if (isCreating.current) return null
    isCreating.current = true
    // Announced before the wait, because the tab bar asks with `isStillExpected` once the id is
    // there. A failure takes it back with `expectNothing`.
    expectField()
    let made: string | null = null
    try {
      const id = await views.create(freeName(t('cockpit.views.newName'), views.views))
      trackEvent('cockpit_view_created', { viewId: id })
      // The new view is chosen and arranging switched on before the id is answered, since a tab
      // shows its name field only while arranging.
      views.choose(id)
      setEditing(true)
      made = id
    } catch (error) {
      expectNothing()
      trackEvent('cockpit_view_create_error')
      tellOf('create', error)
    }
    // The catch swallows the error, so success and failure both come past here and the next view
    // can be made.
    isCreating.current = false
    return made
  }
  const move = (id: string, by: -1 | 1) => {
    const all = views.views
    const at = all.findIndex((view) => view.id === id)
    // An index outside the list gives undefined, so the first view can't go left, the last can't
    // go right, and an unknown id moves nothing.
    const [moved, other] = [all[at], all[at + by]]
    if (!moved || !other) return
    // Where their places aren't told, they have those in which they stand.
    const [from, to] = [moved.order ?? at, other.order ?? at + by]
    // Exchanging equal numbers would change nothing, so the moved view alone gets a new one: with
    // both at 2, a step left gives 1 and a step right gives 3.
    if (from === to) return set(id, { order: to + by })
    // Otherwise the two exchange their numbers. Without told orders, moving the third view left
    // gives it 1 and its neighbour 2.
    set(id, { order: to })
    set(other.id, { order: from })
  }
  const remove = async ({ id }: ShownView) => {
    setDeleted(null)
    // Noted before the wait, as the view may leave the list while the removal is still running.
    ownDeletion.current = id
    trackEvent('cockpit_view_deleted', { viewId: id })
    await views.remove(id).catch((error: unknown) => tellOf('delete', error))
  }
  // Never rejects: a failure is told here and answered with false, which keeps the list of
  // snapshots open.
  const restore = async (snapshotId: string) => {
    try {
      await views.view(viewId)?.restore(snapshotId)
      return true
    } catch (error) {
      tell(error, 'cockpit.history.restoreError')
      return false
    }
  }
  const configure = (widgetId: string, config: WidgetConfig) => {
    // Each change restarts the wait, so a run of keystrokes is counted once, half a second after
    // the last. The edit itself is passed on every time, with the same wait.
    clearTimeout(typing.current)
    typing.current = setTimeout(() => trackEvent('cockpit_widget_config_updated', { viewId }), TYPING_PAUSE_MS)
    edit(configureWidget(widgetId, config), { waitMs: TYPING_PAUSE_MS })
  }
  const add = (widgetType: string, config?: Parameters<typeof addWidget>[1]) => {
    trackEvent('cockpit_widget_added', { widgetType, viewId })
    edit(addWidget(widgetType, config))
  }
  // The grid passes an id alone and gets "complete"; the catalog is handed this function itself
  // and may name a mode. An unknown id does nothing.
  const preset = (id: string, mode: Parameters<typeof applyPreset>[1] = 'complete') => {
    const found = findCockpitPreset(id)
    if (found) edit(applyPreset(found.items, mode))
  }
  // Compared by user, so a lock of one's own doesn't block the widget. With nobody signed in,
  // every lock in this view counts as somebody else's.
  const others = room.locks.filter((lock) => lock.viewId === viewId && lock.userId !== user?.id)
  return (
    <section className={`flex min-h-full flex-col ${className}`}>
      <h2 className="sr-only">{activeView.name || t('common.untitled')}</h2>
      {/* A project has tabs of its own, and there the way into arranging. */}
      {(!isProject || editing) && (
        <CockpitViewTabs
          views={views.views}
          activeView={activeView}
          abilities={abilities}
          editing={editing}
          showTabs={!isProject}
          onSelect={views.choose}
          onToggleEditing={() => {
            if (!editing) trackEvent('cockpit_action_taken', { action: 'edit' })
            setEditing(!editing)
          }}
          onNewView={create}
          onRename={(id, text) => {
            const name = text.trim()
            // An empty name, or the old one with spaces around it, is neither saved nor counted.
            if (!name || name === views.view(id)?.shown().name) return
            trackEvent('cockpit_view_renamed', { viewId: id })
            set(id, { name })
          }}
          onDelete={setDeleted}
          onSetVisibility={(id, visibility) => set(id, { visibility })}
          onSetDefault={(id) => set(id, { isDefault: true })}
          onMove={move}
          onAddWidget={() => setCatalogOpen(true)}
          history={<CockpitHistoryButton place={place} viewId={viewId} layout={activeView.layout} restore={restore} />}
          presence={<PresenceAvatars presence={room.presence} hasTrouble={room.hasTrouble} />}
        />
      )}
      <div className="min-h-0 flex-1">
        <CockpitGrid
          view={activeView}
          editing={isArranging}
          data={data}
          actions={actions}
          lockedWidgets={new Map(others.map(({ widgetId, name }) => [widgetId, name]))}
          onEdit={(change, over) => edit(change, over && { over })}
          onDuplicate={(id) => edit(duplicateWidget(id))}
          onConfigure={(widgetId) => setConfigured({ viewId, widgetId })}
          onRemove={(id) => {
            trackEvent('cockpit_widget_removed', { viewId })
            edit(removeWidget(id))
          }}
          onHold={(id) => acquireLock(viewId, id)}
          onRelease={() => (heldId ? acquireLock(viewId, heldId) : releaseLock())}
          onAddWidget={() => setCatalogOpen(true)}
          onApplyPreset={showPresets ? (id) => preset(id) : undefined}
        />
      </div>
      <Suspense>
        {isArranging && (
          <WidgetCatalogDialog
            isOpen={isCatalogOpen}
            onClose={() => setCatalogOpen(false)}
            place={place}
            lockProjectId={lockProjectId}
            hasWidgets={activeView.layout.items.length > 0}
            data={data}
            onAdd={add}
            onApplyPreset={showPresets ? preset : undefined}
          />
        )}
        {isArranging && (
          <WidgetConfigPanel
            item={widget}
            place={place}
            lockProjectId={lockProjectId}
            agents={data.dashboard.agents}
            onChange={(config) => widget && configure(widget.i, config)}
            onClose={() => setConfigured(null)}
          />
        )}
      </Suspense>
      <ConfirmDialog
        isOpen={deleted !== null}
        danger
        title={t('cockpit.views.deleteConfirmTitle')}
        message={t('cockpit.views.deleteConfirmMessage', { name: deleted?.name ?? '' })}
        confirmLabel={t('cockpit.views.delete')}
        onConfirm={() => deleted && void remove(deleted)}
        onCancel={() => setDeleted(null)}
      />
    </section>
  )
}
