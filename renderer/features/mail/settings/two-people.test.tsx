/*
 * Plays out two people changing the same mail settings: one has a screen open while the other
 * changes the stored values behind it. The cloud object stands for the server, and the mocked
 * calls read and write it. Each test renders a part, changes cloud directly, clicks, and then
 * checks that the colleague's change has survived.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { text } from '../../../core/i18n.ts'
import { MailPlaceContext, type MailPlace } from '../place.ts'
import { AgentAccess } from './AgentAccess.tsx'
import { Triage } from './Triage.tsx'

/**
 * Mock factories are lifted above the imports, so the state they use has to be lifted with them.
 */
const cloud = vi.hoisted(() => ({
  project: { projectId: 'p', projectName: 'Shop', enabled: false, monthlyAutomaticCreditLimit: null as number | null },
  grant: { agentId: 'g', name: 'Scout', permissions: ['read'], profileCurrent: false },
}))
/**
 * Hands out a copy of the project, so a later change to cloud leaves the loaded screen outdated.
 */
const policy = () => ({
  mode: 'automatic',
  monthlyAutomaticCreditLimit: 9,
  usage: {},
  projects: [{ ...cloud.project }],
})
vi.mock('../../../api/mail-analysis.ts', () => ({
  getMailAiPolicy: async () => policy(),
  saveProjectMailAiPolicy: async (_org: string, _ws: string, _id: string, terms: object) => {
    // Merges just the terms that were sent: a limit left out of them stays, one sent along
    // overwrites it.
    Object.assign(cloud.project, terms)
    return policy()
  },
  listMailAiJobs: async () => [],
}))
vi.mock('../../../api/mail.ts', () => ({
  listMailAgentGrants: async () => [{ ...cloud.grant }],
  saveMailAgentGrant: async (_org: string, _ws: string, _account: string, _agent: string, permissions: string[]) =>
    Object.assign(cloud.grant, { permissions }),
}))
vi.mock('../view/mailbox.tsx', () => ({ useMailbox: () => ({ accounts: [{ id: 'a' }] }) }))

/**
 * A new client for each render keeps one test's cached answers out of the next.
 */
const show = (part: ReactNode) =>
  render(
    <QueryClientProvider client={new QueryClient()}>
      <MailPlaceContext value={{ orgSlug: 'o', wsSlug: 'w' } as MailPlace}>{part}</MailPlaceContext>
    </QueryClientProvider>,
  )

it('a limit that a colleague has set stays when the project is switched on', async () => {
  show(<Triage />)
  fireEvent.click(await screen.findByText(text('mail.settings.advancedAi')))
  // From here the screen knows a limit of null while the stored one is 5.
  cloud.project.monthlyAutomaticCreditLimit = 5
  fireEvent.click(await screen.findByRole('checkbox', { name: 'Shop' }))
  await vi.waitFor(() => expect(cloud.project).toMatchObject({ enabled: true, monthlyAutomaticCreditLimit: 5 }))
})

it('an access that a colleague has taken back isn’t given again with the tools', async () => {
  show(<AgentAccess accountId="a" takesFocus={false} />)
  const button = await screen.findByRole('button', { name: text('mail.agentLevelReapply') })
  // A new array rather than an emptied one: the copied grant still shares the old array, and the
  // screen must go on showing read.
  cloud.grant.permissions = []
  fireEvent.click(button)
  await screen.findByText(text('mail.agentAccessRevoked', { name: 'Scout' }))
  expect(cloud.grant.permissions).toEqual([])
})
