/*
 * Two messages for a project view that has nothing to draw: one offers to add a column, the other
 * to clear the filters. Both take their data and operations from the page context, so they are
 * rendered without props.
 */
import { Columns3, FilterX } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { PromptDialog } from '../../../ui/PromptDialog.tsx'
import { useColumnOperations, useProjectData, useScopeData } from '../page-context.ts'

/** A board without any column: nothing can stand on it yet. */
export function NoColumn() {
  const t = useText()
  // This may be undefined. Then the button and the dialog are both left out and the message stands
  // alone.
  const { addColumn } = useColumnOperations()
  const [isAsking, setAsking] = useState(false)
  return (
    <>
      <PaneEmpty
        icon={<Columns3 aria-hidden />}
        title={t('project.noStatus')}
        description={t('project.noStatusDescription')}
        action={addColumn && <Button onClick={() => setAsking(true)}>{t('project.addStatus')}</Button>}
      />
      {addColumn && (
        <PromptDialog
          isOpen={isAsking}
          title={t('project.statusNamePrompt')}
          confirmLabel={t('common.create')}
          onConfirm={async (name) => {
            // The dialog closes only once the column is added. If this rejects, the next line
            // isn't reached and the dialog stays open.
            await addColumn(name)
            setAsking(false)
          }}
          onCancel={() => setAsking(false)}
        />
      )}
    </>
  )
}

/** No card passes the search, the columns and the labels; as long as more are on their way, one still may. */
export function NoMatch() {
  const t = useText()
  const { isPartial } = useProjectData()
  const { clearFilters } = useScopeData()
  if (isPartial) return <PaneLoading />
  return (
    <PaneEmpty
      icon={<FilterX aria-hidden />}
      title={t('project.noResults')}
      description={t('project.noResultsDescription')}
      action={
        <Button variant="secondary" onClick={clearFilters}>
          {t('project.resetFilters')}
        </Button>
      }
    />
  )
}
