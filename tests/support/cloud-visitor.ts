import { PEOPLE, SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import type { RunningCloud } from '../../cloud/server/server.ts'

// oxlint-disable-next-line typescript/no-explicit-any -- tests read whatever the cloud answers
type Answer = { status: number; body: any; headers: Headers }

/** A client of the cloud for tests: signed in as somebody of the seed, or as nobody. */
export async function visit(server: Pick<RunningCloud, 'url'>, name?: keyof typeof PEOPLE) {
  let token = ''
  const send = async (method: string, path: string, body?: unknown): Promise<Answer> => {
    const isForm = body instanceof FormData
    const response = await fetch(server.url + path, {
      method,
      redirect: 'manual',
      headers: {
        ...(token ? { authorization: `Bearer ${token}` } : {}),
        ...(isForm || body === undefined ? {} : { 'content-type': 'application/json' }),
      },
      ...(body === undefined ? {} : { body: isForm ? body : JSON.stringify(body) }),
    })
    const text = await response.text()
    const isJson = response.headers.get('content-type')?.includes('json')
    return { status: response.status, body: isJson ? JSON.parse(text) : text, headers: response.headers }
  }
  if (name) {
    const email = `${name}@acme.test`
    token = (await send('POST', '/auth/login', { email, password: SEED_PASSWORD })).body.access_token
  }
  return send
}
