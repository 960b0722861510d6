/*
 * Lists the folders known to this computer and lets people add one. The tab keeps no state of its
 * own: it draws what the panel's store holds, and adding goes through `panel.addRepository`, which
 * stores the new list and so brings the tab up to date. An empty list gets a hint and a second add
 * button in place of the cards.
 */
import { FolderPlus } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { RunnerEmptyState } from '../RunnerEmptyState.tsx'
import type { RunnerPanel } from '../runner-panel.ts'
import type { RunnerPanelState } from '../state.ts'
import { TabHeader } from '../TabHeader.tsx'
import { LocalRunnerRepositoryCard } from './LocalRunnerRepositoryCard.tsx'

/** The folders of this computer in which missions may run. */
export function LocalRunnerReposTab({ panel, state }: { panel: RunnerPanel; state: RunnerPanelState }) {
  const t = useText()
  const { repositories, busyKey } = state
  // The same key that `addRepository` marks busy. Both add buttons are disabled by it, so a second
  // folder cannot be asked for while the first is being added.
  const isAdding = busyKey === 'repo-add'
  // Made once and used in both buttons, so they turn to the spinner together.
  const icon = isAdding ? <Spinner /> : <FolderPlus size={14} aria-hidden />
  return (
    <div className="grid gap-3">
      <TabHeader title={t('desktop.localRunners.repos.title')} detail={t('desktop.localRunners.repos.description')}>
        <Badge className="tabular-nums">{repositories.length}</Badge>
        <Button variant="secondary" size="sm" disabled={isAdding} onClick={() => void panel.addRepository()}>
          {icon}
          {t('desktop.localRunners.repos.addShort')}
        </Button>
      </TabHeader>
      {repositories.length === 0 ? (
        <RunnerEmptyState label={<strong className="text-ink">{t('desktop.localRunners.repos.empty')}</strong>}>
          <p className="max-w-80 text-xs leading-4 text-muted">{t('desktop.localRunners.repos.emptyHint')}</p>
          <Button variant="secondary" size="sm" disabled={isAdding} onClick={() => void panel.addRepository()}>
            {icon}
            {t('desktop.localRunners.repos.add')}
          </Button>
        </RunnerEmptyState>
      ) : (
        <ul className="divide-y divide-line rounded-lg border border-line">
          {repositories.map((repository) => (
            <LocalRunnerRepositoryCard key={repository.id} repository={repository} panel={panel} state={state} />
          ))}
        </ul>
      )}
    </div>
  )
}
