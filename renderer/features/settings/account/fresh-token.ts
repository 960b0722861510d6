import {
  createApiToken,
  listApiTokens,
  revokeApiToken,
  type ApiToken,
  type ApiTokenScope,
} from '../../../api/api-tokens.ts'
import { personEra, registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore } from '../../../core/store.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'

/**
 * The value of a new token shows only once. It stays here, in memory alone, until it was copied or given up: a step
 * back, another section or another screen must not lose it.
 */
export const freshToken = createStore<{ name: string; secret: string } | null>(null)
registerSignOutReset(() => freshToken.set(null))

interface Wanted {
  name: string
  scopes: ApiTokenScope[]
  expiresAt: string | null
}

const make = ({ name, scopes, expiresAt }: Wanted) =>
  makeOnce<ApiToken & { secret?: string }>(['api-token', name], () => createApiToken(name, scopes, expiresAt), {
    list: listApiTokens,
    isIt: (token) => token.name === name && !token.revokedAt,
  })

const TRIES = 2

export async function makeToken(wanted: Wanted) {
  const era = personEra()
  for (let tries = 0; tries < TRIES; tries++) {
    // oxlint-disable-next-line no-await-in-loop -- another one is made only where the value of the first got lost
    const { id, secret } = await make(wanted)
    if (secret) {
      // Its person may have signed out meanwhile: the value is for nobody else.
      if (era === personEra()) freshToken.set({ name: wanted.name, secret })
      return
    }
    // Nobody can ever use it.
    // oxlint-disable-next-line no-await-in-loop
    await revokeApiToken(id)
  }
  throw new Error('No answer brought the value of a token.')
}
