/*
 * Fills in the project dialog and checks what came of it in three places: the page, the cloud's
 * stores and the folders that the program has linked. `begin` starts a program with a new `code`
 * folder and opens the dialog; `create` and `opened` then lead from the dialog to the project's
 * page. The system's folder picker is replaced by a zenity script that prints a path, so a test
 * has to write that script before it presses the button that picks a folder.
 */
import { execFileSync } from 'node:child_process'
import { appendFileSync, mkdirSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, expect, it } from 'vitest'
import { documents } from '../../cloud/documents/documents.ts'
import { projects } from '../../cloud/projects/projects.ts'
import { skills } from '../../cloud/agents/skills.ts'
import { DesktopTools } from '../support/desktop-tools.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const HERE = '/o/acme/w/default'
const DIALOG = '[role=dialog]'

const tools = new DesktopTools()

/** The program with its dialog open, and a folder in which people keep their repositories. */
async function begin(language: Language = 'en') {
  program = await Program.start({ language, as: SPEAKERS[language], env: tools.env })
  const { page, home } = program
  const t = textsIn(language)
  const code = path.join(home, 'code')
  mkdirSync(code)
  const dialog = page.getByRole('dialog')
  const create = async () => {
    await page.getByTestId('project-create-submit').click()
  }
  const choose = (name: string) => dialog.getByRole('radio', { name, exact: true }).check()
  const openDialog = async () => {
    await program.goTo(`${HERE}/delegation?appPanel=createProject`)
    await page.getByTestId('project-name-input').waitFor()
  }
  /** The project on whose page the person is now. */
  const opened = async () => {
    // First the address, then the dialog: the id is read once the page of the new project is there
    // and nothing is left in front of it. The id ends at the next slash or question mark.
    await page.waitForURL(/\/projects\/[^/?]+/)
    await dialog.waitFor({ state: 'detached' })
    const id = /\/projects\/([^/?]+)/.exec(page.url())![1]!
    return projects(program.cloud.cloud).get(id)!
  }
  await openDialog()
  return { page, home, t, code, dialog, create, choose, openDialog, opened }
}

const linkedFolders = async (projectId: string) => {
  // Asks the program, not the cloud: links between folders and projects are read from the list of
  // repositories on this computer. A repository without `projectLinks` counts as having none.
  const repositories = await program.page.evaluate(() => window.quillon!.repos.list())
  return repositories
    .filter(({ projectLinks = [] }) => projectLinks.some((link) => link.projectId === projectId))
    .map(({ path: folder, git }) => ({ name: path.basename(folder), remotes: git.githubFullNames }))
}

it.each<Language>(['en', 'fr'])('creates a project with both repositories, then its board (%s)', async (language) => {
  const { page, t, code, dialog, create, choose, opened } = await begin(language)
  tools.script('zenity', `echo ${code}`)
  await program.look('create-project', DIALOG)
  await choose(t('workUnit.case'))
  await program.look('create-case', DIALOG)
  await choose(t('workUnit.project'))
  await page.getByTestId('project-name-input').fill('Été 2027')
  await dialog.getByRole('checkbox', { name: t('project.create.repository.toggle') }).click()
  await dialog.getByRole('button', { name: t('project.create.repository.chooseLocation') }).click()
  await page.getByTestId('folder-location-preview').waitFor()
  await dialog.getByRole('button', { name: t('project.create.more.title') }).click()
  await dialog.getByLabel(t('project.create.members')).fill('marc')
  await page.keyboard.press('Enter')
  await program.look('create-project-repositories', DIALOG)
  await create()

  const project = await opened()
  // The name `Été 2027` loses its accents, capitals and space and becomes `ete-2027`, for the
  // repository on GitHub and for the folder on the computer.
  expect(project).toMatchObject({ name: 'Été 2027', githubRepoFullName: 'acme/ete-2027' })
  expect(await linkedFolders(project.id)).toEqual([{ name: 'ete-2027', remotes: ['acme/ete-2027'] }])

  // A trial click waits until the button could be pressed but doesn't press it, so the picture
  // shows the finished page before the choice is made.
  await page.getByRole('button', { name: t('projectOnboarding.manual.title') }).click({ trial: true })
  await program.look('project-start')
  await page.getByRole('button', { name: t('projectOnboarding.manual.title') }).click()
  const own = page.getByRole('radio', { name: t('manualSetup.customStatuses') })
  await own.check()
  await page.getByPlaceholder(t('manualSetup.customPlaceholder')).fill('Rain, , Sun,')
  await program.look('project-start-statuses')
  await page.getByRole('button', { name: t('common.apply') }).click()
  await page.getByRole('button', { name: 'Sun', exact: true }).waitFor()
})

