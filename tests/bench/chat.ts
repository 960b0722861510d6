/*
 * Measures the chat on the large scenario, in three stages that build on each other. First the
 * whole history of one conversation is loaded, and the page is resized and scrolled with a slowed
 * processor. Then two conversations are opened in turn at full speed. At last messages pour into
 * the one that is not open, while the requests of the page are counted at the server.
 */
import { subscribe } from 'node:diagnostics_channel'
import type { IncomingMessage } from 'node:http'
import type { Page } from 'playwright-core'
import { conversations, messagesOf, post } from '../../cloud/chat/chat.ts'
import { PEOPLE } from '../../cloud/seed/ids.ts'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'

const SLOWED = 4
const SECONDS = 5

/** How many frames a second the page draws while somebody scrolls up through the messages. */
const scroll = (page: Page) =>
  page.getByTestId('app-chat-scroll').evaluate(async (list) => {
    const start = performance.now()
    let frames = 0
    while (performance.now() - start < 2000) {
      // At 60 frames a second this covers 7,200 pixels in the two seconds, so the list needs that
      // much room above.
      list.scrollTop -= 60
      await new Promise(requestAnimationFrame)
      frames++
    }
    // The loop lasts two seconds, so 120 frames give 60 a second.
    return frames / 2
  })

/** From a step of the handle until the page is laid out anew. */
const resize = (page: Page) =>
  page.getByRole('separator', { name: 'Width of the chat' }).evaluate(async (handle: HTMLElement) => {
    const times: number[] = []
    for (let at = 0; at < 12; at++) {
      // Right and left take turns, six times each, so the width swings around its start instead of
      // running into a limit.
      const key = at % 2 ? 'ArrowLeft' : 'ArrowRight'
      const start = performance.now()
      handle.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
      await Promise.resolve()
      // The layout is forced here, so that it counts as part of the step.
      document.querySelector('[data-testid=app-chat-scroll]')!.getBoundingClientRect()
      times.push(performance.now() - start)
      // Two frames pass, so that the painting of this step is over before the next is timed.
      await new Promise(requestAnimationFrame)
      await new Promise(requestAnimationFrame)
    }
    return times
  })

/** From the press on a conversation until its messages are painted. */
const open = (page: Page, name: string) =>
  page
    .getByRole('button', { name: new RegExp(`^#${name}`) })
    .first()
    .evaluate(async (row: HTMLElement) => {
      const list = '[data-testid=app-chat-scroll]'
      // A changed label tells that the other conversation is there. The one to open must therefore
      // not be open already, or the wait would never end.
      const before = document.querySelector(list)!.ariaLabel
      const start = performance.now()
      row.click()
      while (document.querySelector(list)!.ariaLabel === before) await new Promise((done) => setTimeout(done))
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    })

export default {
  name: 'chat',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      const { cloud } = program.cloud
      await program.goTo('/o/acme/w/default/team')
      await page.getByRole('button', { name: 'Open the chat' }).click()
      const general = conversations(cloud).find((row) => row.name === 'general')!
      const list = page.getByTestId('app-chat-scroll')
      await page.getByRole('button', { name: '#general' }).click()
      await list.locator('[data-message]').first().waitFor()
      const count = messagesOf(cloud, general.id).length
      const older = page.getByRole('button', { name: 'Show older messages' })
      while (await older.count()) {
        const before = await list.evaluate(({ scrollHeight }) => scrollHeight)
        await older.click()
        // The list grows when older messages have arrived. Only then is the button looked for
        // again, until there is none.
        while ((await list.evaluate(({ scrollHeight }) => scrollHeight)) === before) await page.waitForTimeout(20)
      }
      // From the middle there is room to scroll up.
      await list.evaluate((element) => (element.scrollTop = element.scrollHeight / 2))
      await page.waitForTimeout(500)
      const debug = await page.context().newCDPSession(page)
      await debug.send('Emulation.setCPUThrottlingRate', { rate: SLOWED })
      const steps = await resize(page)
      const frames = await scroll(page)
      await debug.send('Emulation.setCPUThrottlingRate', { rate: 1 })

      const opened: number[] = []
      // The general conversation is open at this point, so the row begins with the other one. That
      // first opening is left out of the median below.
      for (const name of ['design', 'general', 'design', 'general', 'design']) opened.push(await open(page, name))

      let asked = 0
      // This channel reports requests to servers in this very process, which is where the cloud
      // runs.
      subscribe('http.server.request.start', (message) => {
        const { method, url } = (message as { request: IncomingMessage }).request
        if (method === 'GET' && url?.endsWith('/chat/conversations')) asked++
      })
      // A hundred messages, one about every 50 ms, go to the general conversation while the design
      // one is open. Five list requests in that time would make one a second.
      for (let at = 0; at < SECONDS * 20; at++) {
        post(cloud, { conversationId: general.id, senderUserId: PEOPLE.marc, contentText: `Quick ${at}` })
        await page.waitForTimeout(50)
      }
      return [
        { what: `frames a second in ${count} messages, processor slowed ${SLOWED} times`, value: frames, unit: '' },
        { what: 'a step of the resize handle there', value: median(steps), unit: 'ms', bar: 16 },
        { what: 'a conversation seen before', value: median(opened.slice(1)), unit: 'ms', bar: 50, isPainted: true },
        { what: 'list requests a second at 20 messages a second elsewhere', value: asked / SECONDS, unit: '', bar: 1 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
