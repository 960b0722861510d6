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

export async function makeToken(wanted: Wanted) {
  const era = personEra()
  let made = await make(wanted)
  if (!made.secret) {
    // Its value got lost with the answer: nobody can ever use it, and another one takes its place.
    await revokeApiToken(made.id)
    made = await make(wanted)
  }
  const { secret } = made
  if (!secret) throw new Error('A token without its value.')
  // Its person may have signed out meanwhile: the value is for nobody else.
  if (era === personEra()) freshToken.set({ name: wanted.name, secret })
}
