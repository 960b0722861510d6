/*
 * Lets a person search and filter templates, look at one in a card beside the tiles, and apply it
 * or start from scratch. Search text, filter, chosen id and open section are local state, while
 * the list, its loading and its error come in as props. The template in the card is derived on
 * each render from the filtered list, so the card and the marked tile agree. Loading is drawn
 * ahead of an error and an error ahead of the list; a list with no match offers to clear the
 * filters.
 */
import { Sparkles } from 'lucide-react'
import { useDeferredValue, useState } from 'react'
import type { AgentTemplate } from '../../../api/agent-templates.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { PaneEmpty, PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { TemplateCard, type TemplateSection } from './TemplateCard.tsx'
import {
  DEFAULT_TEMPLATE_ID,
  filterTemplates,
  TEMPLATE_FILTERS,
  templateWords,
  type TemplateFilter,
} from './templates.ts'
import { TemplateIcon } from './TemplateIcon.tsx'

interface Props {
  templates: readonly AgentTemplate[]
  /**
   * Wins over `error`: while it is true the skeletons are drawn, whatever else is set.
   */
  loading: boolean
  /** Why they could not be loaded; empty when nothing went wrong. */
  error: string
  onRetry(): unknown
  onFromScratch(): void
  onApply(template: AgentTemplate): void
}

interface TileProps {
  template: AgentTemplate
  /**
   * True for the tile whose template is in the card. That need not be the last one clicked,
   * because a filter may hide that one.
   */
  isShown: boolean
  onChoose(): void
}

function TemplateTile({ template, isShown, onChoose }: TileProps) {
  const t = useText()
  const { name, description } = templateWords(t, template)
  const counts = { tools: template.toolRecommendations.length, rules: template.rules.length }
  return (
    <ChoiceCard
      icon={
        <span className="grid size-8 shrink-0 place-items-center rounded-md bg-press text-muted">
          <TemplateIcon icon={template.icon} size={16} />
        </span>
      }
      title={name}
      badge={
        template.id === DEFAULT_TEMPLATE_ID && (
          <Badge variant="accent" className="py-0.5!">
            {t('common.new')}
          </Badge>
        )
      }
      description={<span className="block truncate">{description}</span>}
      meta={t('team.create.recommendationMeta', counts)}
      isChosen={isShown}
      onChoose={onChoose}
    />
  )
}

/**
 * Shared by the skeletons and the loaded list, so that the columns stay where they are when the
 * templates arrive.
 */
const COLUMNS = 'grid items-start gap-4 @xl:grid-cols-[minmax(0,1fr)_17rem]'

/** The first step to an agent: what kind it shall be. */
export function AgentTemplatePicker({ templates, loading, error, onRetry, onFromScratch, onApply }: Props) {
  const t = useText()
  const [search, setSearch] = useState('')
  const [filter, setFilter] = useState<TemplateFilter>('featured')
  const [selectedId, setSelectedId] = useState(DEFAULT_TEMPLATE_ID)
  // The one section that is unfolded in the card, or null. It lives here and not in the card, so
  // that choosing another template or category can fold it.
  const [section, setSection] = useState<TemplateSection | null>(null)
  // The search is deferred to keep typing quick: the field shows new letters at once, while the
  // list may still be filtered by the earlier text for a moment. The category is not deferred.
  const shownTemplates = filterTemplates(templates, filter, useDeferredValue(search), t)
  // The chosen id counts only if the list has it, otherwise the first template stands in. With `a`
  // and `b` loaded and `c` chosen this gives `a`; an empty list gives undefined.
  const selected = templates.some(({ id }) => id === selectedId) ? selectedId : templates[0]?.id
  // Falls back to the first template that passes the filter. With `b` chosen and only `c` and `d`
  // passing, the card shows `c`, but `selectedId` is untouched, so `b` returns once the filter
  // lets it through. Undefined means that nothing passed, which leads to the empty state.
  const shown = shownTemplates.find(({ id }) => id === selected) ?? shownTemplates[0]
  // The search has to go as well, because a category chip is drawn as on only while the search is
  // blank. The chosen template is kept.
  const reset = (next: TemplateFilter) => {
    setSearch('')
    setFilter(next)
    setSection(null)
  }
  return (
    <div className="@container grid gap-4">
      <div className="flex flex-wrap items-start gap-x-4 gap-y-2">
        <div className="min-w-[min(100%,14rem)] flex-1">
          <h3 className="leading-6 font-semibold">{t('team.create.chooseTemplate')}</h3>
          <p className="text-xs leading-4.5 text-muted">{t('team.create.chooseTemplateHint')}</p>
        </div>
        <Button variant="secondary" onClick={onFromScratch}>
          {t('team.create.fromScratch')}
        </Button>
      </div>
      <div className="grid gap-2">
        <SearchField className="w-full" value={search} onChange={setSearch} label={t('team.create.searchProfiles')} />
        <div role="group" aria-label={t('team.create.profileCategories')} className="flex flex-wrap gap-1.5">
          {TEMPLATE_FILTERS.map((one) => (
            <FilterChip key={one} isOn={one === filter && !search.trim()} onChange={() => reset(one)}>
              {t(`team.create.category.${one}`)}
            </FilterChip>
          ))}
        </div>
      </div>
      {loading ? (
        <div role="status" aria-label={t('common.loading')} className={COLUMNS}>
          <div className="grid gap-2">
            {['a', 'b', 'c', 'd', 'e', 'f'].map((tile) => (
              <Skeleton key={tile} className="h-20 rounded-lg!" />
            ))}
          </div>
          <Skeleton className="h-96 rounded-lg!" />
        </div>
      ) : error ? (
        <PaneFailed description={error} onRetry={onRetry} />
      ) : shown ? (
        <div className={COLUMNS}>
          <div className="grid gap-2">
            {shownTemplates.map((template) => (
              <TemplateTile
                key={template.id}
                template={template}
                isShown={template === shown}
                onChoose={() => {
                  setSelectedId(template.id)
                  // The card stays mounted and is merely given another template, so a section left
                  // open would carry over to it.
                  setSection(null)
                }}
              />
            ))}
          </div>
          <TemplateCard
            template={shown}
            section={section}
            onSection={(next) => setSection(next === section ? null : next)}
            onApply={() => onApply(shown)}
          />
        </div>
      ) : (
        <PaneEmpty
          icon={<Sparkles aria-hidden />}
          title={t('team.create.noProfiles')}
          description={t('team.create.noProfilesHint')}
          action={
            <Button variant="secondary" size="sm" onClick={() => reset('featured')}>
              {t('team.create.clearFilters')}
            </Button>
          }
        />
      )}
    </div>
  )
}
