/*
 * Lets every approval fail with a 409 and checks that the notification follows the status that the
 * mocked list reports: one text for `failed`, another for `rejected`.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { NotificationProvider, useNotifications } from '../../../contexts/notifications.tsx'
import { text } from '../../../core/i18n.ts'
import { useProposalAnswers } from './proposal-answers.ts'

/**
 * The mock hands out this very object, so a changed `status` shows in the next listing. It is
 * hoisted because mock factories run before ordinary constants exist.
 */
const cloud = vi.hoisted(() => ({ id: 'asked', status: 'failed' }))
vi.mock('../../../api/missions.ts', () => ({
  listProposals: async () => [cloud],
  approveProposal: () => Promise.reject(Object.assign(new Error('No.'), { status: 409 })),
}))

it('says what became of an approval whose question leaves the screen', async () => {
  const refresh = vi.fn()
  const { result } = renderHook(
    () => ({ ...useProposalAnswers({ orgSlug: 'acme', wsSlug: 'studio' }, refresh), ...useNotifications() }),
    { wrapper: NotificationProvider },
  )
  await act(() => expect(result.current.onApproveProposal('asked')).rejects.toThrow())
  cloud.status = 'rejected'
  await act(() => expect(result.current.onApproveProposal('asked')).rejects.toThrow())
  expect(result.current.notifications.map(({ message }) => message)).toEqual([
    text('api.agents.proposalNotDone'),
    text('aiActivity.notification.proposalDecided'),
  ])
  // Once per attempt: `tellGone` refreshes before it throws the failure on.
  expect(refresh).toHaveBeenCalledTimes(2)
})
