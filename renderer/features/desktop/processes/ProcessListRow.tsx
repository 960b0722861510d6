/*
 * Draws one command as a list row, with a button that selects it and a second one that acts on it.
 * The row holds no state: what it shows comes in through the props, and each press goes back out
 * through a callback. The dot is also used on its own, above the output.
 */
import { RotateCw, Square, TriangleAlert } from 'lucide-react'
import type { ProcessSnapshot, ProcessStatus } from '../../../../shared/bridge/processes.ts'
import type { Translate } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

/**
 * Keyed by the full status type, so a new status won't compile until it has a colour here.
 */
const DOTS: Record<ProcessStatus, string> = {
  running: 'bg-accent animate-pulse',
  exited: 'bg-success',
  killed: 'bg-warning',
  failed: 'bg-error',
}

/**
 * Hidden from screen readers, since a colour tells them nothing; the row also gives the status in
 * words.
 */
export const ProcessDot = ({ status }: { status: ProcessStatus }) => (
  <span aria-hidden className={`size-2 shrink-0 rounded-full ${DOTS[status]}`} />
)

interface Props {
  process: ProcessSnapshot
  isSelected: boolean
  onSelect(): void
  onStop(): void
  onRestart(): void
  t: Translate
}

/** One command: how it stands, and the button that stops it or starts it again. */
export function ProcessListRow({ process, isSelected, onSelect, onStop, onRestart, t }: Props) {
  const { command, status, exitCode, repoName, allowlisted } = process
  const isRunning = status === 'running'
  // False and null entries are dropped before joining. A failed run with exit code 1 in "shop"
  // reads as the status, then "1", then "shop"; an exited one leaves the code out. The code is
  // made a string so that a zero would survive the filter.
  const detail = [
    t(`processes.status.${status}`),
    status === 'failed' && exitCode !== null && String(exitCode),
    repoName,
  ]
  // Opacity hides the button but leaves it in the layout and in the tab order, so the keyboard can
  // reach it and focus then shows it. Coarse pointers can't hover, so there it stays visible.
  const reveal = 'opacity-0 group-hover:opacity-100 group-focus-within:opacity-100 pointer-coarse:opacity-100'
  return (
    <li className={`group flex items-center gap-1.5 rounded-md pr-1.5 ${isSelected ? 'bg-press' : 'hover:bg-hover'}`}>
      <button
        type="button"
        aria-current={isSelected || undefined}
        className="flex min-w-0 flex-1 items-center gap-2.5 rounded-md px-2 py-1.5 text-left"
        onClick={onSelect}
      >
        <ProcessDot status={status} />
        <span className="min-w-0 flex-1">
          <span className="flex items-center gap-1.5">
            <span className="truncate font-mono text-xs leading-4">{command}</span>
            {!allowlisted && (
              <TriangleAlert
                size={12}
                role="img"
                aria-label={t('processes.unlisted')}
                className="shrink-0 text-warning"
              />
            )}
          </span>
          <span className="block truncate text-2xs leading-4 text-muted">{detail.filter(Boolean).join(' · ')}</span>
        </span>
      </button>
      {isRunning ? (
        <>
          <IconButton
            icon={<Square />}
            label={t('processes.stopNamed', { command })}
            tooltip={t('processes.stop')}
            size="sm"
            className={reveal}
            onClick={onStop}
          />
          <span className="text-muted">
            <Spinner size={12} />
          </span>
        </>
      ) : (
        <IconButton
          icon={<RotateCw />}
          label={t('processes.restartNamed', { command })}
          tooltip={t('processes.restart')}
          size="sm"
          className={reveal}
          onClick={onRestart}
        />
      )}
    </li>
  )
}
