/*
 * Checks that the one-click permission follows the profile as it is at the click, not as it was
 * when the notice appeared. The mocked API builds its profile from a mutable object; the test
 * waits for the button, changes that object, clicks, and looks at the policy that saveAgent was
 * given.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Agent, AgentChanges } from '../../api/agents.ts'
import type { ToolCatalog, ToolDecision } from '../../../shared/tool-access/records.ts'
import { NotificationProvider } from '../../contexts/notifications.tsx'
import { loadTexts, text } from '../../core/i18n.ts'
import { createSafeToolAccessPolicy } from '../../../shared/tool-access/policy.ts'
import OwnToolsNotice from './OwnToolsNotice.tsx'

// The button is looked up by its translated label, so the texts have to be there first.
await loadTexts('tool-access')

const tool = (id: string) => ({ id, fidelity: 'exact', securitySignature: id, availability: {} })
/**
 * Hoisted because vi.mock is lifted above the rest of the module. It is an object so that the test
 * can change moves between two calls of the API.
 */
const cloud = vi.hoisted(() => ({ moves: 'allow' as ToolDecision }))
const catalog = {
  baselineRevision: 'r1',
  tools: ['move_card', 'terminal.exec'].map(tool),
  capabilities: [],
  runnerContexts: [{ provider: 'codex', fidelity: 'partial', fingerprint: 'f', limitations: [] }],
} as unknown as ToolCatalog
vi.mock('../../api/tool-access.ts', () => ({
  getToolAccessCatalog: async () => catalog,
  listToolAccessProfiles: async () => {
    // Built at each call, so a later call sees the changed decision. The profile knows move_card
    // only and says nothing of terminal.exec.
    const known = { mode: 'custom', decisions: { move_card: cloud.moves }, knownToolIds: ['move_card'] }
    return { profiles: [{ id: 'p', policy: { ...createSafeToolAccessPolicy(catalog), ...known } }] }
  },
}))

it('allows an agent the tools of its app, and nothing that its profile forbids by now', async () => {
  const agent = { id: 'a', executionMode: 'local_desktop', toolAccessProfileId: 'p' } as Agent
  const sent: AgentChanges[] = []
  const saveAgent = async (changesOf: (newest: Agent) => AgentChanges) => {
    sent.push(changesOf(agent))
    return agent
  }
  render(
    <QueryClientProvider client={new QueryClient()}>
      <NotificationProvider>
        <OwnToolsNotice agent={agent} orgSlug="acme" wsSlug="main" canManage saveAgent={saveAgent} />
      </NotificationProvider>
    </QueryClientProvider>,
  )
  const allow = await screen.findByRole('button', { name: text('agent.toolAccess.ownToolsAllow') })
  // Has to come after the button was found: by then the notice has read 'allow', and only a second
  // read can bring the 'deny' expected below.
  cloud.moves = 'deny'
  fireEvent.click(allow)
  await waitFor(() =>
    expect(sent).toMatchObject([{ toolAccessPolicy: { decisions: { move_card: 'deny', 'terminal.exec': 'allow' } } }]),
  )
})
