/*
 * Lets the user pick a project and then one of its cards that are not archived. The project and
 * the search words are local state, while the chosen card belongs to the parent and changes only
 * through onChoose. The chosen project drives the card query, and the search narrows its result
 * without another request. Once a card is chosen, a single line with a clear button takes the
 * place of the search and the list.
 */
import { useQuery } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useState } from 'react'
import { listCards, type Card } from '../../../../api/cards.ts'
import { listWorkspaceProjects } from '../../../../api/projects.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { includesWords } from '../../../../core/names.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { RetryCallout } from '../../../../ui/layout/RetryCallout.tsx'
import { SearchField } from '../../../../ui/layout/SearchField.tsx'
import { List } from '../../../../ui/rows/List.tsx'
import { SelectField } from '../../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { CardLine } from '../../runs/CardLine.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  chosen: Card | null
  onChoose(card: Card | null): void
}

/** Any card of the workspace. */
export function CardChoice({ orgSlug, wsSlug, chosen, onChoose }: Props) {
  const t = useText()
  // Read on the first render only: a card that is already chosen opens its own project, but a
  // later change of chosen from outside does not move the selection.
  const [projectId, setProjectId] = useState(chosen?.projectId ?? '')
  const [search, setSearch] = useState('')
  const projects = useQuery({
    queryKey: ['pipeline-test-projects', orgSlug, wsSlug],
    queryFn: () => listWorkspaceProjects(orgSlug, wsSlug),
  })
  const cards = useQuery({
    queryKey: ['pipeline-test-cards', orgSlug, wsSlug, projectId],
    // Archived cards are dropped before the result is cached, so a project with nothing but
    // archived cards counts as having none and shows noCards, not noResults.
    queryFn: async () => (await listCards(orgSlug, wsSlug, projectId)).filter(({ archived }) => !archived),
    enabled: projectId !== '',
  })
  // Has to stay below the hooks, which must run in the same order on each render. A failed load is
  // no longer pending, so it goes on to the retry callout below.
  if (projects.isPending) return <Spinner />

  const wanted = search.toLowerCase()
  // A search of blanks alone keeps the whole list. Until the cards have loaded the list is empty,
  // but the markup asks cards.data first and so does not call that a missing result.
  const found = (cards.data ?? []).filter(({ title }) => !search.trim() || includesWords(title, wanted))
  // Rendered only while a project is set and no card is chosen. It can stand above a list that
  // loaded earlier, when a later refetch fails.
  const cardsError = cards.error && (
    <RetryCallout onRetry={cards.refetch} isRetrying={cards.isFetching}>
      {safeErrorMessage(cards.error, t('pipelines.testRun.cardsLoadError'))}
    </RetryCallout>
  )
  return (
    <div className="grid gap-3">
      {projects.error && (
        <RetryCallout onRetry={projects.refetch} isRetrying={projects.isFetching}>
          {safeErrorMessage(projects.error, t('pipelines.testRun.projectsLoadError'))}
        </RetryCallout>
      )}
      <SelectField
        label={t('pipelines.testRun.selectProject')}
        value={projectId}
        options={[
          { value: '', label: '—' },
          ...(projects.data ?? []).map(({ id, name }) => ({ value: id, label: name })),
        ]}
        onChange={(id) => {
          // The search and the chosen card belong to the project before, so both go with it.
          // onChoose(null) is called even when no card was chosen, and the parent has to cope with
          // that.
          setProjectId(id)
          setSearch('')
          onChoose(null)
        }}
      />
      {!projectId && !projects.error && (
        <p className="text-xs text-muted">{t('pipelines.testRun.noProjectSelected')}</p>
      )}
      {projectId && (
        <p className="-mb-1.5 text-xs leading-4 font-semibold text-muted">{t('pipelines.testRun.selectCard')}</p>
      )}
      {projectId && chosen && (
        <div className="flex min-h-10 items-center gap-2 rounded-lg border border-accent/40 bg-accent/8 pr-1.5 pl-3">
          <div className="min-w-0 flex-1">
            <CardLine card={chosen} />
          </div>
          <IconButton
            size="sm"
            icon={<X />}
            label={t('pipelines.testRun.clearSelectedCard')}
            onClick={() => onChoose(null)}
          />
        </div>
      )}
      {projectId && !chosen && (
        <>
          {cardsError}
          {cards.isPending && <Spinner />}
          {cards.data && (
            <>
              <SearchField
                className="w-full"
                label={t('pipelines.testRun.searchCards')}
                value={search}
                onChange={setSearch}
              />
              {found.length > 0 ? (
                <div className="h-56 overflow-hidden rounded-lg border border-line [--ground:var(--quillon-surface)]">
                  <List
                    label={t('pipelines.testRun.selectCard')}
                    place={`test card ${projectId} ${search}`}
                    rows={found}
                    rowHeight={32}
                    nameOf={({ title }) => title}
                    onOpen={(card) => onChoose(card)}
                  >
                    {(card) => <CardLine card={card} />}
                  </List>
                </div>
              ) : (
                <p className="text-xs text-muted">
                  {t(cards.data.length ? 'pipelines.testRun.noResults' : 'pipelines.testRun.noCards')}
                </p>
              )}
            </>
          )}
        </>
      )}
    </div>
  )
}
