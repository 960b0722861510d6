import { spawn, type ChildProcess } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { chromium, type Browser, type Locator, type Page } from 'playwright-core'
import { inject, TestRunner } from 'vitest'
import { SEED_PASSWORD, type PEOPLE } from '../../cloud/seed/ids.ts'
import { startCloud, type RunningCloud } from '../../cloud/server/server.ts'
import type { CloudSignInReply } from '../../main/services/cloud/records.ts'
import { removeFolder } from './remove-folder.ts'
import { checkAccessibility, PICTURES, takePicture } from './pictures.ts'

export type Language = 'en' | 'fr'

/** Whose account speaks which language. */
export const SPEAKERS = { en: 'ada', fr: 'lea' } as const

interface Options {
  language?: Language
  /** Who of the seed is signed in from the start. */
  as?: keyof typeof PEOPLE
  scenario?: string
  /** For the browser that shows the window, such as a microphone that only sounds like one. */
  args?: readonly string[]
  /** More of the environment, such as a PATH with scripted tools. */
  env?: Record<string, string>
}

/** Measurements run outside the test runner and name the build themselves. */
const isMeasuring = () => process.env['QUILLON_BUILD'] !== undefined
/** What is measured is what people at a desktop see: a browser without a screen takes itself for a phone. */
const MOUSE = '--blink-settings=primaryHoverType=2,availableHoverTypes=2,primaryPointerType=4,availablePointerTypes=4'
/** Many programs share the processor, and none runs for long: work beside the page's own only takes from the others. */
const MODEST = '--js-flags=--single-threaded --no-opt'
const buildFolder = () => process.env['QUILLON_BUILD'] ?? inject('build')

/** What turns for ever would ask for a new picture sixty times a second, in every program at once. */
function turnOnce() {
  const once = new CSSStyleSheet()
  once.replaceSync('*, ::before, ::after { animation-iteration-count: 1 !important }')
  document.adoptedStyleSheets.push(once)
}

/** Everything that moves still does, and says when it has ended, but nobody waits for it. Outlives a reload. */
async function hurryMotion(page: Page) {
  await page.addInitScript(turnOnce)
  await page.evaluate(turnOnce)
  const tools = await page.context().newCDPSession(page)
  await tools.send('Animation.enable')
  await tools.send('Animation.setPlaybackRate', { playbackRate: 50 })
}

/**
 * Whoever presses a button has come to it from elsewhere. Here the pointer rests where the last press was, and what
 * has just come to stand there takes no press: a hand that rests there has not meant it.
 */
function comeFromElsewhere(page: Page) {
  const locators = Object.getPrototypeOf(page.locator('body')) as Locator & { comesFromElsewhere?: true }
  if (locators.comesFromElsewhere) return
  const { click } = locators
  locators.comesFromElsewhere = true
  locators.click = async function press(this: Locator, ...options) {
    await this.page()
      .evaluate(() => dispatchEvent(new PointerEvent('pointermove', { clientX: -100 })))
      .catch(() => {})
    return click.apply(this, options)
  }
}

const until = async <Value>(what: string, look: () => Value | undefined, ms = 20_000): Promise<Value> => {
  const end = Date.now() + ms
  for (;;) {
    const value = look()
    if (value !== undefined) return value
    if (Date.now() > end) throw new Error(`Waited ${ms} ms for ${what}.`)
    await new Promise((done) => setTimeout(done, 25))
  }
}

/** The real program on data, ports and a cloud of its own, as a person at this computer would have it. */
export class Program {
  readonly language: Language
  readonly cloud: RunningCloud
  /** Home and data folder in one; gone after `dispose`. */
  readonly home = mkdtempSync(path.join(os.tmpdir(), 'quillon-journey-'))
  page!: Page
  output = ''
  private readonly env: Record<string, string>
  private child?: ChildProcess
  private browser?: Browser

  private constructor(cloud: RunningCloud, { language = 'en', env = {} }: Options) {
    this.cloud = cloud
    this.language = language
    this.env = env
    mkdirSync(this.dataFolder, { recursive: true })
    writeFileSync(this.dataFile('settings.json'), JSON.stringify({ apiUrl: cloud.url }))
  }

