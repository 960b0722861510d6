/*
 * Goes through the plugin settings of a workspace: their panels, an installation that meets
 * failures, two connections made through the system's browser, and a person without the right to
 * install. Panels are opened mostly by address, through one helper that writes the pluginPanel
 * parameter. Failures are injected as faults in the cloud, and the desktop's browser is replaced
 * by a script whose calls can be counted. What was installed is then read from the cloud's own
 * table.
 */
import { afterEach, expect, it } from 'vitest'
import { workspacePlugins } from '../../cloud/people/plugins.ts'
import { DesktopTools } from '../support/desktop-tools.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const say = textsIn('en')
/**
 * An empty panel makes the whole query part empty, while 'github' adds ?pluginPanel=github.
 */
const openPlugins = (panel = '', workspace = 'default') =>
  program.goTo(`/o/acme/w/${workspace}/settings/plugins${panel && `?pluginPanel=${panel}`}`)

it.each<Language>(['en', 'fr'])('shows the plugins and the services of a workspace (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  await openPlugins()
  await page.getByRole('heading', { name: 'Webhooks' }).waitFor()
  await program.look('plugins')
  for (const panel of ['github', 'discord', 'email', 'x', 'config:calendar', 'install:webhooks', 'install:email']) {
    await openPlugins(panel)
    await page.getByRole('dialog').waitFor()
    // The colon is replaced for the name of the picture: 'config:calendar' becomes
    // plugins-config-calendar.
    await program.look(`plugins-${panel.replace(':', '-')}`, '[role=dialog]')
    await page.keyboard.press('Escape')
    // Without this wait the dialog that is still closing could be taken for the next panel.
    await page.getByRole('dialog').waitFor({ state: 'detached' })
  }
})

it('installs a plugin with what was typed, whatever went wrong before', async () => {
  program = await Program.start({ as: 'ada' })
  const { page, cloud } = program
  const { faults } = cloud.cloud
  await openPlugins()
  await page.getByRole('heading', { name: 'File server' }).click()
  const panel = page.getByRole('dialog')
  // The keys are the beginnings of the field labels, from which type() builds its pattern.
  const values = { Host: 'files.acme.test', Port: '2200', Transport: 'ftps', Username: 'ada' }
  const type = async (label: string, value: string) => {
    // Fields open with the focus, so that no password manager fills them in.
    const field = panel.getByLabel(new RegExp(`^${label}`))
    await field.click()
    await field.fill(value)
  }
  for (const [label, value] of Object.entries(values)) await type(label, value)
  const install = panel.getByRole('button', { name: say('plugins.install.installButton') })

  // The answer about the old port must not count for the new one.
  faults.add({ kind: 'delay', delayMs: 600, path: '/orgs/acme/workspaces/default/plugins/file-server/test' })
  // Asks about port 2200, and the answer is held back for 600 ms while the port is changed twice
  // below.
  await panel.getByRole('button', { name: say('plugins.install.testButton') }).click()
  await type('Port', '22a')
  await panel.getByText(say('plugins.install.notANumber')).waitFor()
  expect(await install.isDisabled()).toBe(true)
  await type('Port', '2201')
  // Longer than the 600 ms delay, so the answer about port 2200 has had time to arrive. Checking
  // at once would pass even if it were shown later.
  await page.waitForTimeout(2000)
  expect(await panel.getByText(say('plugins.install.testSuccess')).count()).toBe(0)

  faults.add({ kind: 'refuse', status: 500, path: '/orgs/acme/workspaces/default/plugins/file-server/install' })
  await install.click()
  await page.getByText(say('api.error.serverError')).first().waitFor()
  // A refused installation must leave the panel open with its values, because the next click sends
  // them again without any typing.
  expect(await panel.getByLabel('Username').inputValue()).toBe('ada')
  await install.click()
  await panel.waitFor({ state: 'detached' })
  const row = workspacePlugins(cloud.cloud).find(({ slug }) => slug === 'file-server')
  // The port was typed as text, '2201', and is stored as the number 2201. The passphrase and
  // useTls were not touched, yet they are part of the stored configuration.
  expect(row?.config).toEqual({
    host: 'files.acme.test',
    port: 2201,
    transport: 'ftps',
    username: 'ada',
    passphrase: '',
    useTls: false,
  })

  // Another workspace that can't be read shows nothing of this one.
  faults.add({ kind: 'refuse', status: 500, path: '/orgs/acme/workspaces/atelier/plugins', times: Infinity })
  // The fault has no end, so requests the page repeats by itself fail as well. The file server was
  // just installed in the default workspace, and its heading must not carry over to this one.
  await openPlugins('', 'atelier')
  await page.getByRole('button', { name: say('common.retry') }).waitFor()
  expect(await page.getByRole('heading', { name: 'File server' }).count()).toBe(0)
  await program.look('plugins-failed')
})

