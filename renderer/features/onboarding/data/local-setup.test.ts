import { expect, it, vi } from 'vitest'
import * as activation from '../../../api/activation.ts'
import { UserFacingError } from '../../../core/errors.ts'
import { createLocalSetup } from './local-setup.ts'

vi.mock('../../../api/activation.ts')
vi.mock('../../../api/projects.ts', () => ({ listWorkspaceProjects: async () => [] }))

it('says that the cloud is out of reach only while it is, and why an action failed until the next one', async () => {
  const known = { desktop: { hosts: [], models: [], connectionCommands: [] } }
  vi.mocked(activation.fetchActivation).mockResolvedValue(known as unknown as activation.Activation)
  const place = { orgSlug: 'acme', wsSlug: 'default', workspaceId: 'w', userId: 'ada' }
  const setup = createLocalSetup(place, null)
  setup.open()
  vi.mocked(activation.fetchActivation).mockRejectedValueOnce(new UserFacingError('Offline.'))
  await setup.poll()
  expect(setup.state.get().error).toBe('Offline.')
  await setup.poll()
  expect(setup.state.get().error).toBe('')

  vi.mocked(activation.connectLocalApp).mockRejectedValueOnce(new UserFacingError('Refused.'))
  await setup.connect('codex')
  await setup.poll()
  expect(setup.state.get().error).toBe('Refused.')
})
