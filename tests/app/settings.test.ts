/*
 * Walks through the settings of workspaces, organizations and accounts, then checks that saving
 * from them respects what others did in the meantime. A typical test opens a form, changes the
 * same record in the cloud's store as a colleague would, and saves or leaves. It then reads the
 * store to see that only the person's own change arrived. Two more tests cover a new access token
 * that must stay visible and a departure whose answer is lost.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { aiConfigOf, aiProfiles } from '../../cloud/people/ai-config.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { membershipOf, roles } from '../../cloud/server/directory.ts'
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

/**
 * The section names are the hashes used in the address, so they stay the same in both languages;
 * only the workspace differs.
 */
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
        // The check for skeletons passes at once if none has been drawn yet, so the pause gives
        // the section time to begin loading.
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
  // Looks the route up afresh on each call, so it sees the stored state even if a save has
  // replaced the object.
  const sourcesOf = (purpose: string) =>
    aiConfigOf(program.cloud.cloud, WORKSPACE).routes.find((route) => route.purpose === purpose)!.candidates
  await program.goTo('/o/acme/w/default/settings#ia')
  await button('aiRouting.addSource').click()
  const accounts = page.getByRole('group', { name: say('aiRouting.source.aiProfiles') })
  await accounts.getByRole('button').first().waitFor()
  // Emptied while the page still holds the older list. If adding a source sent all routes back,
  // this change would be undone, and the last expectation would notice.
  routes.find(({ purpose }) => purpose === 'vision')!.candidates = []
  await accounts.getByRole('button').first().click()
  // Leaves right after the choice, without waiting for anything to be stored; the save has to
  // finish all the same.
  await program.goTo('/o/acme/w/default/team')
  await vi.waitFor(() => expect(sourcesOf('economic')).toHaveLength(3), 5000)
  expect(sourcesOf('vision')).toEqual([])
})

it('keeps the key and the rights that a colleague has changed since a form was opened', async () => {
  const { page, say, button } = await start('ada')
  const { cloud } = program.cloud
  const account = aiProfiles(cloud).find(
    ({ workspaceId, provider }) => workspaceId === WORKSPACE && provider === 'anthropic',
  )!
  await program.goTo('/o/acme/w/default/settings#ia')
  await page.getByRole('button', { name: say('aiConfig.editProfile', { name: account.name }) }).click()
  const name = page.getByLabel(say('aiConfig.profileName'))
  await name.click()
  await name.fill('Writing')
  // Changes two fields that the open form does not mean to edit. Saving the new name must leave
  // both as the colleague set them.
  aiProfiles(cloud).change(account.id, { provider: 'openai', apiKey: 'key-of-a-colleague' })
  await button('common.save').click()
  const stored = () => aiProfiles(cloud).get(account.id)
  await vi.waitFor(() => expect(stored()?.name).toBe('Writing'), 5000)
  expect(stored()).toMatchObject({ provider: 'openai', apiKey: 'key-of-a-colleague' })

  const role = roles(cloud).find(({ workspaceId, slug }) => workspaceId === WORKSPACE && slug === 'reviewer')!
  const edit = async () => {
    await program.goTo('/o/acme/w/default/settings#roles')
    await page.getByRole('button', { name: say('roles.aria.edit', { name: role.name }) }).click()
  }
  await edit()
  await page.getByRole('checkbox', { name: say('roleEditor.permission.skill.read') }).click()
  // Leaves without saving, so the ticked or unticked right exists only as a draft. Waiting for the
  // dialog to go makes sure that the next edit opens it anew.
  await program.goTo('/o/acme/w/default/team')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  // Cuts the role down to a single right while the draft is based on the longer list.
  roles(cloud).change(role.id, { permissions: ['workspace.read'] })
  await edit()
  await button('common.save').click()
  // Saving now must not quietly give back rights such as document.update. The alert names them,
  // and the role keeps the one right that was stored.
  await page.getByRole('alert').getByText(say('roleEditor.permission.document.update')).waitFor()
  expect(roles(cloud).get(role.id)?.permissions).toEqual(['workspace.read'])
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
  // Tries both ways out, the history and a new address. The token was neither copied nor given up,
  // so its copy button has to be there on return.
  await page.goBack()
  await program.goTo('/o/acme/w/default/team')
  await program.goTo('/settings#tokens')
  await button('settings.copyToken').waitFor()
})

it('leads whoever leaves a workspace to another one, though the answer gets lost', async () => {
  const { button, address } = await start('nora')
  const path = '/orgs/acme/workspaces/default/members/me'
  // The cloud carries out the removal but its answer never arrives, so the page has to find out
  // for itself that the person is gone.
  program.cloud.cloud.faults.add({ kind: 'lose', method: 'DELETE', path })
  await program.goTo('/o/acme/w/default/settings#danger')
  await button('wsSettings.action.leaveWorkspace').click()
  await button('wsSettings.confirm.leaveLabel').click()
  // The lookahead turns down any workspace address that starts with default:
  // '#/o/acme/w/default/team' fails and '#/o/acme/w/atelier' passes.
  await vi.waitFor(async () => expect(await address()).toMatch(/^#\/o\/acme\/w\/(?!default)/), 10_000)
  expect(membershipOf(program.cloud.cloud, WORKSPACE, PEOPLE.nora)).toBeUndefined()
})
