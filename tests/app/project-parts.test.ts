/*
 * Walks through the parts of a project page other than its boards: the overview, the making,
 * renaming and deleting of a view, the GitHub panel, and a repository file in a tab. One helper
 * finds a project by name, opens it with a given query and waits until its title is there. The
 * file test needs a real git repository on disk and a scripted folder dialog, both set up before
 * the app is asked to add the repository.
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, expect, it } from 'vitest'
import { projects } from '../../cloud/projects/projects.ts'
import { DesktopTools } from '../support/desktop-tools.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const openProject = async (named: string, query: string) => {
  const { id } = projects(program.cloud.cloud).find(({ name }) => name === named)!
  await program.goTo(`/o/acme/w/default/projects/${id}?${query}`)
  // Hidden headings count too, because an open dialog, as with projectPanel=github, takes the page
  // behind it out of the accessibility tree.
  await program.page.getByRole('heading', { level: 1, name: named, includeHidden: true }).waitFor()
}

it.each<Language>(['en', 'fr'])('introduces a project and what is done to it (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  const t = textsIn(language)
  const button = (name: string) => page.getByRole('button', { name, exact: true })

  await openProject('Customer onboarding', 'view=overview')
  await program.look('project-overview')
  await button(t('overview.addView')).click()
  await button(t('view.typeStats')).click()
  await program.look('project-new-view', '[role=dialog]')
  await button(t('common.create')).click()
  const tab = page.getByRole('tab', { name: t('view.typeStats') })
  await tab.click({ button: 'right' })
  await program.look('project-view-menu', '[role=menu]')
  await page.getByRole('menuitem', { name: t('cockpit.views.editLayout') }).click()
  await button(t('cockpit.views.doneEditing')).waitFor()

  // The path gives just the common beginning of workspace addresses, and the method keeps the
  // refusal away from requests that read. It applies to one request, so the second attempt at
  // renaming succeeds.
  program.cloud.cloud.faults.add({ kind: 'refuse', status: 500, method: 'PATCH', path: '/orgs/acme/workspaces/' })
  await button(t('toolbar.moreActions')).click()
  await page.getByRole('menuitem', { name: t('toolbar.renameView') }).click()
  await page.getByRole('dialog').getByRole('textbox').fill('Delivery')
  await button(t('common.rename')).click()
  await page.getByText(t('api.error.serverError')).waitFor()
  // The words are still there to be sent again.
  await button(t('common.rename')).click()
  await page.getByRole('tab', { name: 'Delivery' }).click({ button: 'right' })
  // The id has to be read while the view is still open: the address is later expected to lose it.
  const deleted = new URLSearchParams(page.url().split('?')[1]).get('view')!
  await page.getByRole('menuitem', { name: t('toolbar.deleteView') }).click()
  // Deleting the open view must leave another tab selected, not an empty page.
  await page.getByTestId('view-tabs').getByRole('tab', { selected: true }).waitFor()
  await page.waitForURL((url) => !url.hash.includes(deleted))

  await openProject('Website relaunch', 'view=overview&projectPanel=github')
  await page.getByRole('dialog').getByText(t('github.projectPanel.linkedRepoLabel')).waitFor()
  await program.look('project-github', '[role=dialog]')
  await page.keyboard.press('Escape')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await program.look('project-boards')
})

it('shows a repository file in one tab, however somebody refers to it', async () => {
  const tools = new DesktopTools()
  program = await Program.start({ as: 'ada', env: tools.env })
  const { page } = program
  const repository = path.join(program.home, 'shop')
  mkdirSync(path.join(repository, 'src'), { recursive: true })
  writeFileSync(path.join(repository, 'src/basket.ts'), 'export const basket = []\n')
  execFileSync('git', ['init', '--quiet', repository])
  // The system's folder dialog is answered by a script that prints the path, so the script must be
  // in place before the app asks for a repository.
  tools.script('zenity', `echo ${repository}`)
  await page.evaluate(() => window.quillon!.repos.add())

  await openProject('Website relaunch', 'view=overview')
  // One reference has a folder and a line number, the other is the bare file name. Both must lead
  // to the same file, and the second must not open another tab.
  for (const reference of ['src/basket.ts:1', 'basket.ts'])
    await page.evaluate((to) => {
      window.dispatchEvent(new CustomEvent('quillon-open-file', { detail: { path: to } }))
    }, reference)
  await page.getByText('export const basket = []').waitFor()
  const tabs = page.getByRole('tab', { name: 'basket.ts' })
  await expect.poll(() => tabs.count()).toBe(1)
  await program.look('project-file')
  await page.keyboard.press('Alt+o')
  await page.getByRole('heading', { level: 1 }).waitFor()
  // The tab takes the key itself: Delete closes it, and the file on disk is not what is checked.
  await tabs.press('Delete')
  await expect.poll(() => tabs.count()).toBe(0)
})
