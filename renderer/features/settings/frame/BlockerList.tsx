/*
 * Shows one of four states in a fixed order: loading, failed, nothing in the way, or a list of
 * what blocks with an action below it. It holds no state and loads nothing; the caller supplies
 * the data and the words.
 */
import type { ReactNode } from 'react'
import { Spinner } from '../../../ui/Spinner.tsx'

const SHOWN = 4

interface Blocker {
  id: string
  name: string
  /** Who can see to it, where the person can't. */
  detail?: string
}

interface Props {
  isLoading: boolean
  loadingText: string
  error: string
  blockers: readonly Blocker[]
  title: string
  moreText(count: number): string
  clearText: string
  /** Leads to where the blockers can be dealt with. */
  action: ReactNode
}

/** Says inside a question whether something still keeps the answer from being yes. */
export function BlockerList({ isLoading, loadingText, error, blockers, title, moreText, clearText, action }: Props) {
  const box = 'rounded-lg border px-3 py-2.5 text-xs leading-4.5'
  if (isLoading)
    return (
      <p role="status" className={`flex items-center gap-2 border-line text-muted ${box}`}>
        <Spinner />
        {loadingText}
      </p>
    )
  // Loading and failure are settled before the list is counted: an empty list in either state
  // would otherwise read as the all-clear.
  if (error)
    return (
      <p role="alert" className={`border-error/24 bg-error/8 ${box}`}>
        {error}
      </p>
    )
  if (blockers.length === 0) return <p className={`border-line text-muted ${box}`}>{clearText}</p>
  // Six blockers show four names and `moreText(2)`; with four or fewer this is zero or below and
  // the line is left out.
  const more = blockers.length - SHOWN
  return (
    <div className={`grid gap-1.5 border-warning/24 bg-warning/8 ${box}`}>
      <p className="font-semibold">{title}</p>
      <ul className="grid list-disc gap-1 pl-4">
        {blockers.slice(0, SHOWN).map(({ id, name, detail }) => (
          <li key={id} className="wrap-anywhere">
            {name}
            {detail && <span className="block text-muted">{detail}</span>}
          </li>
        ))}
      </ul>
      {more > 0 && <p className="text-muted">{moreText(more)}</p>}
      <div>{action}</div>
    </div>
  )
}
