/*
 * Checks the team page in both languages, and then how it behaves when the cloud refuses requests.
 * The first test opens the panels one after the other and takes a look at each. The second puts
 * faults into the program's cloud before the clicks that run into them, then reads the agents
 * table or the page to see what remained.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { agents } from '../../cloud/agents/agents.ts'
import { WORKSPACE } from '../../cloud/seed/ids.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

it.each<Language>(['en', 'fr'])(
  'shows the team, a member, a team and how to make one: %s',
  async (language) => {
    program = await Program.start({ language, as: SPEAKERS[language] })
    const { page } = program
    const say = textsIn(language)
    // The French run works in another workspace, so the page is also seen with that workspace's
    // own content.
    const team = `/o/acme/w/${language === 'fr' ? 'atelier' : 'default'}/team`
    await program.goTo(team)
    await page.getByText('Marc Besson').first().waitFor()
    await program.look('team')
    const panels = {
      member: () => page.locator('main').getByText('Marc Besson').click(),
      create: () => page.getByRole('button', { name: say('team.teams.create') }).click(),
      memory: () => page.getByRole('button', { name: say('memory.review.openInbox') }).click(),
    }
    // Every panel is found as the only dialog, so one must be gone before the next opens.
    for (const [name, open] of Object.entries(panels)) {
      await open()
      await page.getByRole('dialog').waitFor()
      await page.waitForTimeout(700)
      await program.look(`team-${name}`, '[role=dialog]')
      await page.keyboard.press('Escape')
      await page.getByRole('dialog').waitFor({ state: 'detached' })
    }
  },
  120_000,
)

it('leaves nothing of a copy that failed half-way, and nobody of one workspace in another', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const say = textsIn('en')
  const { cloud } = program.cloud
  const ofAcme = '/orgs/acme/workspaces'
  // People and agents are there without the teams.
  cloud.faults.add({ kind: 'refuse', status: 500, path: `${ofAcme}/default/teams`, times: Infinity })
  await program.goTo('/o/acme/w/default/team')
  const copy = say('team.context.copyName', { name: 'Compass' })
  // Refused once only: the copy is created, the change that follows fails, and later requests to
  // clean up can pass.
  cloud.faults.add({ kind: 'refuse', status: 500, method: 'PATCH', path: `${ofAcme}/default/agents`, times: 1 })
  await page.getByRole('button', { name: say('team.context.actionsOf', { name: 'Compass' }), exact: true }).click()
  await page.getByRole('menuitem', { name: say('team.context.duplicateAgent') }).click()
  const copies = () => agents(cloud).filter(({ name, workspaceId }) => workspaceId === WORKSPACE && name === copy)
  // The row stays in the table, but disabled and archived. Exactly one is expected, so a second
  // copy would fail here as well.
  await vi.waitFor(() => expect(copies()).toMatchObject([{ status: 'disabled' }]), 10_000)
  expect(copies()[0]!.archivedAt).not.toBeNull()

  // The default workspace was shown just before. While both lists of this one fail, its agent
  // Compass must not linger on the page.
  for (const list of ['members', 'agents'])
    cloud.faults.add({ kind: 'refuse', status: 500, path: `${ofAcme}/atelier/${list}`, times: Infinity })
  await program.goTo('/o/acme/w/atelier/team')
  await page.getByRole('button', { name: say('common.retry') }).waitFor()
  await expect.poll(() => page.locator('main').getByText('Compass').count()).toBe(0)
  cloud.faults.clear()
  // Not awaited here, because the button may vanish before the click lands. Promise.any ignores
  // that failure as long as the agent shows up.
  const retry = page.getByRole('button', { name: say('common.retry') }).click()
  // On a busy computer the page may have read them again by itself before.
  await Promise.any([retry, page.locator('main').getByText('Boussole').waitFor()])
  // The click alone may have settled the line above, so the agent itself is still waited for.
  await page.locator('main').getByText('Boussole').waitFor()
})
