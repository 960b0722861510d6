/*
 * Lists repositories as a group of radio buttons under a search field and reports the chosen one
 * to the caller, who owns the choice. The search hook supplies the words, the results and the
 * states of loading and failure. A failure replaces the list, while loading only dims rows that
 * are there already. The arrow keys move the focus between rows, and a click or the button's own
 * keys choose.
 */
import { Check, Lock, Search } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import type { GithubRepository } from '../../../api/github.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { useRepositorySearch } from '../data/repositories.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  /**
   * Null means that nothing is chosen. A click on the chosen row returns to null, which a plain
   * radio group would not allow.
   */
  selected: GithubRepository | null
  onSelect(repository: GithubRepository | null): void
  disabled: boolean
  /** For those who may give the workspace access to more. */
  onManageAccess: (() => void) | undefined
}

/**
 * Moves the focus alone; the choice stays until a row is pressed. It listens on the group, so one
 * handler serves every row.
 */
function moveFocus(event: KeyboardEvent<HTMLElement>) {
  // Other keys have no entry here and give undefined, so they keep their usual effect.
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
  if (!step) return
  // The arrows would otherwise scroll the list while the focus moves.
  event.preventDefault()
  // Read from the page at each key press, so the order is the one in sight, with a chosen row that
  // was put in front.
  const rows = [...event.currentTarget.querySelectorAll<HTMLElement>('[role=radio]')]
  // Adding the length before the remainder makes the ends meet. With three rows, up from the first
  // gives (0 - 1 + 3) % 3 = 2, the last, and down from the last gives (2 + 1 + 3) % 3 = 0.
  rows[(rows.indexOf(event.target as HTMLElement) + step + rows.length) % rows.length]?.focus()
}

/** One of the repositories that the workspace reaches, by its name or its address. */
export function GithubRepositoryPicker({ orgSlug, wsSlug, selected, onSelect, disabled, onManageAccess }: Props) {
  const t = useText()
  // One clock for the whole list, so the rows count their times from the same moment.
  const now = useNow('minute')
  // The hook gets onSelect too, so the choice can also be changed from the search and not just by
  // a click on a row.
  const { words, setWords, reference, found, error, isLoading, retry } = useRepositorySearch(orgSlug, wsSlug, onSelect)
  // The chosen repository stays in sight when the search does not find it: with 7 chosen and 3 and
  // 5 found, the rows are 7, 3, 5. If it was found, the list stays as it is, which avoids two rows
  // with one key. The notice of an empty result below therefore looks at found, not at rows, and
  // can stand under the chosen row.
  const rows = selected && !found.some(({ id }) => id === selected.id) ? [selected, ...found] : found
  return (
    <div className="grid gap-2">
      <fieldset disabled={disabled} className="min-w-0">
        <SearchField
          className="w-full"
          label={t('project.create.github.searchPlaceholder')}
          value={words}
          onChange={setWords}
        />
      </fieldset>
      <div className="flex max-h-70 min-h-28 flex-col overflow-y-auto rounded-lg border border-line bg-floor">
        {error && !isLoading ? (
          <PaneFailed description={safeErrorMessage(error, t('project.create.github.loadError'))} onRetry={retry} />
        ) : (
          <>
            {rows.length > 0 && (
              <div
                role="radiogroup"
                aria-label={t('project.create.github.listLabel')}
                aria-busy={isLoading}
                tabIndex={-1}
                className={`transition-opacity ${isLoading ? 'opacity-60' : ''}`}
                onKeyDown={moveFocus}
              >
                {rows.map((repository) => (
                  <RepositoryRow
                    key={repository.id}
                    repository={repository}
                    isSelected={repository.id === selected?.id}
                    disabled={disabled}
                    now={now}
                    onClick={() => onSelect(repository.id === selected?.id ? null : repository)}
                  />
                ))}
              </div>
            )}
            {isLoading && !rows.length && <PaneLoading rows={3} />}
            {!isLoading && !found.length && (
              <PaneEmpty
                icon={<Search aria-hidden />}
                title={
                  reference
                    ? t('project.create.github.referenceNotFound', { repository: reference })
                    : t(words.trim() ? 'github.projectPanel.noRepoMatch' : 'github.projectPanel.noRepoAvailable')
                }
                action={
                  onManageAccess && (
                    <Button variant="secondary" size="sm" onClick={onManageAccess}>
                      {t('project.create.github.manageAccess')}
                    </Button>
                  )
                }
              />
            )}
          </>
        )}
      </div>
    </div>
  )
}

interface RowProps {
  repository: GithubRepository
  isSelected: boolean
  disabled: boolean
  now: number
  onClick(): void
}

/**
 * The time of the last push has one of two places: at the right edge beside a description, or in
 * the second line where the description is missing. With neither, that line says that there is no
 * description.
 */
function RepositoryRow({ repository, isSelected, disabled, now, onClick }: RowProps) {
  const t = useText()
  const { fullName, description, pushedAt, visibility } = repository
  // A full name such as 'acme/site' gives 'acme' and 'site', so that the owner can be shown
  // fainter than the name.
  const [owner, name] = fullName.split('/')
  // Without a push date this stays empty, and both places that show the time leave it out.
  const changed = pushedAt && formatTimeAgo(pushedAt, now)
  return (
    <button
      type="button"
      role="radio"
      aria-checked={isSelected}
      disabled={disabled}
      onClick={onClick}
      className="flex h-13 w-full items-center gap-3 border-line px-3 text-left -outline-offset-2 transition not-first:border-t hover:bg-hover disabled:opacity-60 aria-checked:bg-accent/12"
    >
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5 leading-4.5">
          <span className="truncate">
            <span className="text-muted">{owner}/</span>
            <span className="font-medium">{name}</span>
          </span>
          {visibility === 'private' && (
            <Lock
              size={12}
              role="img"
              aria-label={t('github.projectPanel.visibilityPrivate')}
              className="shrink-0 text-faint"
            />
          )}
        </span>
        <span className="block truncate text-xs leading-4 text-muted">
          {description ||
            (changed
              ? t('project.create.github.pushedAt', { time: changed })
              : t('project.create.github.noDescription'))}
        </span>
      </span>
      {isSelected && <Check size={16} aria-hidden className="shrink-0 text-accent" />}
      {description && changed && <span className="shrink-0 text-xs text-faint">{changed}</span>}
    </button>
  )
}
