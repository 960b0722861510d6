import { afterAll, beforeAll } from 'vitest'
import type { PEOPLE } from '../../cloud/seed/ids.ts'
import { startCloud, type CloudOptions, type RunningCloud } from '../../cloud/server/server.ts'
import { visit } from './cloud-visitor.ts'

type Client = Awaited<ReturnType<typeof visit>>

/** A cloud for the tests of one file. Its prepared work takes no time. */
export function testCloud(options?: CloudOptions) {
  let server!: RunningCloud
  beforeAll(async () => {
    server = await startCloud(options)
    server.cloud.pace = 0
  })
  afterAll(() => server.close())
  return {
    get server() {
      return server
    },
    /** Calls as somebody of the seed, who signs in with the first call; or as nobody. */
    as(name?: keyof typeof PEOPLE): Client {
      let client: Promise<Client> | undefined
      return async (...call) => (await (client ??= visit(server, name)))(...call)
    },
  }
}
