/*
 * Lets people choose a folder through the system's dialog or from a list of candidates. useFolders
 * supplies the candidates, opens a folder and passes the result to onChoose; the search words and
 * the length of the list are state of this component. While one folder is being opened, the other
 * ways to choose are disabled. An error of either way appears below the list.
 */
import { FolderOpen } from 'lucide-react'
import { useState } from 'react'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { DiscoveredProjectFolder, LocalRepository } from '../../../../shared/bridge/repos.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { candidateKey, useFolders } from '../data/folders.ts'
import { toolLabel } from '../logic/agent-config.ts'
import type { LocalFolderChoice } from '../logic/form.ts'
import { shortenPath } from '../logic/paths.ts'

/**
 * How many rows show before anyone searches or asks for all. Above this number the search field
 * and the button for more appear.
 */
const FIRST = 6
/**
 * The upper limit of the rows drawn, for a search as well as for the full list.
 */
const MOST = 40

interface Props {
  desktop: QuillonBridge
  /** The workspace that this computer serves, when that is the open one. */
  workspaceId: string | null
  repositories: readonly LocalRepository[]
  disabled: boolean
  onChoose(choice: LocalFolderChoice): void
}

/** Leads to a folder of this computer: one where people work already, or any other. */
export function LocalFolderPicker({ desktop, workspaceId, repositories, disabled, onChoose }: Props) {
  const t = useText()
  const now = useNow('minute')
  const folders = useFolders(desktop, repositories, onChoose)
  // busy is null when idle, 'dialog' while the system's dialog is in use, or the key of the
  // candidate being opened. The spinner thus lands on the right control, while any value but null
  // disables the button and the rows.
  const { candidates, busy } = folders
  const [words, setWords] = useState('')
  // Goes to true and not back while this component is mounted, so clearing a search returns to the
  // longer list if it was asked for.
  const [showsAll, setShowsAll] = useState(false)
  // Spaces alone leave an empty query, which counts as no search: the list stays short and the
  // button for more stays.
  const query = words.trim().toLowerCase()
  // Name and path are searched as one text, in lower case on both sides, and an empty query
  // matches all. The cut comes after the filter, so a match far down is still found. Of 50
  // candidates 6 show at first, up to 40 after asking for all, and up to 40 matches during a
  // search.
  const shown = candidates
    .filter(({ name, path }) => `${name} ${path}`.toLowerCase().includes(query))
    .slice(0, query || showsAll ? MOST : FIRST)
  // Counts the candidates and not the matches. Otherwise a search with few results would take away
  // the field in which it was typed.
  const isMany = candidates.length > FIRST
  return (
    <div className="grid gap-3">
      <div className="flex items-center gap-3">
        <Button variant="secondary" disabled={disabled || busy !== null} onClick={folders.choose}>
          {busy === 'dialog' ? <Spinner /> : <FolderOpen size={14} aria-hidden />}
          {t('project.create.local.choose')}
        </Button>
        <span className="text-xs text-muted">{t('project.create.local.chooseHint')}</span>
      </div>
      {candidates.length > 0 && (
        <div className="grid gap-2">
          <SectionHeading
            level={3}
            title={t(folders.isDiscovered ? 'project.create.local.discovered' : 'project.create.local.recent')}
          />
          {isMany && (
            <fieldset disabled={disabled} className="min-w-0">
              <SearchField
                className="w-full"
                label={t('project.create.local.searchPlaceholder')}
                value={words}
                onChange={setWords}
              />
            </fieldset>
          )}
          {shown.length > 0 ? (
            <ul className="max-h-80 overflow-y-auto rounded-lg border border-line">
              {shown.map((candidate) => (
                <li key={candidateKey(candidate)} className="not-first:border-t not-first:border-line">
                  <FolderRow
                    candidate={candidate}
                    workspaceId={workspaceId}
                    now={now}
                    isOpening={busy === candidateKey(candidate)}
                    disabled={disabled || busy !== null}
                    onClick={() => folders.open(candidate)}
                  />
                </li>
              ))}
            </ul>
          ) : (
            <p role="status" className="text-xs text-muted">
              {t('project.create.local.noMatch')}
            </p>
          )}
          {isMany && !showsAll && !query && (
            <Button variant="ghost" size="sm" className="justify-self-start" onClick={() => setShowsAll(true)}>
              {t('project.create.local.showAll', { count: candidates.length })}
            </Button>
          )}
        </div>
      )}
      {folders.error && (
        <p role="alert" className="text-xs leading-4 text-error">
          {folders.error}
        </p>
      )}
    </div>
  )
}

interface RowProps {
  candidate: DiscoveredProjectFolder
  workspaceId: string | null
  now: number
  isOpening: boolean
  disabled: boolean
  onClick(): void
}

/**
 * The right edge holds either the spinner of a folder being opened or the time of its last
 * activity, and nothing if that is not known.
 */
function FolderRow({ candidate, workspaceId, now, isOpening, disabled, onClick }: RowProps) {
  const t = useText()
  // A folder can carry several tools, each with its own tag. The tag for 'quillon' is left out.
  const { name, path, tools, projectLinks, lastActiveAt } = candidate
  // Only a link to the given workspace replaces the path with the project's name. A folder linked
  // elsewhere still shows its path here.
  const link = projectLinks.find((known) => known.workspaceId === workspaceId)
  return (
    <button
      type="button"
      disabled={disabled}
      onClick={onClick}
      className="flex h-13 w-full items-center gap-3 px-3 text-left -outline-offset-2 transition hover:bg-hover disabled:opacity-60"
    >
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-2 leading-4.5">
          <span className="truncate font-medium">{name}</span>
          {tools
            .filter((tool) => tool !== 'quillon')
            .map((tool) => (
              <Tag key={tool}>{toolLabel(tool)}</Tag>
            ))}
        </span>
        <span className="block truncate text-xs leading-4 text-muted">
          {link ? t('project.create.local.linkedTo', { project: link.projectName }) : shortenPath(path, 3)}
        </span>
      </span>
      {isOpening ? (
        <Spinner />
      ) : (
        lastActiveAt && <span className="shrink-0 text-xs text-faint">{formatTimeAgo(lastActiveAt, now)}</span>
      )}
    </button>
  )
}