  static async start(options: Options = {}) {
    const webRoot = path.join(buildFolder(), 'web')
    const cloud = await startCloud({ webRoot, ...(options.scenario ? { scenario: options.scenario } : {}) })
    const program = new Program(cloud, options)
    if (options.as) await program.rememberSession(options.as)
    await program.open(...(options.args ?? []))
    if (options.as) await program.page.waitForURL(/#\/o\//)
    return program
  }

  get dataFolder() {
    return path.join(this.home, '.config', 'quillon-desktop-development')
  }
  dataFile(name: string) {
    return path.join(this.dataFolder, name)
  }
  get pid() {
    return this.child?.pid
  }
  hasEnded() {
    return !this.child || this.child.exitCode !== null || this.child.signalCode !== null
  }

  /** Starts the program; after `quit`, on the same data. */
  async open(...args: string[]) {
    const build = buildFolder()
    const portFile = this.dataFile('Chromium/DevToolsActivePort')
    rmSync(portFile, { force: true })
    const before = this.output.length
    const kind = isMeasuring() ? MOUSE : MODEST
    this.child = this.spawnProgram(build, ['--remote-debugging-port=0', kind, ...args])
    const port = await until('the browser', () =>
      this.hasEnded()
        ? this.fail()
        : existsSync(portFile)
          ? readFileSync(portFile, 'utf8').split('\n')[0] || undefined
          : undefined,
    )
    await until('the window', () => (this.output.includes('The window is up', before) ? true : undefined))
    this.browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`)
    this.page = this.browser.contexts()[0]!.pages()[0]!
    this.page.setDefaultTimeout(30_000)
    if (!isMeasuring()) await hurryMotion(this.page)
    comeFromElsewhere(this.page)
    return this.page
  }

  /** As if somebody had signed in the day before: most journeys begin at the workspace. */
  private async rememberSession(as: keyof typeof PEOPLE) {
    const reply = await fetch(`${this.cloud.url}/auth/login`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ email: `${as}@acme.test`, password: SEED_PASSWORD }),
    })
    const { access_token: accessToken, csrfToken, user } = (await reply.json()) as CloudSignInReply
    const session = { apiUrl: this.cloud.url, accessToken, csrfToken, user }
    // The program encrypts what it finds in the clear.
    const payload = Buffer.from(JSON.stringify(session)).toString('base64')
    writeFileSync(
      this.dataFile('cloud-session.v1.json'),
      JSON.stringify({ version: 1, encoding: 'plain-base64', payload }),
    )
  }

  /** Signs in past the form, and waits for the workspace. */
  async signIn(as: keyof typeof PEOPLE) {
    await this.page.evaluate((credentials) => window.quillon!.session.login(credentials), {
      email: `${as}@acme.test`,
      password: SEED_PASSWORD,
    })
    await this.page.reload()
    await this.page.waitForURL(/#\/o\//)
  }

  goTo(address: string) {
    return this.page.evaluate((hash) => void (location.hash = hash), address)
  }

  /** A second start on the same data, as a double click on the icon would make it. */
  spawnProgram(build = buildFolder(), args: string[] = []) {
    const child = spawn(
      process.execPath,
      ['--import', path.join(build, 'runtime', 'register.js'), path.join(build, 'main', 'main.js'), ...args],
      {
        stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
        env: {
          PATH: [this.hideTools(), process.env['PATH']].join(path.delimiter),
          SHELL: '/bin/sh',
          QUILLON_BROWSER: process.env['QUILLON_BROWSER'] ?? 'chromium',
          HOME: this.home,
          XDG_CONFIG_HOME: path.join(this.home, '.config'),
          LANG: this.language === 'fr' ? 'fr_FR.UTF-8' : 'en_US.UTF-8',
          LANGUAGE: this.language,
          ...this.env,
        },
      },
    )
    for (const stream of [child.stdout, child.stderr])
      stream?.setEncoding('utf8').on('data', (text: string) => (this.output += text))
    return child
  }

  /** The program opens the sign-ins of coding agents that it finds: it must not find those of whoever runs the tests. */
  private hideTools() {
    const folder = path.join(this.home, 'no-tools')
    // A second start finds them in use.
    if (existsSync(folder)) return folder
    mkdirSync(folder)
    for (const name of ['codex', 'claude', 'cursor-agent', 'cursor'])
      writeFileSync(path.join(folder, name), '#!/bin/sh\nexit 1\n', { mode: 0o755 })
    return folder
  }

  private fail(): never {
    throw new Error(`The program ended before its window was up.\n${this.output}`)
  }

  /** Keeps a picture of the screen and fails on what people could not read or reach. */
  async look(name: string, part?: string) {
    await takePicture(this.page, `${name}-${this.language}`)
    await checkAccessibility(this.page, name, part)
  }

  /** As when whoever started the program dies: nobody is left who could end it. */
  abandon() {
    this.child?.disconnect()
  }

  async quit() {
    if (!this.hasEnded()) {
      const ended = new Promise((done) => this.child?.once('exit', done))
      this.child?.kill('SIGTERM')
      await ended
    }
    await this.browser?.close().catch(() => {})
  }

  /** What a failed journey saw last says more than its error. */
  private async keepLastMoment() {
    const journey = TestRunner.getCurrentTest()
    if (journey?.result?.state !== 'fail' || this.hasEnded()) return
    const name = journey.name.replace(/[^\p{L}\d]+/gu, '-').slice(0, 80)
    // The page may be what failed.
    await this.page.screenshot({ path: path.join(PICTURES, `failed-${name}.png`), timeout: 5000 }).catch(() => {})
  }

  async dispose() {
    await this.keepLastMoment()
    await this.quit()
    await this.cloud.close()
    await removeFolder(this.home)
  }
}
