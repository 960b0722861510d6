/*
 * Draws the top bar button for local runs, with a health dot, a count and the panel that it opens.
 * Runners mounts only where a desktop bridge exists, so its hooks can rely on one. It polls the
 * runner status into a store of its own, and dot and count are worked out from that store on each
 * render. Which tab is open lives in the shared openTab store, where null means that the panel is
 * closed.
 */
import { MonitorCog } from 'lucide-react'
import { lazy, Suspense, useEffect, useState } from 'react'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import { useOptionalOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { HealthDot } from '../HealthDot.tsx'
import { openTab, openThisComputer } from '../open-panel.ts'
import { localExecutionHealthDot, waitingMissions } from '../rules/runs.ts'
import { createRunnerStatus } from './runner-status.ts'

/**
 * Loaded when a tab is first opened; until it arrives the Suspense boundary shows nothing.
 */
const LocalRunnersPanel = lazy(() => import('../panel/LocalRunnersPanel.tsx'))

const ACTIVE_MS = 5000
const IDLE_MS = 12_000

function Runners({ desktop }: { desktop: QuillonBridge }) {
  const t = useText()
  const workspace = useOptionalOrgWorkspace()?.currentWorkspace
  // The initializer runs once per mount, which keeps refresh the same function across renders. A
  // new one each time would restart the polling effect below on every render.
  const [{ status, refresh }] = useState(() => createRunnerStatus(desktop))
  const { localExecution, codexRuntime, tools } = useStore(status)
  const tab = useStore(openTab)
  const { active, executions } = localExecution

  useEffect(() => {
    void refresh()
    // When active flips, the effect runs again: it refreshes at once and starts a timer at the new
    // pace, 5 seconds while active and 12 otherwise.
    const timer = setInterval(() => void refresh(), active ? ACTIVE_MS : IDLE_MS)
    return () => clearInterval(timer)
  }, [refresh, active])

  // What is open here is nobody else's who signs in next.
  useEffect(() => () => openTab.set(null), [])

  const running = executions.filter((record) => record.status === 'running').length
  // Running work takes precedence over waiting work, and the two are never added. With 2 running
  // and 3 waiting the badge says 2; with none running it says 3; with neither it is left out.
  const count = running || (waitingMissions(localExecution)?.length ?? 0)
  return (
    <span className="relative inline-flex" data-no-window-drag>
      <IconButton
        icon={<MonitorCog />}
        label={t('desktop.localRunners.panel.title')}
        tooltipPosition="bottom"
        selected={tab !== null}
        aria-expanded={tab !== null}
        onClick={() => openTab.set(tab ? null : 'execution')}
      />
      <HealthDot
        health={localExecutionHealthDot(codexRuntime, localExecution, tools)}
        className="pointer-events-none absolute top-1 right-1"
      />
      {count > 0 && (
        <span className="pointer-events-none absolute -right-0.5 -bottom-0.5 min-w-4 rounded-full bg-press px-1 text-center text-2xs leading-4 font-medium text-ink tabular-nums">
          {count}
        </span>
      )}
      {tab && (
        <Suspense>
          <LocalRunnersPanel
            desktop={desktop}
            appWorkspace={workspace ? { id: workspace.id, name: workspace.name } : null}
            tab={tab}
            onTabChange={openThisComputer}
            onClose={() => openTab.set(null)}
            onRefresh={refresh}
          />
        </Suspense>
      )}
    </span>
  )
}

/** Tells what runs on this computer, and opens the panel that steers it. */
export default function LocalRunnersButton() {
  const desktop = usePlatform()?.desktop
  return desktop ? <Runners desktop={desktop} /> : null
}
