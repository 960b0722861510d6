/*
 * Turns the update snapshot into one menu entry with two lines. stepOf picks the upper line, the
 * icon and the action for the current status, while standingOf words the lower line. Pressing the
 * entry calls that action, and the snapshot that follows redraws it with the next step.
 */
import { CircleCheck, Download, LoaderCircle, RefreshCw, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import type { DesktopUpdateSnapshot } from '../../../../shared/bridge/updates.ts'
import { useText, type Translate } from '../../../core/i18n.ts'
import { useDesktopUpdates, wholePercent, type DesktopUpdates } from './useDesktopUpdates.ts'

interface Step {
  label: string
  icon: ReactNode
  /** None while the program is at it. */
  act?: () => void
}

/**
 * One shared element for both busy states, checking and downloading.
 */
const BUSY = <LoaderCircle className="animate-spin" aria-hidden />

/**
 * The three actions come from the hook and are passed on unchanged. A step without act makes the
 * entry inert, so a second press can't start the same work twice.
 */
function stepOf(snapshot: DesktopUpdateSnapshot, { check, download, install }: DesktopUpdates, t: Translate): Step {
  switch (snapshot.status) {
    case 'checking':
      return { label: t('desktopUpdate.checking'), icon: BUSY }
    case 'downloading':
      return { label: t('desktopUpdate.downloading', { percent: wholePercent(snapshot) }), icon: BUSY }
    case 'available':
      return {
        label: t('desktopUpdate.download', { version: snapshot.availableVersion ?? '' }),
        icon: <Download className="text-accent-text" aria-hidden />,
        act: download,
      }
    case 'downloaded':
      return {
        label: t('desktopUpdate.install'),
        icon: <CircleCheck className="text-success" aria-hidden />,
        act: install,
      }
    case 'error':
      return {
        label: t('desktopUpdate.retry'),
        icon: <TriangleAlert className="text-warning" aria-hidden />,
        act: check,
      }
    // Covers idle and not-available, where the next step is to look for an update. The unsupported
    // status doesn't get here, because the component returns before it calls this.
    default:
      return { label: t('desktopUpdate.check'), icon: <RefreshCw aria-hidden />, act: check }
  }
}

/**
 * Available and error have a sentence of their own. Otherwise the current version is named, with a
 * remark added after a search that found nothing, as in "Version 1.4.0 · up to date".
 */
function standingOf({ status, currentVersion }: DesktopUpdateSnapshot, t: Translate): string {
  if (status === 'available') return t('desktopUpdate.available')
  if (status === 'error') return t('desktopUpdate.error')
  const version = t('desktopUpdate.version', { version: currentVersion })
  return status === 'not-available' ? `${version} · ${t('desktopUpdate.upToDate')}` : version
}

/** The program's version in the account menu, with the next step of its update. */
export default function DesktopUpdateMenuItem() {
  const t = useText()
  const updates = useDesktopUpdates()
  const snapshot = updates?.snapshot
  if (!updates || !snapshot || snapshot.status === 'unsupported') return null
  const { label, icon, act } = stepOf(snapshot, updates, t)
  // The button uses aria-disabled, not disabled, so it can keep the focus while its step is busy;
  // the optional call then makes a press do nothing.
  return (
    <>
      <hr className="quillon-menu-line" />
      {/* It stays open: the person sees what the press has begun. */}
      <button
        type="button"
        role="menuitem"
        tabIndex={-1}
        aria-disabled={!act}
        className="quillon-menu-item [&>svg]:size-4"
        onClick={() => act?.()}
      >
        {icon}
        <span className="min-w-0 flex-1 text-left">
          <span className="block truncate">{label}</span>
          <span className="block truncate text-2xs leading-4 text-muted">{standingOf(snapshot, t)}</span>
        </span>
      </button>
    </>
  )
}
