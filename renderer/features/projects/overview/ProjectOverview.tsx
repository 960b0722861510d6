/*
 * Lays out a project's front page: name and description, shortcuts, an error if the board has one,
 * and then the boards or views. With more than one scope each gets a card; otherwise the first
 * scope's views are shown as tiles, with a progress card in the header once there are cards.
 * Deleting goes one way for all of them: a card or tile reports what should go, the page keeps it
 * in `doomed`, and the dialog asks before the operation is called.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import type { Scope, ScopeView } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { summarizeScope, type ScopeSummary } from '../logic/scope-summary.ts'
import { useProjectData, useProjectPlace, useScopeData, useScopeOperations } from '../page-context.ts'
import { ProjectDescriptionEditor } from './ProjectDescriptionEditor.tsx'
import { ProgressCard } from './ProgressCard.tsx'
import { ScopeOverviewCard } from './ScopeOverviewCard.tsx'
import { Shortcuts } from './Shortcuts.tsx'
import { ViewTile } from './ViewTile.tsx'

/** Something that somebody wants to delete. */
type Doomed = { view: ScopeView } | { scope: Scope }

/**
 * Stays mounted the whole time and is open whenever `doomed` is not null, so ending it means that
 * the parent sets `doomed` back to null.
 */
function DeletionDialog({ doomed, onEnd }: { doomed: Doomed | null; onEnd(): void }) {
  const t = useText()
  const { deleteScope, deleteView } = useScopeOperations()
  // The dialog needs a message even while closed, hence the empty one. The key that is present,
  // `view` or `scope`, tells the two kinds apart.
  const message = !doomed
    ? ''
    : 'view' in doomed
      ? t('sidebar.deleteViewConfirm', { name: doomed.view.name })
      : t('sidebar.deleteScopeConfirm', { name: doomed.scope.name })
  return (
    <ConfirmDialog
      isOpen={doomed !== null}
      title={t('common.deleteConfirm')}
      message={message}
      confirmLabel={t('common.delete')}
      danger
      onConfirm={() => {
        // Closes the dialog before the deletion starts, without waiting for it. `doomed` below is
        // still the value of this render, so clearing the state does not lose what is to be
        // deleted.
        onEnd()
        if (!doomed) return
        // The operations can be undefined, in which case the optional call does nothing.
        if ('view' in doomed) void deleteView?.(doomed.view)
        else void deleteScope?.(doomed.scope.id)
      }}
      onCancel={onEnd}
    />
  )
}

interface ViewsProps {
  scope: Scope | undefined
  summary: ScopeSummary
  onDelete(view: ScopeView): void
}

/** The views of a project's one board, each with a picture of what it shows. */
function Views({ scope, summary, onDelete }: ViewsProps) {
  const t = useText()
  const { allViews } = useProjectData()
  const { openPanel } = useProjectPlace()
  const { createView } = useScopeOperations()
  // Runs before it is known that there is a scope; the check below then covers both a missing
  // scope and one without views, and lets the code after it use `scope.id`.
  const views = allViews.filter(({ scopeId }) => scopeId === scope?.id)
  if (!scope || !views.length)
    return <p className="rounded-lg border border-line p-6 text-center text-muted">{t('overview.noViews')}</p>
  return (
    <div className="grid auto-rows-fr grid-cols-[repeat(auto-fill,minmax(min(100%,15.5rem),1fr))] gap-3">
      {views.map((view) => (
        <ViewTile key={view.id} view={view} summary={summary} onDelete={onDelete} />
      ))}
      {createView && (
        <button
          type="button"
          className="flex min-h-24 items-center justify-center gap-2 rounded-lg border border-dashed border-line-strong font-medium text-muted transition hover:bg-hover hover:text-ink"
          onClick={() => openPanel('createView', scope.id)}
        >
          <Plus size={16} aria-hidden />
          {t('overview.addView')}
        </button>
      )}
    </div>
  )
}

/** Where a project introduces itself: what it is about, how it stands, and the ways into its work. */
export default function ProjectOverview() {
  const t = useText()
  const { project, scopes, progressStatuses } = useProjectData()
  const { openPanel } = useProjectPlace()
  const { createScope } = useScopeOperations()
  const board = useScopeData()
  // One state for both kinds, so there is at most one question open at a time.
  const [doomed, setDoomed] = useState<Doomed | null>(null)
  // No scope at all counts as not several: `scopes[0]` is then undefined and `Views` shows its
  // notice.
  const hasSeveral = scopes.length > 1
  // Worked out once and shared by the progress card and the tiles, so that their figures agree.
  const summary = summarizeScope(board, progressStatuses)
  // The project's id is part of the place, which keeps one project's place apart from another's.
  return (
    <ScrollArea place={`overview ${project.id}`}>
      <div className="mx-auto grid max-w-260 gap-6 px-6 py-8">
        <header className="flex flex-wrap items-start justify-between gap-x-8 gap-y-4">
          <div className="min-w-[min(100%,20rem)] flex-1">
            <h1 className="text-xl leading-7 font-semibold wrap-anywhere">{project.name}</h1>
            <ProjectDescriptionEditor />
          </div>
          {!hasSeveral && summary.cards.length > 0 && <ProgressCard {...summary} />}
        </header>
        <Shortcuts />
        {board.error && (
          <Callout tone="error" role="alert">
            {board.error}
          </Callout>
        )}
        <section className="grid gap-3">
          <SectionHeading title={t(hasSeveral ? 'overview.scopes' : 'overview.views')}>
            {createScope && (
              <Button variant="ghost" size="sm" onClick={() => openPanel('createScope')}>
                <Plus size={14} aria-hidden />
                {t('overview.newScope')}
              </Button>
            )}
          </SectionHeading>
          {hasSeveral ? (
            <div className="grid items-start gap-3 md:grid-cols-2">
              {scopes.map((scope) => (
                <ScopeOverviewCard
                  key={scope.id}
                  scope={scope}
                  onDelete={(gone) => setDoomed({ scope: gone })}
                  onDeleteView={(view) => setDoomed({ view })}
                />
              ))}
            </div>
          ) : (
            <Views scope={scopes[0]} summary={summary} onDelete={(view) => setDoomed({ view })} />
          )}
        </section>
      </div>
      <DeletionDialog doomed={doomed} onEnd={() => setDoomed(null)} />
    </ScrollArea>
  )
}
