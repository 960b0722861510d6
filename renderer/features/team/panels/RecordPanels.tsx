import { useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import { PanelStackProvider } from '../../../contexts/panel-stack.tsx'
import { useText } from '../../../core/i18n.ts'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import { RegisteredPanelHost } from '../../../shell/panels/PanelHost.tsx'
import type { TeamPanel } from '../data/use-panel.ts'

interface Props {
  panel: TeamPanel
  agents: readonly Agent[]
}

/** An agent, or the memory of the workspace. What is opened from there lies above it, and goes with it. */
export function RecordPanels({ panel: { panel, close }, agents }: Props) {
  const agent = panel?.kind === 'agent' ? agents.find(({ id, userId }) => id === panel.id || userId === panel.id) : null
  const t = useText()
  // With a title, so that it is named when it takes the focus.
  const root: PanelStackEntry | null = agent
    ? { type: 'agent-detail', id: agent.id, title: agent.name }
    : panel?.kind === 'memory'
      ? { type: 'memory-inbox', id: 'workspace-memory', title: t('memory.review.workspaceTitle') }
      : null
  const [above, setAbove] = useState<{ root: string; entries: readonly PanelStackEntry[] }>({ root: '', entries: [] })
  const stack = root ? [root, ...(above.root === root.id ? above.entries : [])] : []
  return (
    <PanelStackProvider
      stack={stack}
      onStackChange={([first, ...entries]) => {
        if (root && first?.id === root.id) setAbove({ root: root.id, entries })
        else return close()
      }}
    >
      <RegisteredPanelHost />
    </PanelStackProvider>
  )
}
