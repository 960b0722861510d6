/*
 * Keeps whether one view is being renamed and gives its caller two pieces to place, of which one
 * at most is there at a time: the rename field, or the buttons. A new name goes straight to
 * `renameView`, while a deletion is only handed on to the caller's `onDelete`.
 */
import { useState } from 'react'
import type { ScopeView } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { InlineRenameInput } from '../../../shell/tree/InlineRenameInput.tsx'
import { useProjectData, useScopeOperations } from '../page-context.ts'
import { EntryActions } from './EntryActions.tsx'

/** The field that renames a view in its place, and the buttons beside it. */
export function useViewEntry(view: ScopeView, onDelete: (view: ScopeView) => void) {
  const t = useText()
  const { allViews } = useProjectData()
  const { renameView, deleteView } = useScopeOperations()
  const [isRenaming, setRenaming] = useState(false)
  // The last view of a board stays.
  const isOnly = allViews.filter(({ scopeId }) => scopeId === view.scopeId).length < 2
  // The field hears true only when `renameView` answers true; a refusal, or no such function,
  // gives it false.
  const nameField = isRenaming && (
    <InlineRenameInput
      name={view.name}
      onCommit={async (name) => Boolean(await renameView?.(view, name))}
      onEnd={() => setRenaming(false)}
    />
  )
  // A function, so that the caller chooses the classes where it places the buttons.
  const actions = (className: string) =>
    !isRenaming && (
      <EntryActions
        about={view.name}
        renameLabel={t('toolbar.renameView')}
        deleteLabel={t('toolbar.deleteView')}
        onRename={renameView && (() => setRenaming(true))}
        onDelete={deleteView && !isOnly ? () => onDelete(view) : undefined}
        className={className}
      />
    )
  return { nameField, actions }
}
