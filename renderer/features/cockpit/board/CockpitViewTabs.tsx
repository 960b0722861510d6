/*
 * Draws the bar above a cockpit: a tab for each view, who is present, and the actions for the open
 * view while it is arranged. It changes no view itself; each action goes out through a callback,
 * and the new state returns in the props. Its own state is just which view is being named, and
 * that counts only while arranging. Making a view joins the two: the callback answers the new id,
 * and the bar then opens that tab's name field. Abilities decide which of the controls are there.
 */
import { ArrowLeft, ArrowRight, Check, LayoutGrid, Lock, Pencil, Plus, Star, Users } from 'lucide-react'
import { useEffect, useRef, useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { trackEvent } from '../../../core/telemetry.ts'
import { Button } from '../../../ui/Button.tsx'
import { dropSecondClick } from '../../../ui/behaviour/double-click.ts'
import { isStillExpected } from '../../../ui/behaviour/expect-field.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useScrollEdgeFade } from '../../../ui/behaviour/useScrollEdgeFade.ts'
import { oneStop } from '../../../ui/behaviour/roving.ts'
import type { ShownView } from '../state/surroundings.ts'
import type { CockpitViewAbilities } from './abilities.ts'
import { ViewTab } from './ViewTab.tsx'

export interface ViewTabsProps {
  views: readonly ShownView[]
  activeView: ShownView
  abilities: CockpitViewAbilities
  /**
   * The wish of the page. Tabs, names and actions follow it, while abilities are asked separately
   * for each view.
   */
  editing: boolean
  /** False where the page has a list of its own. */
  showTabs: boolean
  onSelect(viewId: string): void
  onToggleEditing(): void
  /** Answers its id, or null when there is none. */
  onNewView(): Promise<string | null>
  onRename(viewId: string, name: string): void
  /**
   * Asks for the deletion; the board confirms it with the user first.
   */
  onDelete(view: ShownView): void
  onSetVisibility(viewId: string, visibility: ShownView['visibility']): void
  onSetDefault(viewId: string): void
  /**
   * -1 is one place to the left, 1 one place to the right.
   */
  onMove(viewId: string, by: -1 | 1): void
  onAddWidget(): void
  /**
   * Ready-made nodes, so the bar needs to know nothing of snapshots or the room.
   */
  history: ReactNode
  presence: ReactNode
}

/** What can be done to the open view while somebody arranges it. */
function ViewActions(props: ViewTabsProps & { onName(): void }) {
  const { views, activeView, abilities, showTabs, history } = props
  const { onMove, onAddWidget, onSetDefault, onSetVisibility, onName } = props
  const t = useText()
  // Only a shared view can be made the default, and its button is disabled once it is, so the
  // default can't be taken away here. Sharing has an ability of its own, apart from editing.
  const { id, isDefault, visibility } = activeView
  const isShared = visibility === 'shared'
  const canEdit = abilities.edit(activeView)
  // Decides which arrow is disabled: with three views, left at 0 and right at 2. With a single
  // view there are no arrows at all.
  const at = views.findIndex((view) => view.id === id)
  return (
    <>
      <Button variant="secondary" onClick={onAddWidget}>
        <Plus size={14} aria-hidden />
        {t('cockpit.widgets.addTitle')}
      </Button>
      {showTabs && canEdit && <IconButton icon={<Pencil />} label={t('cockpit.views.rename')} onClick={onName} />}
      {showTabs && canEdit && views.length > 1 && (
        <>
          <IconButton
            icon={<ArrowLeft />}
            label={t('cockpit.views.moveLeft')}
            disabled={at === 0}
            onClick={() => onMove(id, -1)}
          />
          <IconButton
            icon={<ArrowRight />}
            label={t('cockpit.views.moveRight')}
            disabled={at === views.length - 1}
            onClick={() => onMove(id, 1)}
          />
        </>
      )}
      {canEdit && isShared && (
        <Button variant="ghost" aria-pressed={isDefault} disabled={isDefault} onClick={() => onSetDefault(id)}>
          <Star size={14} aria-hidden />
          {t(isDefault ? 'cockpit.views.isDefault' : 'cockpit.views.setDefault')}
        </Button>
      )}
      {abilities.share(activeView) && (
        <Button
          variant="ghost"
          aria-pressed={isShared}
          onClick={() => onSetVisibility(id, isShared ? 'personal' : 'shared')}
        >
          {isShared ? <Users size={14} aria-hidden /> : <Lock size={14} aria-hidden />}
          {t(isShared ? 'cockpit.share.shared' : 'cockpit.share.personal')}
        </Button>
      )}
      {history}
    </>
  )
}

/**
 * Has no entry for "idle", for which no note is shown. Another status needs a text here.
 */
const SAVING = {
  saving: 'cockpit.editor.saving',
  saved: 'cockpit.editor.saved',
  error: 'cockpit.editor.error',
} as const

/** How saving goes, on the edge between the bar and the widgets, where it moves and covers nothing. */
function SaveNote({ status }: { status: ShownView['saveStatus'] }) {
  const t = useText()
  // Must come before the lookup, which has no text for this status.
  if (status === 'idle') return null
  return (
    <p
      role="status"
      data-save-status={status}
      className="pointer-events-none absolute top-full left-1/2 h-4 w-max -translate-1/2 rounded-full border border-line-strong bg-overlay px-2 text-2xs leading-3.5 text-muted"
    >
      {t(SAVING[status])}
    </p>
  )
}

/** The views of a cockpit, and what can be done to the open one. It stays in sight while the widgets scroll. */
export function CockpitViewTabs(props: ViewTabsProps) {
  const { views, activeView, abilities, editing, showTabs, presence } = props
  // A tab gets its handlers for naming and deleting only while arranging and where abilities allow
  // it; otherwise they are undefined. The last remaining view gets none for deleting.
  const { onSelect, onNewView, onRename, onDelete, onToggleEditing } = props
  const t = useText()
  // The id of the view whose name is being typed. It is set from a tab, from the pencil among the
  // actions, or after a new view was made.
  const [naming, setNaming] = useState<string | null>(null)
  // Tabs and actions scroll sideways independently, so each has a fade of its own.
  const fade = useScrollEdgeFade()
  const actionsFade = useScrollEdgeFade()
  const tabs = useRef<HTMLDivElement>(null)
  // While it is arranged, the bar has room for few of them.
  useEffect(() => {
    // Finds the open tab by its `aria-current` and scrolls the element around it, so that the
    // whole tab comes into sight. "nearest" moves nothing that is visible already. Without tabs
    // the ref is empty and nothing happens.
    tabs.current
      ?.querySelector('[aria-current]')
      ?.parentElement?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [activeView.id, editing])
  const select = (viewId: string) => {
    // A click on the open tab isn't counted as a switch, but is still passed on.
    if (viewId !== activeView.id) trackEvent('cockpit_tab_switched', { viewId })
    onSelect(viewId)
  }
  const make = async () => {
    // Has to run within the click itself, before the wait, to deal with the second half of a
    // double click.
    dropSecondClick()
    const viewId = await onNewView()
    // No id means that no view was made. Even with one, making it took time, and the name field
    // opens only if it is still expected; otherwise it could take the focus from something the
    // user has turned to since.
    if (viewId && isStillExpected()) setNaming(viewId)
  }
  return (
    <div className="sticky top-0 z-5 flex min-h-12 flex-wrap items-center gap-x-3 gap-y-1 bg-floor py-2">
      {showTabs && (
        <div
          {...oneStop}
          ref={fade.ref}
          style={fade.style}
          role="toolbar"
          aria-label={t('cockpit.views.tabsLabel')}
          className={`relative -m-1 flex-1 overflow-x-auto p-1 [scrollbar-width:none] ${
            // While it is arranged, what can be done gives way to a second row, and the open view stays in sight.
            editing ? 'min-w-[min(100%,22rem)]' : 'min-w-0'
          }`}
        >
          <div ref={tabs} className="flex w-max items-center gap-1">
            {views.map((view) => (
              <ViewTab
                key={view.id}
                view={view}
                isActive={view.id === activeView.id}
                isNaming={editing && naming === view.id}
                onSelect={() => select(view.id)}
                onName={editing && abilities.edit(view) ? () => setNaming(view.id) : undefined}
                onRename={(name) => onRename(view.id, name)}
                onNamed={() => setNaming(null)}
                onDelete={editing && views.length > 1 && abilities.remove(view) ? () => onDelete(view) : undefined}
              />
            ))}
            {abilities.create && (
              <IconButton
                icon={<Plus />}
                label={t('cockpit.views.new')}
                tooltipPosition="bottom"
                onClick={() => void make()}
              />
            )}
          </div>
        </div>
      )}
      <div className="ml-auto flex max-w-full items-center gap-1.5">
        <div
          ref={actionsFade.ref}
          style={actionsFade.style}
          // With room for the ring of what has the focus.
          className="relative -m-1 flex min-w-0 items-center gap-1.5 overflow-x-auto p-1 [scrollbar-width:none]"
        >
          {presence}
          {editing && <ViewActions {...props} onName={() => setNaming(activeView.id)} />}
        </div>
        {(editing || abilities.edit(activeView)) && (
          <Button variant={editing ? 'primary' : 'ghost'} aria-pressed={editing} onClick={onToggleEditing}>
            {editing ? <Check size={14} aria-hidden /> : <LayoutGrid size={14} aria-hidden />}
            {t(editing ? 'cockpit.views.doneEditing' : 'cockpit.views.editLayout')}
          </Button>
        )}
      </div>
      {editing && <SaveNote status={activeView.saveStatus} />}
    </div>
  )
}
