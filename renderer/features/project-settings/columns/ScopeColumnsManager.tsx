/*
 * Shows the columns of each scope's board, one section per scope, and lets the user start a new
 * column in one of them. The scopes come from the project data and the boards are loaded
 * separately, then matched by scope id, so a section can stand there before its columns do. All
 * sections share one error line and one note of where a column is being added.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { ScopeIcon } from '../../../shell/views/icons.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { useBoards, useBoardWork, useProjectData } from '../../projects/public.ts'
import { BoardColumns } from './BoardColumns.tsx'

/** The columns of every board of the project. */
export function ScopeColumnsManager() {
  const t = useText()
  const { scopes } = useProjectData()
  // A failed load does not hide the boards that already have their columns. It only takes the
  // loading rows away from the others, since the retry message speaks for them.
  const { boards, error: failure, retry } = useBoards(true)
  const { columnsOf } = useBoardWork()
  const { message: error, show: setError } = useErrorLine()
  // The scope whose board has its new-column form open. Starting in another scope moves it there,
  // and onAdded clears it only if it still names the same scope.
  const [adding, setAdding] = useState<string | null>(null)
  // A single scope gets no heading, so its add button moves up beside the helper text. With no
  // scopes this is false and the empty state appears.
  const isOne = scopes.length === 1
  // Gives no button where columnsOf returns nothing for the scope.
  const addTo = (scopeId: string) =>
    columnsOf(scopeId) && (
      <Button variant="ghost" size="sm" onClick={() => setAdding(scopeId)}>
        <Plus size={14} aria-hidden />
        {t('overview.addColumn')}
      </Button>
    )
  return (
    <div className="grid gap-4">
      <div className="flex items-start justify-between gap-3">
        <p className="leading-4.5 text-muted">
          {t(isOne ? 'overview.columnsHelperProject' : 'overview.columnsHelperScopes')}
        </p>
        {isOne && addTo(scopes[0]!.id)}
      </div>
      {failure && (
        <RetryCallout onRetry={retry}>{safeErrorMessage(failure, t('overview.columnsLoadError'))}</RetryCallout>
      )}
      {error && (
        <Callout tone="error" role="alert" onClose={() => setError('')}>
          {error}
        </Callout>
      )}
      {scopes.length === 0 && <PaneEmpty title={t('overview.noScopes')} />}
      {scopes.map(({ id, name, type }) => {
        const board = boards.find(({ scopeId }) => scopeId === id)
        return (
          <section key={id} aria-label={name} className="grid gap-1">
            {!isOne && (
              <SectionHeading level={3} icon={<ScopeIcon type={type} aria-hidden />} title={name}>
                {addTo(id)}
              </SectionHeading>
            )}
            {board?.columns ? (
              <BoardColumns
                board={{ ...board, columns: board.columns }}
                isAdding={adding === id}
                onAdded={() => setAdding((now) => (now === id ? null : now))}
                onError={setError}
              />
            ) : (
              !failure && <PaneLoading rows={2} />
            )}
          </section>
        )
      })}
    </div>
  )
}
