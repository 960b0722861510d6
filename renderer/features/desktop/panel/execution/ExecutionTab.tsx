/*
 * Shows whether local execution is active and lets the user start or pause it, switch the served
 * workspace, and choose a model and reasoning effort. Everything shown is derived from the `state`
 * prop on each render, and execution, workspace and settings changes go out through `panel`, so a
 * new choice appears only once `state` carries it. The one thing held here is whether the pause
 * dialog is open. `busyKey` links the two directions: an action runs under a key, and the matching
 * button shows a spinner while that key is set. The smaller notices return null when their
 * condition does not hold, so the tab can place them without checking first.
 */
import { Pause, Play } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { SelectField } from '../../../../ui/select/SelectField.tsx'
import type { SelectOption } from '../../../../ui/select/options.ts'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { openThisComputer } from '../../open-panel.ts'
import { effectiveReasoningEffort, isReasoningDisabled, reasoningOptions } from '../../rules/reasoning.ts'
import { runnerMessage } from '../../rules/runner-messages.ts'
import {
  executionSettingsForModel,
  findReadyModel,
  selectedModelValue,
  selectedRunnerProvider,
} from '../../rules/selection.ts'
import type { RunnerPanel } from '../runner-panel.ts'
import type { RunnerPanelState } from '../state.ts'
import { TabHeader } from '../TabHeader.tsx'
import { NoAgentNotice } from './NoAgentNotice.tsx'
import { ReasoningEffortSelect } from './ReasoningEffortSelect.tsx'

interface Props {
  panel: RunnerPanel
  state: RunnerPanelState
  modelOptions: SelectOption[]
}

/** The page shows one workspace, this computer works for another. */
function ServedWorkspaceNotice({ panel, state }: Omit<Props, 'modelOptions'>) {
  const t = useText()
  // Either side can be absent, and then there is nothing to compare and no notice. With page
  // workspace `a` and served workspace `b` the callout names `b` and its button offers `a`; once
  // both ids are equal it disappears.
  const { appWorkspace, session, busyKey } = state
  const served = session?.selectedWorkspace
  if (!appWorkspace || !served || served.id === appWorkspace.id) return null
  // This string has to equal the busy key set during `switchWorkspace`, otherwise the button stays
  // enabled and shows no spinner while the switch runs.
  const isBusy = busyKey === 'serve-workspace'
  return (
    <Callout
      action={
        <Button
          variant="secondary"
          size="sm"
          disabled={isBusy}
          onClick={() => void panel.switchWorkspace(appWorkspace)}
        >
          {isBusy && <Spinner />}
          <span className="truncate">
            {t('desktop.localRunners.servedWorkspace.switch', { name: appWorkspace.name })}
          </span>
        </Button>
      }
    >
      {t('desktop.localRunners.servedWorkspace.notice', { name: served.name })}
    </Callout>
  )
}

/**
 * Takes the whole panel state as props, which is why the tab spreads `state` into it. The section
 * depends on the plugins capability alone; the apps capability only changes the wording inside it.
 */
function CodexPlugins({ codexRuntime, codexPlugins }: RunnerPanelState) {
  const t = useText()
  if (!codexRuntime.capabilities.plugins) return null
  // This text gives way to the refresh failure message when `codexPlugins.error` is set. The badge
  // with the enabled count stays in both cases.
  const apps = codexRuntime.capabilities.apps
    ? t('desktop.localRunners.plugins.appsIsolated')
    : t('desktop.localRunners.plugins.appsUnavailable')
  return (
    <section className="border-t border-line pt-4">
      <TabHeader
        title={t('desktop.localRunners.plugins.title')}
        detail={codexPlugins.error ? t('desktop.localRunners.plugins.refreshFailed') : apps}
      >
        <Badge>{t('desktop.localRunners.plugins.active', { count: codexPlugins.enabledCount })}</Badge>
      </TabHeader>
    </section>
  )
}

/** Why there is no model: what the apps say that are here, or that there is none. */
function CatalogError({ runnerCatalog: { error, providers }, diagnostics }: RunnerPanelState) {
  const t = useText()
  // A program may be found and yet be no runner; a model server, such as Ollama, is in the catalog alone.
  const here = providers.filter(
    ({ provider, state }) =>
      state !== 'missing' || diagnostics?.some((found) => found.provider === provider && found.state !== 'missing'),
  )
  // Both extra checks matter. Without diagnostics, a provider missing from the catalog might still
  // be installed, and with an empty provider list `here` would be empty for a reason that says
  // nothing about the apps. Two providers, both missing in the catalog and in the diagnostics,
  // lead to the callout; no providers at all leads to the error text below.
  if (diagnostics && providers.length > 0 && here.length === 0)
    return (
      <Callout
        action={
          <Button variant="secondary" size="sm" onClick={() => openThisComputer('apps')}>
            {t('desktop.localRunners.tabs.apps')}
          </Button>
        }
      >
        {t('desktop.localRunners.execution.noApp')}
      </Callout>
    )
  // A provider without an error yields an empty array, which `flatMap` drops, so no blank parts
  // get into the joined text.
  const said = here.flatMap(({ lastError }) => (lastError ? runnerMessage(lastError, t) : []))
  // When no provider that is here reports an error, the join gives an empty string and the
  // catalog's own error is shown instead.
  const reasons = said.join(' ') || error
  // The paragraph is cut after two lines, so the title attribute keeps the full text within reach.
  return (
    <p title={reasons} className="line-clamp-2 text-xs leading-4 text-muted select-text">
      {reasons}
    </p>
  )
}

