/*
 * Connects the names of session calls to the methods of `CloudSession`. Handlers with input take
 * it from the first argument; sign-in passes on just the two fields it names, so others go no
 * further.
 */
import type { DesktopApiRequest } from '../../../shared/bridge/api.ts'
import type { Handlers } from '../../handlers.ts'
import { assertRecord, assertStringField } from '../input.ts'
import type { CloudSession } from './cloud-session.ts'

export const sessionHandlers = (session: CloudSession): Handlers => ({
  'session.get': () => session.get(),
  'session.login'([input]) {
    const record = assertRecord(input)
    return session.login({
      email: assertStringField(record, 'email'),
      password: assertStringField(record, 'password'),
    })
  },
  'session.logout': () => session.logout(),
  'workspaces.list': () => session.listWorkspaces(),
  'api.fetch': ([input]) => session.relay(assertRecord(input) as unknown as DesktopApiRequest),
})