it('connects GitHub and Discord in the browser, once each', async () => {
  const tools = new DesktopTools()
  // Takes the place of the system's command for opening addresses: it succeeds without starting a
  // browser, and the calls to it are recorded.
  tools.script('xdg-open', 'true')
  program = await Program.start({ as: 'ada', env: tools.env })
  const { page } = program
  // The count is the total since the start of the test, not since the last step: GitHub makes it
  // 1, the first try with Discord 2 and the second 3. The newest address is returned.
  const opened = async (count: number) => {
    await expect.poll(() => tools.calls('xdg-open').length, { timeout: 10_000 }).toBe(count)
    return tools.calls('xdg-open').at(-1)!
  }
  await openPlugins('github')
  await page.getByRole('button', { name: say('github.workspacePanel.manageButton') }).click()
  expect(await opened(1)).toMatch(/^https:\/\/github\.com\//)
  await page.getByText(say('github.workspacePanel.connectedSuccess')).waitFor()
  expect(await page.getByText(say('github.workspacePanel.connectedSuccess')).count()).toBe(1)

  await openPlugins('discord')
  const connect = page.getByRole('button', { name: say('discord.workspacePanel.connectButton') })
  await connect.click()
  await opened(2)
  await page
    .getByRole('dialog')
    .getByRole('button', { name: say('common.cancel') })
    .click()
  // After a cancelled attempt, connecting again has to open the browser anew, which the third call
  // proves.
  await connect.click()
  // The system's browser has no session of its own: it is led through a sign-in and back.
  const address = await opened(3)
  const signIn = await fetch(address)
  // Picks the link of the sign-in page that names ada's address in its encoded form. In the HTML
  // its ampersands are written as &#38; and have to be turned back before the link can be used.
  const choice = /href="([^"]*ada%40acme\.test[^"]*)"/.exec(await signIn.text())![1]!.replaceAll('&#38;', '&')
  // The redirect is not followed, because its own headers hold the cookie and the next address,
  // and fetch keeps no cookies between requests.
  const back = await fetch(new URL(choice, address), { redirect: 'manual' })
  // Keeps the part before the first semicolon of each cookie: 'a=1; Path=/' becomes 'a=1', the
  // form a Cookie header takes.
  const cookie = back.headers
    .getSetCookie()
    .map((one) => one.split(';')[0])
    .join('; ')
  await fetch(new URL(back.headers.get('location')!, address), { headers: { cookie } })
  await page.getByText(say('discord.workspacePanel.connectedSuccess')).waitFor()
  await page.getByRole('heading', { name: 'Server 3' }).waitFor()
})

it('opens no plugin by its address for somebody who may not install it', async () => {
  program = await Program.start({ as: 'victor' })
  const { page } = program
  await openPlugins('install:webhooks')
  await page.getByText(say('plugins.notifications.adminOnly')).waitFor()
  // The parameter must also leave the address, or a reload would ask for the panel again.
  await page.waitForURL((url) => !url.hash.includes('pluginPanel'))
  expect(await page.getByRole('dialog').count()).toBe(0)
})
