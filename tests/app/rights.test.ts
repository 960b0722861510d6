/*
 * Takes one right at a time away from a member and checks that no screen which needs it offers a
 * retry button, since trying again cannot bring a right back. For each right a role lacking just
 * that one is stored in the cloud and put on the member's row, the page is reloaded, and the
 * listed screens are visited once their text has settled.
 */
import { afterEach, expect, it } from 'vitest'
import { ROLE_PRESET_PERMISSIONS } from '../../renderer/api/permissions.ts'
import { memberships, roles } from '../../cloud/server/directory.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

const HOME = '/o/acme/w/default'
const say = textsIn('en')
const [{ web }] = PLACES

/** Where somebody meets what a role without this right may not read. */
const SCREENS = {
  'project.read': [HOME],
  'task.read': [`${HOME}/projects/${web.id}?view=tasks`],
  'document.read': [`${HOME}/projects/${web.id}?view=documents`, HOME],
  'pipeline.read': [HOME, `${HOME}/settings#workflows`],
  'plugin.read': [`${HOME}/settings/plugins`],
  'skill.read': [`${HOME}/settings/skills`],
  'project.create': [`${HOME}/new-project`],
} as const

let program: Program
afterEach(() => program.dispose())

/** All that the screen asks for has come, or was refused. */
async function settled() {
  const main = program.page.locator('main')
  for (let before = ''; ;) {
    await program.page.waitForTimeout(250)
    const now = await main.innerText()
    // Done once two readings 250 ms apart are equal, not empty and free of the loading text. A
    // single reading could fall between two stages of loading.
    if (now && now === before && !now.includes(say('common.loading'))) return
    before = now
  }
}

it('offers no second try where only a right is missing', async () => {
  program = await Program.start({ as: 'nora' })
  const { page, cloud } = program
  const member = memberships(cloud.cloud).find((row) => row.workspaceId === WORKSPACE && row.userId === PEOPLE.nora)!
  // Failures are collected instead of thrown, so one run names each right and screen that went
  // wrong.
  const refused: string[] = []
  for (const [right, screens] of Object.entries(SCREENS)) {
    // For example, 'project.read' gives the slug 'without-project-read'.
    const slug = `without-${right.replaceAll('.', '-')}`
    const permissions = ROLE_PRESET_PERMISSIONS.member.filter((one) => one !== right)
    roles(cloud.cloud).add({ workspaceId: WORKSPACE, slug, name: slug, description: '', isSystem: false, permissions })
    member.roleSlug = slug
    await program.goTo(screens[0])
    // The role was swapped behind the page's back, so the page is started afresh before its
    // screens are judged.
    await page.reload()
    await page.getByRole('navigation', { name: say('common.projects') }).waitFor()
    for (const screen of screens) {
      await program.goTo(screen)
      await settled()
      if (await page.getByRole('button', { name: say('common.retry') }).count()) refused.push(`${right}: ${screen}`)
    }
  }
  expect(refused).toEqual([])
})
