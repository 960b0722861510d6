/*
 * Lists the detected runners with a summary and a button to detect them again. The outer component
 * first checks that the bridge offers the needed methods, and then the inner one calls the hook
 * that loads the list. Rows get the hook's whole result, so they share its busy state and notices.
 */
import { RefreshCw } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../../ui/layout/PaneState.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { TabHeader } from '../TabHeader.tsx'
import { AppRow } from './AppRow.tsx'
import { useRunnerLocations, type AppsTabProps } from './runner-locations.ts'

/**
 * Lower numbers come first: found against missing gives 0 - 2 = -2, so the found one leads. Equal
 * states keep the order of the list.
 */
const APP_DETECTION_ORDER = { found: 0, unusable: 1, missing: 2 }

function Apps(props: AppsTabProps) {
  const t = useText()
  const locations = useRunnerLocations(props)
  const { diagnostics, loadError, busy, redetect } = locations
  // A missing list counts as 0, but the summary shows the loading text until there is one.
  const found = diagnostics?.filter(({ state }) => state === 'found').length ?? 0
  // The placeholder needs both the list and the error to be missing. An error doesn't hide a list
  // that is already there, so both can be shown together.
  return (
    <div className="grid gap-3">
      <TabHeader
        title={t('desktop.localRunners.apps.title')}
        detail={
          diagnostics
            ? t('desktop.localRunners.apps.summary', { found, total: diagnostics.length })
            : t('common.loading')
        }
      >
        <Button variant="secondary" size="sm" disabled={busy !== null} onClick={() => void redetect()}>
          {busy === 'all' ? <Spinner /> : <RefreshCw size={14} aria-hidden />}
          {t('desktop.localRunners.apps.redetect')}
        </Button>
      </TabHeader>
      {loadError && (
        <Callout tone="error" role="alert">
          {loadError}
        </Callout>
      )}
      {!diagnostics && !loadError && (
        <div aria-busy>
          <PaneLoading rows={4} />
        </div>
      )}
      {diagnostics && (
        <ul className="divide-y divide-line rounded-lg border border-line">
          {diagnostics
            .toSorted((a, b) => APP_DETECTION_ORDER[a.state] - APP_DETECTION_ORDER[b.state])
            .map((row) => (
              <AppRow key={row.provider} row={row} locations={locations} />
            ))}
        </ul>
      )}
    </div>
  )
}

/** The coding-agent apps of this computer: which were found, and where to look for the others. */
export default function LocalRunnerAppsTab(props: AppsTabProps) {
  const t = useText()
  // The program around the page may be older than the page.
  const { locations, locate, redetect } = (props.desktop.localRunners ?? {}) as Partial<
    AppsTabProps['desktop']['localRunners']
  >
  // Must come before `Apps` is rendered, because its hook calls `locations` on mount and would
  // throw if the method were missing. The check can't sit in `Apps` after that hook.
  if (!locations || !locate || !redetect) return <Callout>{t('desktop.localRunners.apps.updateRequired')}</Callout>
  return <Apps {...props} />
}
