import { afterEach, expect, it, vi } from 'vitest'
import { aiConfigOf } from '../../cloud/people/ai-config.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { membershipOf } from '../../cloud/server/directory.ts'
import type { TextKey } from '../../renderer/core/texts.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

async function start(as: keyof typeof PEOPLE, language: Language = 'en') {
  program = await Program.start({ language, as })
  const { page } = program
  const say = textsIn(language)
  return {
    page,
    say,
    button: (key: TextKey) => page.getByRole('button', { name: say(key), exact: true }),
    address: () => page.evaluate(() => location.hash),
  }
}

const sectionsIn = (language: Language): Record<string, [address: string, sections: string[]]> => ({
  workspace: [
    `/o/acme/w/${language === 'fr' ? 'atelier' : 'default'}/settings`,
    ['membres', 'roles', 'connexions', 'ia', 'workflows', 'progress', 'infos', 'danger'],
  ],
  organization: ['/o/acme/settings', ['membres', 'workspaces', 'info']],
  account: ['/settings', ['compte', 'preferences', 'securite', '2fa', 'tokens', 'danger']],
})

it.each<Language>(['en', 'fr'])(
  'shows every section of a workspace, an organization and an account: %s',
  async (language) => {
    const { page } = await start(SPEAKERS[language], language)
    for (const [place, [address, sections]] of Object.entries(sectionsIn(language)))
      for (const section of sections) {
        await program.goTo(`${address}#${section}`)
        await page.locator('main nav [aria-current=page]').waitFor()
        await page.waitForTimeout(600)
        await page.waitForFunction(() => !document.querySelector('main .quillon-skeleton'))
        await program.look(`settings-${place}-${section}`, 'main')
      }
  },
  180_000,
)

it('stores an AI source that somebody adds while leaving, beside what a colleague changed meanwhile', async () => {
  const { page, say, button } = await start('ada')
  const { routes } = aiConfigOf(program.cloud.cloud, WORKSPACE)
  const sourcesOf = (purpose: string) =>
    aiConfigOf(program.cloud.cloud, WORKSPACE).routes.find((route) => route.purpose === purpose)!.candidates
  await program.goTo('/o/acme/w/default/settings#ia')
  await button('aiRouting.addSource').click()
  const accounts = page.getByRole('group', { name: say('aiRouting.source.aiProfiles') })
  await accounts.getByRole('button').first().waitFor()
  routes.find(({ purpose }) => purpose === 'vision')!.candidates = []
  await accounts.getByRole('button').first().click()
  await program.goTo('/o/acme/w/default/team')
  await vi.waitFor(() => expect(sourcesOf('economic')).toHaveLength(3), 5000)
  expect(sourcesOf('vision')).toEqual([])
})

it('keeps a new access token in sight until it was copied or given up, whatever leads away', async () => {
  const { page, say, button } = await start('ada')
  await program.goTo('/settings#tokens')
  await button('settings.createToken').first().click()
  const name = page.getByRole('dialog').getByRole('textbox', { name: say('settings.tokenName') })
  await name.focus()
  await name.fill('Report')
  await page.keyboard.press('Enter')
  await button('settings.copyToken').waitFor()
  await page.goBack()
  await program.goTo('/o/acme/w/default/team')
  await program.goTo('/settings#tokens')
  await button('settings.copyToken').waitFor()
})

it('leads whoever leaves a workspace to another one, though the answer gets lost', async () => {
  const { button, address } = await start('nora')
  const path = '/orgs/acme/workspaces/default/members/me'
  program.cloud.cloud.faults.add({ kind: 'lose', method: 'DELETE', path })
  await program.goTo('/o/acme/w/default/settings#danger')
  await button('wsSettings.action.leaveWorkspace').click()
  await button('wsSettings.confirm.leaveLabel').click()
  await vi.waitFor(async () => expect(await address()).toMatch(/^#\/o\/acme\/w\/(?!default)/), 10_000)
  expect(membershipOf(program.cloud.cloud, WORKSPACE, PEOPLE.nora)).toBeUndefined()
})
