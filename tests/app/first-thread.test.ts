import { existsSync, readFileSync, statSync } from 'node:fs'
import { afterEach, describe, expect, it } from 'vitest'
import { SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { processesWith } from '../support/processes.ts'
import { Program, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program | undefined
afterEach(async () => {
  await program?.dispose()
  program = undefined
})

describe.each<Language>(['en', 'fr'])('in %s', (language) => {
  it('signs in, sees the seeded workspace, is still signed in after a restart, and signs out', async () => {
    program = await Program.start({ language })
    const say = textsIn(language)
    const signIn = async (password: string) => {
      await program!.page
        .getByLabel(say('auth.login.email'))
        .fill(language === 'fr' ? 'lea@acme.test' : 'ada@acme.test')
      await program!.page.getByLabel(say('auth.login.password')).fill(password)
      await program!.page.getByRole('button', { name: say('auth.login.submit'), exact: true }).click()
    }

    await signIn('wrong')
    await program.page.getByRole('alert').getByText(say('api.auth.invalidCredentials')).waitFor()
    await program.look('sign-in-refused')

    await signIn(SEED_PASSWORD)
    await program.page.getByText('Studio', { exact: true }).waitFor()
    await program.page.getByRole('heading', { level: 1, name: say('sidebar.cockpit'), exact: true }).waitFor()
    await program.look('home')
    const file = program.dataFile('cloud-session.v1.json')
    expect(statSync(file).mode & 0o777).toBe(0o600)
    expect(readFileSync(file, 'utf8')).not.toContain('@acme')

    await program.quit()
    const page = await program.open()
    await page.getByText('Studio', { exact: true }).waitFor()
    await page
      .getByRole('button', { name: say('sidebar.userMenu') })
      .first()
      .click()
    await page.getByRole('menuitem', { name: say('sidebar.logout') }).click()
    await page.getByLabel(say('auth.login.password')).waitFor()
    expect(existsSync(file)).toBe(false)
  })
})

it('brings the first window forward on a second start, and leaves nothing behind when it is killed', async () => {
  program = await Program.start()
  const second = program.spawnProgram()
  expect(await new Promise((done) => second.once('exit', done))).toBe(0)
  expect(program.hasEnded()).toBe(false)

  const profile = program.dataFile('Chromium')
  const browsers = () => processesWith(profile).length
  expect(browsers()).toBeGreaterThan(0)
  process.kill(program.pid!, 'SIGKILL')
  await expect.poll(browsers, { timeout: 10_000 }).toBe(0)
})
