import { createApiToken, listApiTokens, revokeApiToken, type ApiTokenScope } from '../../../api/api-tokens.ts'
import { personEra, registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore } from '../../../core/store.ts'

/**
 * The value of a new token shows only once. It stays here, in memory alone, until it was copied or given up: a step
 * back, another section or another screen must not lose it.
 */
export const freshToken = createStore<{ name: string; secret: string } | null>(null)

interface Wanted {
  name: string
  scopes: ApiTokenScope[]
  expiresAt: string | null
}

/** The tokens of that name from before an attempt whose answer got lost: what came since is nobody's. */
let before: { name: string; ids: string[] } | null = null

registerSignOutReset(() => {
  freshToken.set(null)
  before = null
})

const idsOf = async (name: string) => (await listApiTokens()).filter((token) => token.name === name).map(({ id }) => id)

export async function makeToken({ name, scopes, expiresAt }: Wanted) {
  const era = personEra()
  const known = await idsOf(name)
  if (before?.name === name)
    await Promise.all(known.filter((id) => !before?.ids.includes(id)).map((id) => revokeApiToken(id)))
  else before = { name, ids: known }
  const { secret } = await createApiToken(name, scopes, expiresAt)
  // Its person may have signed out meanwhile: the value is for nobody else.
  if (era !== personEra()) return
  before = null
  freshToken.set({ name, secret })
}