it('goes on after a failed clone, without a second project', async () => {
  const { page, home, t, code, dialog, create, choose, openDialog, opened } = await begin()
  const origin = path.join(home, 'origin')
  execFileSync('git', ['init', '--quiet', '--bare', origin])
  // Git swaps the address on GitHub for the bare repository made above, so the clone needs no
  // network. This holds as long as the program's git reads the configuration in this home folder.
  appendFileSync(
    path.join(home, '.gitconfig'),
    `[url "${origin}"]\n\tinsteadOf = https://github.com/acme/website.git\n`,
  )
  // The clone would take the name `website`, so this folder makes the first try fail.
  mkdirSync(path.join(code, 'website'))
  tools.script('zenity', `echo ${code}`)
  const count = () => projects(program.cloud.cloud).all().length
  const before = count()

  await choose(t('project.create.source.github'))
  await dialog.getByRole('searchbox').fill('https://github.com/acme/website')
  await dialog.getByRole('radio', { name: 'acme/website', checked: true }).waitFor()
  await dialog.getByRole('button', { name: t('project.create.repository.chooseLocation') }).click()
  await page.getByTestId('folder-location-preview').waitFor()
  await create()
  await dialog.getByText(t('project.create.local.errors.folderExists')).waitFor()
  await program.look('create-project-failed', DIALOG)
  const name = dialog.getByLabel(t('project.create.local.folderName'))
  // Corrects the folder alone and sends the form again with Enter. `My Website` becomes the folder
  // `my-website`, while the project is still called `Website`.
  await name.fill('My Website')
  await name.press('Enter')
  const project = await opened()
  expect(project).toMatchObject({ name: 'Website', githubRepoFullName: 'acme/website' })
  // Two tries, but one project more than before: the failed one must not leave a second behind.
  expect(count()).toBe(before + 1)
  // Git names the address that it was led to, until it is led there no more.
  rmSync(path.join(home, '.gitconfig'))
  // Taking away .gitconfig changes nothing inside the clone. The new time on the clone's own
  // config makes it look changed, so that its remotes are read again.
  utimesSync(path.join(code, 'my-website/.git/config'), new Date(), new Date())
  expect(await linkedFolders(project.id)).toEqual([{ name: 'my-website', remotes: ['acme/website'] }])

  // Another project would take the clone away, and the dialog says so.
  await openDialog()
  await choose(t('project.create.source.github'))
  await dialog.getByRole('radio', { name: 'acme/website' }).click()
  await dialog.getByText(t('project.create.local.alreadyLinked', { project: 'Website' })).waitFor()
  await program.look('create-project-clone', DIALOG)
})

it('brings along what a folder says to agents, but no memory unasked', async () => {
  const { page, home, t, code, dialog, create, choose, opened } = await begin()
  const shop = path.join(code, 'my-shop')
  const write = (file: string, text: string) => {
    mkdirSync(path.dirname(file), { recursive: true })
    writeFileSync(file, text)
  }
  write(path.join(shop, 'CLAUDE.md'), 'Run the tests before you finish.')
  write(path.join(shop, '.claude/skills/price-check/SKILL.md'), '---\nname: Price check\n---\nCompare each price.')
  // The folder of memories is named after the path of the project, with a hyphen for each
  // character that is no letter or digit: /home/ada/my-shop would give -home-ada-my-shop.
  const slug = shop.replaceAll(/[^a-zA-Z0-9]/g, '-')
  write(path.join(home, '.claude/projects', slug, 'memory/deploys.md'), 'Deploys run on Mondays.')
  tools.script('zenity', `echo ${shop}`)

  await choose(t('project.create.source.local'))
  await dialog.getByRole('button', { name: t('project.create.local.choose') }).click()
  await dialog.getByText(t('project.create.local.willInitGit')).waitFor()
  const memories = dialog.getByRole('checkbox', { name: t('project.create.import.memory') })
  // Nobody touches this box afterwards, so the empty `knowledge` of the project further down shows
  // that an unticked memory stays behind.
  expect(await memories.isChecked()).toBe(false)
  await dialog
    .getByRole('button', { name: t('project.create.import.showItems', { group: t('project.create.import.skills') }) })
    .click()
  await dialog.getByRole('button', { name: 'Price check Claude Code' }).click()
  await dialog.getByText('Compare each price.').waitFor()
  await program.look('create-project-folder', DIALOG)
  await create()

  const project = await opened()
  expect(project).toMatchObject({ name: 'My shop', knowledge: [] })
  expect(await linkedFolders(project.id)).toEqual([{ name: 'my-shop', remotes: [] }])
  const titles = documents(program.cloud.cloud)
    .filter(({ projectId }) => projectId === project.id)
    .map(({ title }) => title)
  // The whole list is compared, so neither the skill nor the memory may turn up as a document.
  expect(titles).toEqual(['CLAUDE.md'])
  // The prompt is the text under the front matter alone; the lines with the name don't belong to
  // it.
  expect(skills(program.cloud.cloud).find((skill) => skill.slug === 'price-check')).toMatchObject({
    prompt: 'Compare each price.',
  })
  await page.getByRole('heading', { level: 1 }).waitFor()
})
