/*
 * Checks what the desktop program does around its page: streams that end with their reader, files
 * it won't hand out, and the way back from the background. The first test runs against a small
 * server whose open answers can be counted, so a connection that outlives its reader is seen from
 * the other side. The last one replaces the desktop's commands by scripts, and its steps build on
 * each other up to the end of the program.
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync } from 'node:fs'
import type { ServerResponse } from 'node:http'
import path from 'node:path'
import { pathToFileURL } from 'node:url'
import { afterEach, expect, it, vi } from 'vitest'
import { WORKSPACE } from '../../cloud/seed/ids.ts'
import { DesktopTools } from '../support/desktop-tools.ts'
import { processesWith } from '../support/processes.ts'
import { Program } from '../support/program.ts'
import { startSmallCloud } from '../support/small-cloud.ts'

let program: Program | undefined
afterEach(async () => {
  await program?.dispose()
  program = undefined
})

/** A cloud whose answers are event streams that stay open; the test writes the events. */
async function streamingCloud() {
  const open = new Set<ServerResponse>()
  const cloud = await startSmallCloud((request, response) => {
    // The page has questions of its own, whenever it starts.
    if (request.url !== '/ai/events') return response.writeHead(404).end()
    open.add(response)
    response.once('close', () => open.delete(response))
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    // Node holds the headers back until the first write; sent now, they let the page have its
    // stream before there is an event.
    response.flushHeaders()
  })
  return { ...cloud, open }
}

it('shows events one by one, and ends a stream with its reader or its page', async () => {
  const { url, open, close } = await streamingCloud()
  program = await Program.start()
  const { page } = program
  await page.evaluate((apiUrl) => window.quillon!.session.login({ apiUrl, email: 'u', password: 'p' }), url)
  const seen = () => page.evaluate(() => (window as unknown as { seen: number }).seen)
  /** Each event is sent only once the page has seen the one before it. */
  const readThree = async () => {
    await page.evaluate(() => {
      let count = 0
      const { abort } = window.quillon!.api.stream(
        { path: '/ai/events' },
        { onHead() {}, onChunk: () => Object.assign(window, { seen: ++count }), onEnd() {} },
      )
      // Kept on `window` because each evaluate is a call of its own: `seen` is read and
      // `endStream` is called from later ones. Events are written only after this, so the 0 can't
      // overwrite a count.
      Object.assign(window, { seen: 0, endStream: abort })
    })
    for (const count of [1, 2, 3]) {
      // Waits for exactly one connection before writing. The page counts chunks, not events, and
      // two events sent together might arrive as one.
      await vi.waitFor(() => expect(open.size).toBe(1), 10_000)
      for (const response of open) response.write(`data: ${count}\n\n`)
      await vi.waitFor(async () => expect(await seen()).toBe(count), 10_000)
    }
  }
  const isClosed = () => vi.waitFor(() => expect(open.size).toBe(0), 3000)
  await readThree()
  await page.evaluate(() => (window as unknown as { endStream(): void }).endStream())
  await isClosed()
  await readThree()
  // Nobody calls abort this time: the page goes away, and that alone has to end the stream.
  await page.reload()
  await isClosed()
  close()
})

it("reads no file of the computer's that is not its own", async () => {
  program = await Program.start()
  const answers = await program.page.evaluate(
    (file) => {
      const read = (url: string) =>
        fetch(url).then(
          ({ ok }) => ok,
          () => false,
        )
      // The page's own script is the cross-check: if it failed too, the refusal would prove
      // nothing about the settings file.
      return Promise.all([read(file), read(document.querySelector<HTMLScriptElement>('script[src]')!.src)])
    },
    pathToFileURL(program.dataFile('settings.json')).href,
  )
  expect(answers).toEqual([false, true])
})

it('comes back from the background, by a second start and by a notification, and leaves nothing behind', async () => {
  const tools = new DesktopTools()
  program = await Program.start({ env: tools.env, as: 'ada' })
  const { page } = program
  const repository = path.join(program.home, 'atlas')
  mkdirSync(repository)
  execFileSync('git', ['init', '--quiet', repository])
  tools.script('zenity', `echo "${repository}"`)
  // Prints the action as the real command does when the notification is clicked, so the click
  // comes without a hand.
  tools.script('notify-send', 'echo default')

  const browser = await page.context().newCDPSession(page)
  const windowState = async () => (await browser.send('Browser.getWindowForTarget')).bounds.windowState
  await page.evaluate(() => window.quillon!.windowControls.minimize())
  await expect.poll(windowState).toBe('minimized')
  const second = program.spawnProgram()
  expect(await new Promise((done) => second.once('exit', done))).toBe(0)
  await expect.poll(windowState).toBe('normal')

  const notified = await page.evaluate(async (workspaceId) => {
    const { api, delegation } = window.quillon!
    const { bodyBase64 } = await api.fetch({ path: '/orgs/acme/workspaces/default/delegation/count' })
    const { items } = JSON.parse(atob(bodyBase64!)) as { items: { id: string }[] }
    window.dispatchEvent(new Event('blur'))
    // Listens before notifying, since the scripted click comes at once. The promise is awaited
    // only when the status is `shown`; with no notification it might stay open forever.
    const opened = new Promise<string>((done) => delegation.onOpen(({ path: to }) => done(to)))
    const { status } = await delegation.notify({ workspaceId, itemIds: [items[0]!.id] })
    return { status, id: items[0]!.id, opened: status === 'shown' && (await opened) }
  }, WORKSPACE)
  expect(notified).toMatchObject({
    status: 'shown',
    opened: `/o/acme/w/default/delegation?item=${encodeURIComponent(notified.id)}`,
  })
  expect(tools.calls('notify-send')).toHaveLength(1)

  // The number of the test process makes this command line unlike that of another run, so
  // `processesWith` can tell them apart.
  const marker = `sleep 98765.${process.pid}`
  await page.evaluate(async (command) => {
    await window.quillon!.repos.add()
    await window.quillon!.processes.run({ command })
  }, marker)
  // The command has to be running before the program is ended; otherwise the empty list below
  // would say nothing.
  await expect.poll(() => processesWith(marker).length).toBeGreaterThan(0)
  process.kill(program.pid!, 'SIGTERM')
  await program.quit()
  expect(processesWith(marker)).toEqual([])
  expect(program.output).not.toContain('failed')
})