/** Whether this computer runs missions, and with which model. */
export function ExecutionTab({ panel, state, modelOptions }: Props) {
  const t = useText()
  const { localExecution, runnerCatalog, codexModels, busyKey } = state
  const { active, settings, executions } = localExecution
  // The name `localExecution` is already taken by the state above; this one is the desktop service
  // whose `start` and `stop` do the work.
  const { localExecution: service } = panel.desktop
  // The next steps build on each other: settings give the select's value, that value gives the
  // provider and the catalog entry, and those two decide which efforts are offered and whether the
  // effort control is disabled.
  const selection = selectedModelValue(settings)
  const selectedProvider = selectedRunnerProvider(selection)
  const selectedModelOption = findReadyModel(runnerCatalog, selection)
  // The same list is passed to `effectiveReasoningEffort` and to the select as its options, so the
  // marked value and the choices come from one source. An empty choice is saved as null, not as an
  // empty string.
  const efforts = reasoningOptions({
    selectedProvider,
    selectedModelOption,
    currentCodexModel: settings.codexModel,
    currentEffort: settings.codexReasoningEffort,
    codexModels,
    t,
  })
  // Used three times: in the header, in the dialog text, and to decide whether pausing needs a
  // question. With 0 running the button pauses at once; with 2 it opens the dialog, which mentions
  // 2.
  const running = executions.filter(({ status }) => status === 'running').length
  const [isAsking, setAsking] = useState(false)
  const pause = () => void panel.act('pause', () => service.stop())
  // Either key counts, so the spinner shows on whichever of the two buttons is rendered, even if
  // `active` changes before the busy key is cleared.
  const isSwitching = busyKey === 'start' || busyKey === 'pause'
  return (
    <div className="grid gap-4">
      <TabHeader
        title={t('desktop.localRunners.tabs.execution')}
        detail={
          active
            ? t('desktop.localRunners.execution.active', { count: running })
            : t('desktop.localRunners.execution.paused')
        }
      >
        {active ? (
          <Button variant="secondary" onClick={() => (running ? setAsking(true) : pause())}>
            {isSwitching ? <Spinner /> : <Pause size={14} aria-hidden />}
            {t('desktop.localRunners.execution.pause')}
          </Button>
        ) : (
          <Button onClick={() => void panel.act('start', () => service.start())}>
            {isSwitching ? <Spinner /> : <Play size={14} aria-hidden />}
            {t('desktop.localRunners.execution.enable')}
          </Button>
        )}
      </TabHeader>
      <ServedWorkspaceNotice panel={panel} state={state} />
      {active && <NoAgentNotice />}
      <SelectField
        label={t('desktop.localRunners.execution.model')}
        value={selection}
        options={modelOptions}
        placeholder={t('desktop.localRunners.execution.chooseModel')}
        searchable
        searchPlaceholder={t('desktop.localRunners.execution.searchModels')}
        emptyMessage={t('desktop.localRunners.execution.noReadyModel')}
        onChange={(value) => void panel.changeSettings('model', executionSettingsForModel(value))}
      />
      <ReasoningEffortSelect
        value={effectiveReasoningEffort(settings.codexReasoningEffort, efforts)}
        options={efforts}
        disabled={isReasoningDisabled(selectedProvider, selectedModelOption)}
        disabledReason={
          selectedProvider === 'default'
            ? t('desktop.localRunners.reasoning.selectModelFirst')
            : t('desktop.localRunners.reasoning.unsupported')
        }
        onChange={(effort) => void panel.changeSettings('reasoning', { codexReasoningEffort: effort || null })}
      />
      {runnerCatalog.error && modelOptions.length === 0 && <CatalogError {...state} />}
      <CodexPlugins {...state} />
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('desktop.localRunners.execution.pauseTitle')}
        message={t('desktop.localRunners.execution.pauseMessage', { count: running })}
        confirmLabel={t('desktop.localRunners.execution.pause')}
        onConfirm={() => {
          // The dialog closes right away and does not wait for the stop, since `pause` discards
          // its promise. Progress then shows as the spinner on the header button.
          setAsking(false)
          pause()
        }}
        onCancel={() => setAsking(false)}
      />
    </div>
  )
}
