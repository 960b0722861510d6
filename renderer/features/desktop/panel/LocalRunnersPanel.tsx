/*
 * Draws the panel for this computer in a portal on the page's body. One runner panel object is
 * made per mount; its store feeds the header, the callout, the tabs and the AnythingLLM dialog,
 * and its methods carry out what people do. Model groups, recent runs and model options are
 * derived anew in each render and handed down. The open tab belongs to the parent. Closing begins
 * with an empty panel stack, and the parent's `onClose` follows after a delay.
 */
import { RefreshCw } from 'lucide-react'
import { useEffect, useEffectEvent, useId, useState } from 'react'
import { createPortal } from 'react-dom'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import { PanelStackProvider } from '../../../contexts/panel-stack.tsx'
import { useText } from '../../../core/i18n.ts'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import { useStore } from '../../../core/store.ts'
import { StackedPanelHost } from '../../../shell/panels/StackedPanelHost.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { TabPanel } from '../../../ui/layout/TabList.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { HealthDot } from '../HealthDot.tsx'
import { localExecutionHealthDot, sortRunsInterruptedFirst } from '../rules/runs.ts'
import { selectedModelValue } from '../rules/selection.ts'
import AnythingLlmConnectModal from './AnythingLlmConnectModal.tsx'
import { LocalRunnersTabs, type LocalRunnersTabId } from './LocalRunnersTabs.tsx'
import { groupReadyModelsByProvider } from './models/catalog.ts'
import { runnerModelOptions } from './models/model-options.tsx'
import { createRunnerPanel } from './runner-panel.ts'
import type { NamedWorkspace } from './state.ts'
import { TabContent } from './TabContent.tsx'
import { tabsOf } from './tabs.ts'
import { usePanelTimers } from './usePanelTimers.ts'

/**
 * How long, in milliseconds, the emptied panel stays mounted before the parent is told to close
 * it.
 */
const LEAVE_MS = 520
const MOST_RUNS = 5

interface Props {
  desktop: QuillonBridge
  /** The workspace on the screen behind the panel. */
  appWorkspace: NamedWorkspace | null
  tab: LocalRunnersTabId
  onTabChange(tab: LocalRunnersTabId): void
  onClose(): void
  onRefresh(): Promise<unknown>
}

/** This computer as a place where missions run: its apps, models and folders, and what runs on it. */
export default function LocalRunnersPanel({ desktop, appWorkspace, tab, onTabChange, onClose, onRefresh }: Props) {
  const t = useText()
  const tabPanelId = useId()
  // The initializer runs once per mount, so the panel and its store outlive renders. Later values
  // of `desktop` and `onRefresh` don't reach it, and a changed workspace is passed on by the
  // effect below.
  const [panel] = useState(() => createRunnerPanel(desktop, appWorkspace, onRefresh))
  const state = useStore(panel.state)
  // The stack starts with this panel as its one entry. The provider can change it, and an empty
  // stack is the sign to close.
  const [stack, setStack] = useState<readonly PanelStackEntry[]>([
    { type: 'desktop-local-runners', id: 'local-runners' },
  ])
  const { localExecution, codexRuntime, tools, runnerCatalog, busyKey, errorText, autoConnectText } = state

  const workspaceId = appWorkspace?.id
  const enterWorkspace = useEffectEvent(() => panel.enterWorkspace(appWorkspace))
  // Runs on mount and whenever the id changes. A new workspace object with the same id doesn't
  // enter again, and the effect event reads the latest object without being a dependency.
  useEffect(() => enterWorkspace(), [workspaceId])
  usePanelTimers(panel, localExecution.active, workspaceId)

  const isClosing = stack.length === 0
  // Being an effect event, a new `onClose` function from the parent doesn't restart the timer.
  const close = useEffectEvent(onClose)
  useEffect(() => {
    if (!isClosing) return
    // If the stack is filled again or the panel unmounts within the delay, the cleanup cancels the
    // timer and `onClose` isn't called.
    const timer = setTimeout(() => close(), LEAVE_MS)
    return () => clearTimeout(timer)
  }, [isClosing])

  const groups = groupReadyModelsByProvider(runnerCatalog)
  // The sort comes before the cut, so an interrupted run isn't dropped in favour of others when
  // there are more than five.
  const recentRuns = sortRunsInterruptedFirst(localExecution.executions).slice(0, MOST_RUNS)
  const modelOptions = runnerModelOptions({
    catalog: runnerCatalog,
    runtime: codexRuntime,
    tools,
    busy: busyKey,
    onLogin: panel.signIn,
    t,
  })
  const selection = selectedModelValue(localExecution.settings)
  // A selection missing from the options is shown without what stands before its first colon:
  // `a:b:c` becomes `b:c`. With no colon, `indexOf` gives -1, the slice starts at 0 and the whole
  // text stays. An empty result makes the header ask for a model.
  const model =
    modelOptions.find(({ value }) => value === selection)?.label ?? selection.slice(selection.indexOf(':') + 1)
  const isRefreshing = busyKey === 'refresh'

  // The callout has room for one message, so an error displaces the auto-connect text and also
  // changes the tone and role from `status` to `alert`.
  return createPortal(
    <PanelStackProvider stack={stack} onStackChange={setStack}>
      <StackedPanelHost
        width={720}
        bodyClassName=""
        resolveTitle={() => t('desktop.localRunners.panel.title')}
        renderHeaderMeta={() => (
          <span className="flex min-w-0 items-center gap-2 text-xs text-muted">
            <HealthDot health={localExecutionHealthDot(codexRuntime, localExecution, tools)} />
            <span className="max-w-60 truncate max-sm:hidden">
              {model || t('desktop.localRunners.execution.chooseModel')}
            </span>
          </span>
        )}
        renderHeaderActions={() => (
          <IconButton
            icon={isRefreshing ? <Spinner /> : <RefreshCw />}
            label={t('desktop.localRunners.panel.refreshStatus')}
            tooltip={t('desktop.localRunners.panel.refresh')}
            tooltipPosition="bottom"
            disabled={isRefreshing}
            onClick={() => void panel.reload()}
          />
        )}
        renderContent={() => (
          <>
            {(errorText ?? autoConnectText) && (
              <div className="px-5 pt-4">
                <Callout tone={errorText ? 'error' : 'accent'} role={errorText ? 'alert' : 'status'}>
                  {errorText ?? autoConnectText}
                </Callout>
              </div>
            )}
            <LocalRunnersTabs
              tabs={tabsOf(state, groups, recentRuns)}
              activeTab={tab}
              panelId={tabPanelId}
              onChange={onTabChange}
            />
            <TabPanel id={tabPanelId} current={tab} className="grid gap-4 px-5 py-4">
              <p className="text-xs leading-4 text-faint">{t(`desktop.localRunners.tabs.${tab}Hint`)}</p>
              <TabContent
                tab={tab}
                panel={panel}
                state={state}
                groups={groups}
                recentRuns={recentRuns}
                modelOptions={modelOptions}
              />
            </TabPanel>
          </>
        )}
      />
      <AnythingLlmConnectModal
        isOpen={state.isAnythingLlmOpen}
        busy={busyKey === 'login-anythingllm'}
        onClose={() => panel.change({ isAnythingLlmOpen: false })}
        onSubmit={panel.connectAnythingLlm}
      />
    </PanelStackProvider>,
    document.body,
  )
}
