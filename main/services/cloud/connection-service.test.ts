/*
 * Runs the connection service against a local cloud server and checks what its callers get to see,
 * from signing in to relayed calls. All tests share one server: its faults are cleared before each
 * test, but nothing resets its accounts, so a name given in one test is still there in the next.
 * Races are staged by replacing a method of the client or the session store for one call and
 * letting something else happen in the middle of it.
 */
import { readFileSync, statSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { accounts, sessions as cloudSessions } from '../../../cloud/server/accounts.ts'
import { FRENCH_WORKSPACE, PEOPLE, SEED_TOTP_SECRET, WORKSPACE } from '../../../cloud/seed/ids.ts'
import { startCloud, type RunningCloud } from '../../../cloud/server/server.ts'
import { totp } from '../../../cloud/people/totp.ts'
import { connectTo } from '../../../tests/support/cloud-connection.ts'
import { describeSession } from './records.ts'

let server: RunningCloud
beforeAll(async () => {
  server = await startCloud()
})
afterAll(() => server.close())
beforeEach(() => server.cloud.faults.clear())

describe('signing in', () => {
  it('with a password, into a file that tells nothing', async () => {
    const { cloud, folder, sessions, signIn } = connectTo(server.url)
    expect(await cloud.getSession()).toMatchObject({
      user: null,
      apiUrl: server.url,
      connection: { phase: 'signed_out' },
    })
    expect(await signIn()).toMatchObject({ user: { id: PEOPLE.ada }, connection: { phase: 'connected' } })
    const file = path.join(folder, 'cloud-session.v1.json')
    // The mask drops the file type bits and leaves the permissions: reading and writing for the
    // owner, nothing for others.
    expect(statSync(file).mode & 0o777).toBe(0o600)
    const { payload } = JSON.parse(readFileSync(file, 'utf8')) as { payload: string }
    // Read as latin1, each byte becomes one character, so readable text among the encrypted bytes
    // would be found.
    expect(Buffer.from(payload, 'base64').toString('latin1')).not.toMatch(/ada@|accessToken/)
    const summary = JSON.stringify(describeSession(await sessions.load()))
    expect(summary).toContain(PEOPLE.ada)
    expect(summary).not.toContain((await cloud.getAuthContext()).accessToken)
    expect(await cloud.logout()).toMatchObject({ user: null, connection: { phase: 'signed_out' } })
    await expect(cloud.getAuthContext()).rejects.toThrow('Quillon session required.')
  })

  it('with a second factor, whose wrong code leaves the step as it is', async () => {
    const { cloud, signIn } = connectTo(server.url)
    const waiting = { user: null, pendingTwoFactor: { email: 'iris@acme.test' }, connection: { phase: 'requires_2fa' } }
    expect(await signIn('iris')).toMatchObject(waiting)
    // The page says what the code means, in the reader's language.
    await expect(cloud.completeTwoFactor({ code: '000000' })).rejects.toThrow('TWO_FACTOR_AUTH_CODE_INVALID')
    // No session is stored yet, so even with refresh the cloud is not asked. The phase follows
    // from the pending step, which a refused code leaves in place.
    expect(await cloud.getSession({ refresh: true })).toMatchObject(waiting)
    const session = await cloud.completeTwoFactor({ code: totp(SEED_TOTP_SECRET) })
    expect(session).toMatchObject({ user: { id: PEOPLE.iris }, connection: { phase: 'connected' } })
    // The field is left out altogether, not set to null.
    expect(session).not.toHaveProperty('pendingTwoFactor')
    // The finished sign-in has used up the step, so this fails before any code is sent.
    await expect(cloud.completeTwoFactor({ code: '1' })).rejects.toThrow('No two-factor authentication is pending.')
  })

  // In the second address localhost is merely the first label of a longer host name, and in the
  // third it is the user name before the @ sign.
  it.each([
    ['https://evil.example', 'This API address is not allowed.'],
    ['http://localhost.evil.example', 'This API address is not allowed.'],
    ['http://localhost@evil.example', 'This API address is not allowed.'],
  ])('never at %s', async (apiUrl, message) => {
    const { cloud } = connectTo(server.url)
    await expect(cloud.login({ apiUrl, email: 'ada@acme.test', password: 'secret' })).rejects.toThrow(message)
  })

  it('of another account ends first what the last one runs on this computer', async () => {
    const { cloud, sessions, signIn } = connectTo(server.url)
    const openMeanwhile: unknown[] = []
    // Notes which session is stored at the moment when the work of the last account is ended.
    cloud.account.endsWith(async () => openMeanwhile.push(await sessions.load()))
    await signIn()
    // Ends the sessions on the cloud's side, so that the next refresh is refused and the session
    // goes without a sign-out.
    for (const { id } of cloudSessions(server.cloud).all()) cloudSessions(server.cloud).remove(id)
    expect((await cloud.getSession({ refresh: true })).user).toBeNull()
    await signIn()
    // The same account came back, so its work was left running.
    expect(openMeanwhile).toEqual([])
    await cloud.logout()
    expect((await signIn('lea')).user?.id).toBe(PEOPLE.lea)
    // One entry means that the work was ended once, and null that lea's session was not stored yet
    // at that time.
    expect(openMeanwhile).toEqual([null])
  })

  it('shows the workspace of whoever was signed in before to nobody else', async () => {
    const { cloud, signIn } = connectTo(server.url)
    await signIn()
    await cloud.selectWorkspace(WORKSPACE)
    expect((await cloud.logout()).selectedWorkspace).toBeNull()
    // Signing out hides the workspace but leaves it in the settings, where the same account finds
    // it again.
    expect((await signIn()).selectedWorkspace?.id).toBe(WORKSPACE)
    // No answer of the cloud is waited for.
    server.cloud.faults.add({ path: '/organizations', kind: 'hang' })
    expect((await signIn('lea')).selectedWorkspace).toBeNull()
    // Lea's sign-in has cleared the stored workspace, so ada no longer finds hers either.
    expect((await signIn()).selectedWorkspace).toBeNull()
    server.cloud.faults.clear()
  })

  it('keeps the workspace that was chosen last, in whatever order the cloud answers', async () => {
    const { cloud, signIn } = connectTo(server.url)
    await signIn()
    // Holds up the list that the first choice waits for, so that the second one can overtake it.
    server.cloud.faults.add({ path: '/organizations', kind: 'delay', delayMs: 200 })
    const first = cloud.selectWorkspace(WORKSPACE)
    await cloud.selectWorkspace(FRENCH_WORKSPACE)
    // The first call carries number 1 while the count stands at 2, so it stores nothing and
    // returns the session with the later choice.
    expect((await first).selectedWorkspace?.id).toBe(FRENCH_WORKSPACE)
  })

  it('never puts two accounts together, however slow the disk and the cloud are', async () => {
    const { cloud, client, sessions, signIn } = connectTo(server.url)
    await signIn()
    await cloud.selectWorkspace(WORKSPACE)
    // Bound before the spy takes its place, or the replacement would call itself.
    const save = sessions.save.bind(sessions)
    let meanwhile: unknown
    vi.spyOn(sessions, 'save').mockImplementationOnce(async (session) => {
      await save(session)
      // The new session is on disk here while the sign-in is still under way. Were the settings
      // written after the session, lea's token would come with ada's workspace.
      meanwhile = (await cloud.getAuthContext()).selectedWorkspace
    })
    await signIn('lea')
    // The variable starts as undefined, so null also shows that the replaced save has run.
    expect(meanwhile).toBeNull()

    const list = client.listWorkspaces.bind(client)
    vi.spyOn(client, 'listWorkspaces').mockImplementationOnce(async (...input) => {
      const found = await list(...input)
      // Ada signs in after lea's list has arrived and before the choice is stored.
      await signIn()
      return found
    })
    // The workspace is in the list, but it was found for lea, and the second look at the session
    // finds ada.
    await expect(cloud.selectWorkspace(WORKSPACE)).rejects.toThrow('Workspace not found.')
    expect((await cloud.getSession()).selectedWorkspace).toBeNull()
  })
})

describe('a refresh', () => {
  it('answers everybody who asks meanwhile', async () => {
    const { cloud, client, signIn } = connectTo(server.url)
    await signIn()
    const fetchMe = vi.spyOn(client, 'fetchMe')
    await Promise.all([1, 2, 3].map(() => cloud.getSession({ refresh: true })))
    // The first question starts the request, and the other two find it under way and wait for the
    // same result.
    expect(fetchMe).toHaveBeenCalledTimes(1)
    await cloud.getSession({ refresh: true })
    // A finished refresh is forgotten, so a later question asks the cloud again.
    expect(fetchMe).toHaveBeenCalledTimes(2)
  })

  it('ahead of the page answers its first question, and only that', async () => {
    const { cloud, client, signIn } = connectTo(server.url)
    // Without a session there is nothing to ask, and nothing is left over that could answer a
    // question after the sign-in.
    await cloud.lookAhead()
    await signIn()
    const fetchMe = vi.spyOn(client, 'fetchMe')
    // Returns when the request is under way, without waiting for the answer.
    await cloud.lookAhead()
    accounts(server.cloud).change(PEOPLE.ada, { name: 'Ada K.' })
    const [first] = await Promise.all([1, 2].map(() => cloud.getSession({ refresh: true })))
    // The name is not checked here, because the request may reach the cloud before or after the
    // change.
    expect(first).toMatchObject({ connection: { phase: 'connected' } })
    expect(fetchMe).toHaveBeenCalledTimes(1)
    // The early answer is used up, so this question goes to the cloud and brings the new name.
    expect(await cloud.getSession({ refresh: true })).toMatchObject({ user: { name: 'Ada K.' } })
    expect(fetchMe).toHaveBeenCalledTimes(2)
  })

  it('keeps the user through a cloud that fails, and ends a session that the cloud refuses', async () => {
    const { cloud, signIn } = connectTo(server.url)
    await signIn()
    server.cloud.faults.add({ path: '/auth/me', kind: 'refuse', status: 503, body: { message: 'Maintenance' } })
    // A 503 says nothing about the session, so the user stays and the cloud's message becomes
    // lastError.
    expect(await cloud.getSession({ refresh: true })).toMatchObject({
      user: { id: PEOPLE.ada },
      connection: { phase: 'offline', lastError: 'Maintenance' },
    })
    accounts(server.cloud).change(PEOPLE.ada, { name: 'Ada L.' })
    const back = await cloud.getSession({ refresh: true })
    expect(back).toMatchObject({ user: { name: 'Ada L.' }, connection: { phase: 'connected' } })
    expect(back.connection).not.toHaveProperty('lastError')
    // The cloud finds its sessions by their access token, so removing this one makes the next
    // request a refusal.
    cloudSessions(server.cloud).remove((await cloud.getAuthContext()).accessToken)
    expect(await cloud.getSession({ refresh: true })).toMatchObject({ user: null, connection: { phase: 'signed_out' } })
  })

  it('keeps the account where the cloud answers something else', async () => {
    const { cloud, signIn } = connectTo(server.url)
    await signIn()
    const kept = { user: { id: PEOPLE.ada } }
    // Both faults let the request succeed with a body that holds no account. That must not count
    // as a refusal, nor put a broken user into the session.
    for (const kind of ['empty', 'reshape'] as const) {
      server.cloud.faults.add({ path: '/auth/me', kind })
      expect(await cloud.getSession({ refresh: true })).toMatchObject({ ...kept, connection: { phase: 'offline' } })
      server.cloud.faults.add({ path: '/auth/me', kind })
      await expect(cloud.setLanguage('en')).rejects.toThrow('did not return an account')
      expect(await cloud.getSession()).toMatchObject(kept)
    }
  })

  it('tells who is signed in although a full disk takes no note of it', async () => {
    const { cloud, sessions, signIn } = connectTo(server.url)
    await signIn()
    accounts(server.cloud).change(PEOPLE.ada, { name: 'Ada M.' })
    // The cast reaches the method that writes to the disk, below the store's update.
    const disk = sessions as unknown as { write(): Promise<void> }
    const write = vi.spyOn(disk, 'write').mockRejectedValue(new Error('ENOSPC'))
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    // The answer is read through sessions.load, so the new name comes from what the store still
    // holds after the failed write.
    expect(await cloud.getSession({ refresh: true })).toMatchObject({ user: { name: 'Ada M.' } })
    // Without this the test would also pass if nothing had tried to write.
    expect(write).toHaveBeenCalled()
    vi.restoreAllMocks()
  })

  it('names the cloud of the session again after a sign-in elsewhere failed', async () => {
    const { cloud, signIn } = connectTo(server.url)
    await signIn()
    // The failed attempt leaves its own address and the phase connecting in the connection, while
    // the stored session stays untouched.
    await expect(cloud.login({ apiUrl: 'http://127.0.0.1:1', email: 'a', password: 'p' })).rejects.toThrow()
    const apiUrl = server.url
    expect(await cloud.getSession({ refresh: true })).toMatchObject({
      apiUrl,
      connection: { phase: 'connected', apiUrl },
    })
  })

  it('that began before a change of the account does not undo it', async () => {
    const { cloud, client, signIn } = connectTo(server.url)
    await signIn('marc')
    await cloud.setLanguage('fr')
    const fetchMe = client.fetchMe.bind(client)
    vi.spyOn(client, 'fetchMe').mockImplementationOnce(async (...input) => {
      const old = await fetchMe(...input)
      // The answer already fetched says fr, and the session now says en. The user in the session
      // is no longer the one the refresh began with, so the old answer is dropped.
      await cloud.setLanguage('en')
      return old
    })
    expect(await cloud.getSession({ refresh: true })).toMatchObject({
      language: 'en',
      connection: { phase: 'connected' },
    })
  })

  it.each([200, 401, 503])('answered %i never undoes a sign-in that came meanwhile', async (status) => {
    const { cloud, client, signIn } = connectTo(server.url)
    await signIn()
    // Becomes the function that lets the held request go on, once the replaced fetchMe has been
    // called. Hence the wait for that call further down.
    let answer = () => {}
    const fetchMe = client.fetchMe.bind(client)
    vi.spyOn(client, 'fetchMe').mockImplementationOnce(async (...input) => {
      await new Promise<void>((done) => (answer = done))
      // Added after lea has signed in, so the refusal meets the request that still carries ada's
      // token.
      if (status !== 200) server.cloud.faults.add({ path: '/auth/me', kind: 'refuse', status })
      return fetchMe(...input)
    })
    const refresh = cloud.getSession({ refresh: true })
    await vi.waitFor(() => expect(client.fetchMe).toHaveBeenCalled(), 5000)
    await signIn('lea')
    answer()
    const now = { user: { id: PEOPLE.lea }, connection: { phase: 'connected' } }
    // The token of the refresh is no longer the stored one, so none of the three answers changes
    // anything, and the question from before the change is answered with lea.
    expect(await refresh).toMatchObject(now)
    expect(await cloud.getSession()).toMatchObject(now)
  })
})

it('sends the language alone, so that a new name stays', async () => {
  const { cloud, signIn } = connectTo(server.url)
  await signIn('marc')
  // Changed behind the back of the service, whose stored user still has the old name. Sending the
  // whole account would bring that name back.
  accounts(server.cloud).change(PEOPLE.marc, { name: 'Marc B.', language: 'fr' })
  expect(await cloud.setLanguage('en')).toMatchObject({ language: 'en', user: { name: 'Marc B.', language: 'en' } })
})

it('relays public routes without a session and others only with one', async () => {
  const { cloud, signIn } = connectTo(server.url)
  // The 400 is the cloud's own answer to an empty login, so the call got through without a
  // session.
  expect((await cloud.proxyFetch('/auth/login?x=1', { method: 'POST', body: '{}' })).status).toBe(400)
  // The second path starts like a public one but leads to /auth/me once its dots are resolved.
  for (const path of ['/organizations', '/auth/login/../me', '/invitations'])
    await expect(cloud.proxyFetch(path, {})).rejects.toThrow('Quillon session required.')
  await signIn()
  expect((await cloud.proxyFetch('/organizations', {})).status).toBe(200)
})

it('reads the session for each call without decrypting it each time, and never an old one', async () => {
  const { cloud, sessions, folder, signIn } = connectTo(server.url)
  await signIn()
  const { accessToken } = await cloud.getAuthContext()
  const file = path.join(folder, 'cloud-session.v1.json')
  const first = readFileSync(file)
  await signIn('lea')
  expect((await cloud.getAuthContext()).accessToken).not.toBe(accessToken)
  // Put back by a backup, say: the file is what counts.
  writeFileSync(file, first)
  // The same store has just worked with lea's session, so a copy kept in memory without a look at
  // the file would show up here.
  expect((await sessions.load())?.accessToken).toBe(accessToken)
})
