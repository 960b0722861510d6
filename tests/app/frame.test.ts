/*
 * Drives the program in a page against a cloud that the tests can fill and disturb from inside.
 * One test crowds the frame with projects and workspaces and checks that what matters stays in
 * sight; the other goes past the frame by keyboard and then silences the cloud. Each test starts
 * its own program and keeps it in a shared variable, so that the hook after the test can dispose
 * of it.
 */
import { afterEach, expect, it } from 'vitest'
import { addProject } from '../../cloud/projects/projects.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { visit } from '../support/cloud-visitor.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

const HOME = '/o/acme/w/default'
const say = textsIn('en')

let program: Program
afterEach(() => program.dispose())

it('finds its way among hundreds of projects and dozens of workspaces', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const name = (at: number) => `The project with the long name and the number ${at}`
  const projects = Array.from({ length: 300 }, (_, at) =>
    addProject(program.cloud.cloud, { workspaceId: WORKSPACE, name: name(at) }, PEOPLE.ada, false),
  )
  const ada = await visit(program.cloud, 'ada')
  for (let at = 0; at < 50; at++)
    await ada('POST', '/orgs/acme/workspaces', { name: `Marketing and communication ${at}`, slug: `marketing-${at}` })
  await program.goTo(`${HOME}/projects/${projects[200]!.id}`)
  await page.reload()

  const row = page.getByRole('row', { name: name(200) })
  await expect.poll(() => row.getAttribute('aria-current')).toBe('true')
  // The point tried lies 12 pixels in from the left edge and halfway down. Outside the window
  // elementFromPoint gives null, and contains(null) is false, so an element that is scrolled away
  // or covered counts as out of sight.
  const isInSight = (element: typeof row) =>
    element.evaluate((found) => {
      const { left, top, height } = found.getBoundingClientRect()
      return found.contains(document.elementFromPoint(left + 12, top + height / 2))
    })
  await expect.poll(() => isInSight(row)).toBe(true)
  expect(await isInSight(page.getByRole('button', { name: say('sidebar.jumpTo') }))).toBe(true)
  await row.getByText(name(200)).hover()
  await page.getByRole('tooltip', { name: name(200) }).waitFor()
  await program.look('frame-many-projects')

  await page.getByRole('button', { name: say('switcher.tooltip') }).click()
  // Without exact, the text would also match the numbers 30 to 39, which begin with the same
  // words.
  await page.getByText('Marketing and communication 3', { exact: true }).hover()
  await page.getByRole('tooltip', { name: 'Marketing and communication 3' }).waitFor()
  expect(await isInSight(page.getByRole('menuitem', { name: say('switcher.createWorkspace') }))).toBe(true)
  await program.look('frame-many-workspaces')
})

it('leads the keyboard past the frame, and says what it waits for when the cloud never answers', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await program.goTo(`${HOME}/settings`)
  await page.reload()
  await page.getByRole('navigation', { name: say('common.projects') }).waitFor()
  await page.keyboard.press('Tab')
  await page.getByRole('link', { name: say('sidebar.skipToContent') }).press('Enter')
  expect(await page.evaluate(() => document.activeElement!.tagName)).toBe('MAIN')

  const { faults } = program.cloud.cloud
  // So many times that requests the page makes again hang as well, and the waiting screen stays.
  faults.add({ kind: 'hang', times: 1000 })
  await page.reload()
  await page.getByText(say('loader.workspace')).waitFor()
  await page.getByRole('button', { name: say('desktop.window.close') }).waitFor()
  await program.look('frame-waiting')
  // Has to come before the retry, or the new requests would hang like the old ones.
  faults.clear()
  await page.getByRole('button', { name: say('common.retry') }).click()
  await page.getByRole('navigation', { name: say('common.projects') }).waitFor()
})
