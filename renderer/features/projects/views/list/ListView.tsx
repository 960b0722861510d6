import { ListChecks, ListPlus, SearchX } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { PaneEmpty } from '../../../../ui/layout/PaneState.tsx'
import { PromptDialog } from '../../../../ui/PromptDialog.tsx'
import { useColumnOperations, useScopeData } from '../../page-context.ts'
import { CardTable } from './CardTable.tsx'

function NoStatus() {
  const t = useText()
  const { addColumn } = useColumnOperations()
  const [isNaming, setNaming] = useState(false)
  return (
    <>
      <PaneEmpty
        icon={<ListChecks aria-hidden />}
        title={t('project.noStatus')}
        description={t('project.noStatusDescription')}
        action={
          addColumn && (
            <Button size="sm" onClick={() => setNaming(true)}>
              <ListPlus size={14} aria-hidden />
              {t('project.addStatus')}
            </Button>
          )
        }
      />
      <PromptDialog
        isOpen={isNaming}
        title={t('project.statusNamePrompt')}
        confirmLabel={t('common.create')}
        onConfirm={async (name) => {
          await addColumn?.(name)
          setNaming(false)
        }}
        onCancel={() => setNaming(false)}
      />
    </>
  )
}

function NoMatch() {
  const t = useText()
  const { clearFilters } = useScopeData()
  return (
    <PaneEmpty
      icon={<SearchX aria-hidden />}
      title={t('project.noResults')}
      description={t('project.noResultsDescription')}
      action={
        <Button variant="secondary" size="sm" onClick={clearFilters}>
          {t('project.resetFilters')}
        </Button>
      }
    />
  )
}

/** The cards of the open board as a table, status by status. */
export default function ListView() {
  const { columns, placedCards, shownCards, hasActiveFilters } = useScopeData()
  if (!columns.length && !placedCards.length) return <NoStatus />
  return (
    // Its order and what is folded outlive a search without a match.
    <CardTable>{hasActiveFilters && placedCards.length > 0 && shownCards.length === 0 && <NoMatch />}</CardTable>
  )
}
