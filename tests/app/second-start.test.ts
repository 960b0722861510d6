/*
 * Starts further copies of the program on one data folder and checks that a single one stays, that
 * a new start during shutdown waits its turn, and that a lock which cannot be made is reported as
 * such. Before each test the program is started once and quit, which leaves its cloud and data
 * folder ready for the copies.
 */
import { rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { projects } from '../../cloud/projects/projects.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
beforeEach(async () => {
  // The other one is started by a script that does not end it.
  program = await Program.start({ env: { QUILLON_BROWSER: 'chromium' } })
  await program.quit()
})
afterEach(() => program.dispose())

/**
 * Listen right after spawning: the exit event fires once, and a listener added later would wait
 * forever.
 */
const ended = (child: ReturnType<Program['spawnProgram']>) =>
  new Promise<number | null>((done) => child.once('exit', (code) => done(code)))

it('leaves one of several programs that start at once, also after a crash', async () => {
  for (let round = 0; round < 4; round++) {
    // What a killed program leaves behind.
    if (round % 2) writeFileSync(program.dataFile('instance.lock'), '1234567 1')
    // Output gathers over all rounds, so only what follows this point may count as this round's
    // window.
    const before = program.output.length
    const children = [1, 2, 3, 4].map(() => program.spawnProgram())
    const codes = children.map(ended)
    await expect.poll(() => program.output.slice(before), { timeout: 30_000 }).toContain('The window is up')
    // A process that ended has either an exit code or a signal; both are null only while it runs.
    const alive = () => children.filter(({ exitCode, signalCode }) => exitCode === null && signalCode === null)
    await expect.poll(() => alive().length, { timeout: 10_000 }).toBe(1)
    alive()[0]!.kill('SIGTERM')
    // The three that gave way and the one told to stop all have to end with 0. A process killed
    // outright by the signal would give null.
    expect(await Promise.all(codes)).toEqual([0, 0, 0, 0])
  }
})

it('opens again, with what was half-typed, for whoever starts it while it is still ending', async () => {
  const say = textsIn('en')
  const { cloud } = program.cloud
  const { id } = projects(cloud).find(({ name }) => name === 'Website relaunch')!
  const openProject = () => program.goTo(`/o/acme/w/default/projects/${id}`)
  const page = await program.open()
  await program.signIn('ada')
  await openProject()
  const addCard = page.getByRole('button', { name: say('card.addCard') }).first()
  await addCard.click()
  await page.keyboard.type('Half a ti')
  // Quitting waits for the cloud to take it.
  cloud.faults.add({ method: 'PATCH', path: '/auth/me/preferences', kind: 'hang' })
  // The request is deliberately not awaited: the cloud never answers it, and it must still be open
  // when the signal arrives.
  await page.evaluate(() => {
    const body = { kind: 'text', text: '{}' } as const
    void window.quillon!.api.fetch({ path: '/auth/me/preferences', method: 'PATCH', body })
  })
  process.kill(program.pid!, 'SIGTERM')

  // Opened while the first process is still shutting down, so the output must mention the wait and
  // the draft must reach the new window.
  const opened = await program.open()
  expect(program.output).toContain('still ending')
  await opened.waitForURL(/#\/o\//)
  await openProject()
  await expect.poll(() => opened.getByLabel(say('card.titlePlaceholder')).inputValue()).toBe('Half a ti')
})

it('says what is wrong when it is no other program', async () => {
  rmSync(program.dataFolder, { recursive: true })
  // Nobody can make a file there, whoever runs the tests.
  symlinkSync('/proc', program.dataFolder)
  // The exit code is 1, unlike the 0 of a copy that gives way, and the message has to name the
  // lock file and the system's error code.
  expect(await ended(program.spawnProgram())).toBe(1)
  expect(program.output).toMatch(/Error: E\w+: .*instance\.lock/)
  expect(program.output).not.toContain('running already')
})
