/*
 * Assembles the editor around one `editing` object from `useEditing`, which the sticky header and
 * the view on show both receive. Edits, saving and deleting go through that object; only the
 * current view, whether the expert view was ever opened and the open delete dialog are kept here.
 * Until loading has ended with a `work`, a loading or failed pane stands in for everything. The
 * views lead on from easy to simple to expert, and the two confirmation dialogs lie beside them so
 * that they work from each view.
 */
import { RefreshCw, Save } from 'lucide-react'
import { Activity, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useEditing, type EditorTarget, type OpenEditing } from '../data/editing.ts'
import type { ToolAccessViewMode } from '../logic/types.ts'
import { EasyAccessView } from './EasyAccessView.tsx'
import { ExpertView } from './ExpertView.tsx'
import { ToolAccessInfoTip } from './ToolAccessInfoTip.tsx'
import { SimpleAccessView } from './SimpleAccessView.tsx'

export interface ToolAccessEditorProps extends EditorTarget {
  /** In a dialog it can be cancelled; a page has nowhere to go. */
  presentation: 'modal' | 'page'
  /** Whether an agent's editor leads on to the shared profile and to exceptions. */
  allowProfileEditing?: boolean
  /**
   * Read on the first render only, so a later change of this prop doesn't switch the view. Left
   * out, it counts as `simple`.
   */
  initialViewMode?: ToolAccessViewMode
}

interface HeaderProps {
  editing: OpenEditing
  view: ToolAccessViewMode
  onView(view: ToolAccessViewMode): void
  /**
   * Undefined removes the cancel button. It also selects the sticky offset and background that
   * belong to a page instead of a dialog.
   */
  onCancel: (() => void) | undefined
}

/**
 * The fixed top of the editor: hints and badges, the view tabs, refresh, and the actions that
 * apply. A manager gets no save button here. For others, saving needs `canManage` and no pending
 * review, and the button's label tells whether the shared profile is being saved, which is the
 * case when the intent is `profile-edit`.
 */
function EditorHeader({ editing, view, onView, onCancel }: HeaderProps) {
  const t = useText()
  const { isManager, isDirty, reviewCount, isSaving, work } = editing
  // This has to agree with the first view picked in ToolAccessEditor: a manager has no `easy` tab,
  // so a manager who started there would see no tab marked as current.
  const views = (isManager ? ['simple', 'expert'] : ['easy', 'simple', 'expert']) as ToolAccessViewMode[]
  return (
    <header
      className={`sticky z-2 mb-3 flex flex-wrap items-center gap-x-3 gap-y-2 py-2 ${onCancel ? '-top-1 bg-elevated' : 'top-0 bg-floor'}`}
    >
      <div className="flex min-w-[min(100%,18rem)] flex-1 flex-wrap items-center gap-x-2 gap-y-1 text-xs leading-4.5 text-muted">
        <span className="flex items-center gap-1">
          {t(`agent.toolAccess.viewModeHint.${view}`)}
          <ToolAccessInfoTip text={t('agent.toolAccess.introTooltip')} />
        </span>
        {isDirty && <Badge variant="accent">{t('agent.toolAccess.dirty')}</Badge>}
        {reviewCount > 0 && (
          <Badge variant="warning">{t('agent.toolAccess.reviewCount', { count: reviewCount })}</Badge>
        )}
      </div>
      <Segments
        label={t('agent.toolAccess.viewModeLabel')}
        tabs={views.map((id) => ({ id, label: t(`agent.toolAccess.viewMode.${id}`) }))}
        current={view}
        onChange={onView}
      />
      <IconButton
        icon={<RefreshCw />}
        label={t('agent.toolAccess.refresh')}
        disabled={isSaving}
        onClick={editing.refresh}
      />
      {onCancel && (
        <Button variant="ghost" onClick={onCancel}>
          {t('common.cancel')}
        </Button>
      )}
      {!isManager && (
        <Button
          disabled={!editing.canManage || editing.isReviewPending}
          aria-busy={isSaving}
          onClick={() => void editing.save()}
        >
          {isSaving ? <Spinner /> : <Save size={14} aria-hidden />}
          {t(work.intent === 'profile-edit' ? 'agent.toolAccess.saveProfile' : 'common.save')}
        </Button>
      )}
      {/* Here it is seen however far somebody has scrolled. */}
      {editing.error && (
        <Callout tone="error" role="alert" className="basis-full">
          {editing.error}
        </Callout>
      )}
    </header>
  )
}

