/*
 * Draws one runner as a row: a dot, its name and version, its path, the actions and any messages
 * below. The row holds no state of its own. What was detected comes in `row`, while the running
 * action, the opened row and the notices come from `locations`, which all rows share. Clicks go
 * back there, and the changed list then returns as new props.
 */
import { ChevronDown, ExternalLink, FolderSearch, Undo2 } from 'lucide-react'
import type { RunnerLocationDiagnostic } from '../../../../../shared/bridge/localRunners.ts'
import { usePlatform } from '../../../../contexts/platform.tsx'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { RUNNER_INSTALL_DOC_LINKS } from '../../rules/providers.ts'
import { runnerMessage } from '../../rules/runner-messages.ts'
import type { RunnerLocations } from './runner-locations.ts'

/**
 * Has one colour for each detection state, so a new state needs an entry here.
 */
const DOTS = { found: 'bg-success', unusable: 'bg-warning', missing: 'bg-faint' }

/**
 * Explains a failed search: the error if there was one, the commands looked for, joined like `a,
 * b`, and the areas searched. Each area is part of a translation key.
 */
function Details({ error, commands, searched }: RunnerLocationDiagnostic) {
  const t = useText()
  return (
    <div className="mt-2 grid gap-1 text-xs leading-4 text-muted select-text">
      {error && <p className="wrap-anywhere text-warning">{runnerMessage(error, t)}</p>}
      <p>{t('desktop.localRunners.apps.searchedFor', { commands: commands.join(', ') })}</p>
      <ul className="list-disc pl-4">
        {searched.map((area) => (
          <li key={area}>{t(`desktop.localRunners.apps.area.${area}`)}</li>
        ))}
      </ul>
      <p>{t('desktop.localRunners.apps.locateHint')}</p>
    </div>
  )
}

/** One runner: whether it was found, where, and what can be done about it. */
export function AppRow({ row, locations }: { row: RunnerLocationDiagnostic; locations: RunnerLocations }) {
  const t = useText()
  const platform = usePlatform()
  // `source` and `manualPath` are tested apart: the badge needs the source to be manual, while the
  // button to forget shows whenever a path is stored. A chosen path that isn't the one in use can
  // therefore still be taken back.
  const { provider, label, state, version, executablePath, manualPath, manualIssue } = row
  // `busy` covers the whole list. Any value but null disables the locate and forget buttons of
  // every row, while the spinner shows on the row whose provider it names. During a redetection it
  // is `all`, so the rows are disabled without a spinner.
  const { busy, expanded, notices, locate, forget, toggle } = locations
  const isFound = state === 'found'
  // One provider is remembered as expanded, so opening a row closes another. A found runner has
  // nothing to explain and stays shut even while it is the remembered one.
  const isOpen = expanded === provider && !isFound
  // The install button needs both a runner that isn't found and a known link for its provider.
  const installation = isFound ? undefined : RUNNER_INSTALL_DOC_LINKS[provider]
  // This comes from the last action on the row. `manualIssue` is part of the detected row itself,
  // so both messages can show at once.
  const notice = notices[provider]
  // A found runner shows its version. If the version is empty, or the runner isn't found, the text
  // for its state stands there instead.
  return (
    <li className="px-3 py-2.5">
      <div className="flex flex-wrap items-center gap-x-2.5 gap-y-1.5">
        <span aria-hidden className={`size-2 shrink-0 rounded-full ${DOTS[state]}`} />
        <div className="min-w-[min(100%,12rem)] flex-1">
          <p className="flex flex-wrap items-center gap-x-2 gap-y-1 leading-4.5">
            <span className="font-medium">{label}</span>
            <span className="text-xs text-muted">
              {(isFound && version) || t(`desktop.localRunners.apps.state.${state}`)}
            </span>
            {row.source === 'manual' && <Badge>{t('desktop.localRunners.apps.chosenByHand')}</Badge>}
          </p>
          {executablePath && (
            <Tooltip text={executablePath} position="bottom" onlyWhenTruncated className="flex min-w-0">
              <span className="truncate font-mono text-2xs leading-4 text-faint">{executablePath}</span>
            </Tooltip>
          )}
        </div>
        <div className="flex shrink-0 items-center gap-1">
          {installation && (
            <Button variant="ghost" size="sm" onClick={() => platform?.openExternal(installation)}>
              {t('desktop.localRunners.apps.install')}
              <ExternalLink size={12} aria-hidden />
            </Button>
          )}
          <Button
            variant={isFound ? 'ghost' : 'secondary'}
            size="sm"
            disabled={busy !== null}
            aria-label={`${t(isFound ? 'desktop.localRunners.apps.change' : 'desktop.localRunners.apps.locate')} ${label}`}
            onClick={() => void locate(row)}
          >
            {busy === provider ? <Spinner /> : <FolderSearch size={14} aria-hidden />}
            {t(isFound ? 'desktop.localRunners.apps.change' : 'desktop.localRunners.apps.locate')}
          </Button>
          {manualPath && (
            <IconButton
              icon={<Undo2 />}
              label={t('desktop.localRunners.apps.forget')}
              size="sm"
              disabled={busy !== null}
              onClick={() => void forget(row)}
            />
          )}
          {!isFound && (
            <IconButton
              icon={<ChevronDown className={`transition-transform ${isOpen ? 'rotate-180' : ''}`} />}
              label={t('desktop.localRunners.apps.details', { name: label })}
              size="sm"
              aria-expanded={isOpen}
              onClick={() => toggle(provider)}
            />
          )}
        </div>
      </div>
      {/* Below the words, beside the dot. */}
      <div className="pl-4.5">
        {manualIssue && (
          <p className="mt-1 text-xs leading-4 wrap-anywhere text-warning">
            {t(`desktop.localRunners.apps.manualIssue.${manualIssue}`, { path: manualPath ?? '' })}
          </p>
        )}
        {notice && (
          <p role="alert" className="mt-1 text-xs leading-4 text-error">
            {notice}
          </p>
        )}
        {isOpen && <Details {...row} />}
      </div>
    </li>
  )
}
