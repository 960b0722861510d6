/*
 * Shows the state of an autosave as a small pill: nothing while idle, a quiet status while a
 * change waits or is being saved, and a button to try again after an error. It keeps no state of
 * its own and follows `state` alone.
 */
import { Check, TriangleAlert } from 'lucide-react'
import { useText } from '../core/i18n.ts'
import { Spinner } from './Spinner.tsx'
import { Tooltip } from './Tooltip.tsx'
import type { AutosaveState } from './forms/useFormAutosave.ts'

interface Props {
  state: AutosaveState
  errorMessage?: string
  onRetry(): void
}

/**
 * The shape that the three visible states share; each adds its own height and colours.
 */
const PILL = 'inline-flex items-center gap-1.5 rounded-full px-2 text-2xs font-medium whitespace-nowrap'

export function AutosaveStatus({ state, errorMessage, onRetry }: Props) {
  const t = useText()
  switch (state) {
    case 'idle':
      return null
    case 'pending':
      return (
        // Read out at every pause, it would talk over whoever writes.
        <span role="status" aria-live="off" className={`h-5 bg-warning/12 text-warning ${PILL}`}>
          <Check size={12} aria-hidden />
          {t('common.autoSave')}
        </span>
      )
    case 'saving':
      return (
        <span role="status" aria-live="off" className={`h-5 bg-blue/12 text-blue ${PILL}`}>
          <Spinner size={12} />
          {t('common.saving')}
        </span>
      )
    // The alert is a wrapper, so that the button inside keeps its own role. An empty
    // `errorMessage` gives way to the general words too, because of `||`.
    case 'error':
      return (
        <Tooltip text={errorMessage || t('common.saveError')}>
          <span role="alert">
            <button
              type="button"
              onClick={onRetry}
              className={`min-h-7 bg-error/12 text-error hover:bg-error/20 ${PILL}`}
            >
              <TriangleAlert size={12} aria-hidden />
              {t('common.saveError')}
            </button>
          </span>
        </Tooltip>
      )
  }
}