/** Decides which tools an agent may use, may use after asking, or may not use. */
export function ToolAccessEditor({ presentation, allowProfileEditing = true, ...props }: ToolAccessEditorProps) {
  const t = useText()
  // What is left after the presentation props are taken out is the target itself, and it goes to
  // `useEditing` as it is.
  const { initialViewMode = 'simple', ...target } = props
  // This and the state hooks below have to stay above the early returns, because React needs the
  // same hooks in the same order on each render.
  const editing = useEditing(target)
  const { work, isManager, profile, discard } = editing
  // A manager who asks for `easy` starts in `simple`; every other combination starts as asked.
  const [view, setView] = useState<ToolAccessViewMode>(
    isManager && initialViewMode === 'easy' ? 'simple' : initialViewMode,
  )
  // Once true, this stays true. The expert view is thus not mounted before somebody first opens
  // it, and afterwards it is hidden and not removed, which is what keeps its state.
  const [wasExpert, setWasExpert] = useState(view === 'expert')
  const [isDeleting, setDeleting] = useState(false)
  // Tabs and the views' own links both change the view through here. Calling `setView('expert')`
  // alone would leave the space below the header empty on a first visit, since the expert view is
  // drawn only when `wasExpert` is set.
  const show = (next: ToolAccessViewMode) => {
    setView(next)
    if (next === 'expert') setWasExpert(true)
  }

  // Loading is checked before `work`, because a missing `work` means failure only once loading has
  // ended.
  if (editing.isLoading) return <PaneLoading rows={6} />
  if (!work) return <PaneFailed description={editing.loadError} onRetry={editing.reload} />
  // Puts the checked `work` back into the object. TypeScript doesn't narrow `editing.work` from a
  // check on the destructured copy, and this way the views can rely on `work` being there.
  const open: OpenEditing = { ...editing, work }
  // An agent's name goes before the label of the context. With neither, this is undefined, and
  // whoever shows it has to allow for that.
  const targetLabel = isManager ? t('agent.toolAccess.sharedTargets') : (target.agent?.name ?? target.context?.label)
  // Only opens the dialog. The deletion starts when it is confirmed, and the dialog closes after
  // that promise has resolved; its confirm button is off while `isSaving` holds.
  const onDelete = () => setDeleting(true)
  return (
    <section
      data-tool-access
      // A dialog has its name already.
      aria-label={presentation === 'page' ? t('agent.toolAccess.profilesTitle') : undefined}
      // What gets the focus must not come to lie below the header. A rule for all below it would cost every screen's layout.
      className="@container [&_:is(a,button,input,select,summary,textarea,[tabindex])]:scroll-mt-16"
    >
      {presentation === 'page' && <h2 className="sr-only">{t('agent.toolAccess.profiles')}</h2>}
      <EditorHeader
        editing={open}
        view={view}
        onView={show}
        onCancel={presentation === 'modal' ? () => target.onDone?.() : undefined}
      />
      {view === 'easy' && <EasyAccessView editing={open} onMore={() => show('simple')} />}
      {view === 'simple' && (
        <SimpleAccessView
          editing={open}
          allowsProfileEditing={allowProfileEditing}
          onMore={() => show('expert')}
          onDelete={onDelete}
        />
      )}
      {/* Search, filters and the active row outlive a look at another view; its keys don't. */}
      {wasExpert && (
        <Activity mode={view === 'expert' ? 'visible' : 'hidden'}>
          <ExpertView
            editing={open}
            targetLabel={targetLabel}
            allowsProfileEditing={allowProfileEditing}
            onDelete={onDelete}
          />
        </Activity>
      )}
      <ConfirmDialog
        isOpen={discard.isAsking}
        title={t('agent.toolAccess.discardTitle')}
        message={t('agent.toolAccess.discardMessage')}
        confirmLabel={t('agent.toolAccess.discardConfirm')}
        danger
        onConfirm={discard.confirm}
        onCancel={discard.cancel}
      />
      <ConfirmDialog
        isOpen={isDeleting}
        title={t('agent.toolAccess.deleteProfileTitle')}
        message={t('agent.toolAccess.deleteProfileMessage', { name: profile?.name ?? '' })}
        confirmLabel={t('common.delete')}
        confirmDisabled={editing.isSaving}
        danger
        onConfirm={() => editing.deleteProfile().then(() => setDeleting(false))}
        onCancel={() => setDeleting(false)}
      />
    </section>
  )
}
