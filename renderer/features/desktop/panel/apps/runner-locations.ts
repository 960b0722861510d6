/*
 * Keeps the list of runner locations and the actions on it for the apps tab. It starts from the
 * caller's list, reads a fresh one on mount and reports each new list back to the caller. Locating
 * or forgetting replaces one row, while redetecting replaces the whole list. These actions share
 * `busy`, by which the buttons are disabled, and after a change they await `onChanged` before it
 * is released.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import type { QuillonBridge } from '../../../../../shared/bridge/contract.ts'
import type { RunnerLocationDiagnostic } from '../../../../../shared/bridge/localRunners.ts'
import type { LocalRunnerProvider } from '../../../../../shared/runners.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { text } from '../../../../core/i18n.ts'

export interface AppsTabProps {
  desktop: QuillonBridge
  /** Awaited after every change of where a runner is. */
  onChanged(): unknown
  /** Shown until the list was read anew. */
  initialDiagnostics?: RunnerLocationDiagnostic[] | null
  onDiagnosticsChange?(diagnostics: RunnerLocationDiagnostic[]): void
}

type Provider = LocalRunnerProvider

/** Where the runners of this computer are, and what people can do when one isn't found. */
export function useRunnerLocations({
  desktop,
  onChanged,
  initialDiagnostics = null,
  onDiagnosticsChange,
}: AppsTabProps) {
  const { localRunners } = desktop
  // The initial list counts for the first render; a later value of that prop is ignored.
  const [diagnostics, setDiagnostics] = useState(initialDiagnostics)
  const [loadError, setLoadError] = useState<string | null>(null)
  const [busy, setBusy] = useState<Provider | 'all' | null>(null)
  const [expanded, setExpanded] = useState<Provider | null>(null)
  const [notices, setNotices] = useState<Partial<Record<Provider, string | undefined>>>({})

  // An effect event, so a new callback from the caller doesn't report the same list again.
  const tell = useEffectEvent((list: RunnerLocationDiagnostic[]) => onDiagnosticsChange?.(list))
  useEffect(() => {
    if (diagnostics) tell(diagnostics)
  }, [diagnostics])

  useEffect(() => {
    let isGone = false
    localRunners.locations().then(
      (list) => {
        // After an unmount or a change of bridge, a late answer is dropped.
        if (isGone) return
        setDiagnostics(list)
        setLoadError(null)
      },
      (error: unknown) => {
        if (!isGone) setLoadError(safeErrorMessage(error, text('common.loadingError')))
      },
    )
    return () => {
      isGone = true
    }
  }, [localRunners])

  const say = (provider: Provider, notice?: string) => setNotices((now) => ({ ...now, [provider]: notice }))
  // Puts the new row in the old one's place, so the order holds. If no list has arrived yet, the
  // new row becomes the list.
  const replace = (next: RunnerLocationDiagnostic) =>
    setDiagnostics((now) => now?.map((row) => (row.provider === next.provider ? next : row)) ?? [next])

  /** One action at a time; what fails is said on its row. */
  async function actOn(provider: Provider, action: () => Promise<unknown>) {
    setBusy(provider)
    // Without a text this clears the notice left by an earlier action.
    say(provider)
    try {
      await action()
    } catch (error) {
      say(provider, safeErrorMessage(error, text('common.error')))
    }
    // Also reached after a cancelled or failed action, because errors are caught above and the
    // early returns leave just the inner function.
    setBusy(null)
  }

  return {
    diagnostics,
    loadError,
    busy,
    expanded,
    notices,
    toggle: (provider: Provider) => setExpanded(expanded === provider ? null : provider),

    locate: ({ provider, commands }: RunnerLocationDiagnostic) =>
      actOn(provider, async () => {
        const result = await localRunners.locate({ provider })
        // Nothing was changed, so neither the list nor `onChanged` is touched.
        if (result.status === 'cancelled') return
        if (result.status === 'invalid') {
          const reason = `desktop.localRunners.apps.rejection.${result.reason}` as const
          // A refused choice isn't thrown, so its notice is set here; the row opens to show which
          // commands are looked for.
          say(provider, text(reason, { commands: commands.join(', ') }))
          setExpanded(provider)
          return
        }
        replace(result.diagnostic)
        if (result.diagnostic.state !== 'found') setExpanded(provider)
        await onChanged()
      }),

    forget: ({ provider }: RunnerLocationDiagnostic) =>
      actOn(provider, async () => {
        replace(await localRunners.forgetLocation({ provider }))
        await onChanged()
      }),

    async redetect() {
      setBusy('all')
      setNotices({})
      try {
        // If this rejects, the old list stays and the error appears above it.
        setDiagnostics(await localRunners.redetect())
        setLoadError(null)
        await onChanged()
      } catch (error) {
        setLoadError(safeErrorMessage(error, text('common.error')))
      }
      setBusy(null)
    },
  }
}

export type RunnerLocations = ReturnType<typeof useRunnerLocations>
