/*
 * Shows one board as a card: a heading that can be renamed in place, a row for each of its views,
 * and a button that adds a view. Pressing a row opens that view. Deletions are not carried out
 * here but handed to the parent through `onDelete` and `onDeleteView`, while renaming the board
 * calls its operation directly.
 */
import { Plus, SquareKanban } from 'lucide-react'
import { useState } from 'react'
import type { Scope, ScopeView } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { InlineRenameInput } from '../../../shell/tree/InlineRenameInput.tsx'
import { ScopeIcon, ViewIcon } from '../../../shell/views/icons.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { useProjectData, useProjectPlace, useScopeOperations } from '../page-context.ts'
import { EntryActions } from './EntryActions.tsx'
import { useViewEntry } from './useViewEntry.tsx'

/**
 * Shared by a view's row, its renaming form and the add button, so a row keeps its height when it
 * turns into a text field.
 */
const ROW = 'flex h-8 w-full items-center gap-2.5 rounded-md px-2 text-left'

function ViewRow({ view, onDelete }: { view: ScopeView; onDelete(view: ScopeView): void }) {
  const t = useText()
  const { showView } = useProjectPlace()
  // `nameField` is set while the view is being renamed and then takes the place of the button, as
  // a text field may not stand inside one. For the same reason the actions are a sibling laid over
  // the row.
  const { nameField, actions } = useViewEntry(view, onDelete)
  const icon = <ViewIcon type={view.type} other={SquareKanban} size={14} aria-hidden className="shrink-0 text-muted" />
  if (nameField)
    return (
      <li className={ROW}>
        {icon}
        {nameField}
      </li>
    )
  return (
    <li className="group relative">
      <button type="button" className={`${ROW} hover:bg-hover`} onClick={() => showView(view.scopeId, view.id)}>
        {icon}
        <span className="min-w-0 truncate">{view.name || t('common.untitled')}</span>
      </button>
      {actions('absolute top-0.5 right-1')}
    </li>
  )
}

interface Props {
  scope: Scope
  onDelete(scope: Scope): void
  onDeleteView(view: ScopeView): void
}

/** One of several boards, with its views. */
export function ScopeOverviewCard({ scope, onDelete, onDeleteView }: Props) {
  const t = useText()
  const { allViews, isOwner } = useProjectData()
  const { openPanel } = useProjectPlace()
  // An operation that is undefined takes its control away with it. Deleting needs more: the reader
  // must be the owner and the board must not be the default one. Should `renameScope` be missing
  // when a name is committed, the commit reports false.
  const { renameScope, deleteScope, createView } = useScopeOperations()
  const [isRenaming, setRenaming] = useState(false)
  return (
    <Surface label={scope.name || t('common.untitled')} className="p-3">
      <div className="group flex h-8 items-center gap-2.5 px-2">
        <ScopeIcon type={scope.type} size={16} aria-hidden className="shrink-0 text-muted" />
        {isRenaming ? (
          <InlineRenameInput
            name={scope.name}
            onCommit={async (name) => Boolean(await renameScope?.(scope.id, name))}
            onEnd={() => setRenaming(false)}
          />
        ) : (
          <h3 className="min-w-0 truncate font-semibold">{scope.name || t('common.untitled')}</h3>
        )}
        {scope.isDefault && <span className="shrink-0 text-2xs text-faint">{t('sidebar.default')}</span>}
        {!isRenaming && (
          <EntryActions
            about={scope.name}
            renameLabel={t('common.rename')}
            deleteLabel={t('common.delete')}
            onRename={renameScope && (() => setRenaming(true))}
            onDelete={deleteScope && isOwner && !scope.isDefault ? () => onDelete(scope) : undefined}
            className="-mr-1 ml-auto"
          />
        )}
      </div>
      <ul className="mt-1">
        {allViews
          .filter(({ scopeId }) => scopeId === scope.id)
          .map((view) => (
            <ViewRow key={view.id} view={view} onDelete={onDeleteView} />
          ))}
      </ul>
      {createView && (
        <button
          type="button"
          className={`${ROW} text-muted hover:bg-hover hover:text-ink`}
          onClick={() => openPanel('createView', scope.id)}
        >
          <Plus size={14} aria-hidden />
          {t('overview.addView')}
        </button>
      )}
    </Surface>
  )
}
