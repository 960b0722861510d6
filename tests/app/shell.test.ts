/*
 * Tests the frame around the screens: the project list, going back, the command palette, crash
 * handling, and the menus and dialogs at two window sizes. Most tests run in the program's own
 * window through a shared start helper, while the palette test uses a separate browser on the
 * cloud's web address. Where timing matters, a test first waits until the page follows live
 * changes or has finished its opening reads, since an earlier step would measure the wrong thing.
 * The cloud object serves both to cause events and to check their effects.
 */
import { afterEach, describe, expect, it } from 'vitest'
import { addProject } from '../../cloud/projects/projects.ts'
import { crashReports } from '../../cloud/routes/page-services.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { PROJECTS } from '../../cloud/seed/plan.ts'
import { visit } from '../support/cloud-visitor.ts'
import { openInBrowser } from '../support/browser.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { signInByForm } from '../support/sign-in.ts'
import { textsIn } from '../support/texts.ts'

const HOMES = { en: '/o/acme/w/default', fr: '/o/acme/w/atelier' }

let program: Program
afterEach(() => program.dispose())

async function begin(language: Language = 'en') {
  program = await Program.start({ language, as: SPEAKERS[language] })
  return program.page
}
const say = textsIn('en')
/**
 * Drops the leading '#', so '#/o/acme/w/default/team' can be compared directly with the paths in
 * HOMES.
 */
const address = () => program.page.evaluate(() => location.hash.slice(1))

it('lists a new project of somebody else first, and those that a cut link missed', async () => {
  const page = await begin()
  const projects = page.getByRole('navigation', { name: say('common.projects') })
  // Looked up anew at each use, so the same locator shows which project has moved to the top. It
  // takes the first row marked as collapsed.
  const first = projects.getByRole('row', { expanded: false }).first()
  await expect.poll(() => first.textContent()).toBe(PROJECTS.relaunch.name)

  const { cloud } = program.cloud
  // True once the cloud has a listener for this workspace's projects. A project made before that
  // could arrive by an ordinary read and would prove nothing about live news.
  const isFollowing = () => cloud.realtime.hasListener('scope', `workspace-projects:${WORKSPACE}`)
  await expect.poll(isFollowing, { timeout: 10_000 }).toBe(true)
  const marc = await visit(program.cloud, 'marc')
  // Whoever begins to follow reads the list once more, and an answer on its way has the cloud's order.
  await page.waitForTimeout(2000)
  await marc('POST', '/orgs/acme/workspaces/default/projects', { name: 'Spring campaign' })
  await expect.poll(() => first.textContent(), { timeout: 10_000 }).toBe('Spring campaign')

  // The link is cut before the project is added, so no event can reach the page; the name can only
  // appear if the list is read again after reconnecting.
  cloud.realtime.drop()
  addProject(cloud, { workspaceId: WORKSPACE, name: 'Made meanwhile' }, PEOPLE.marc, false)
  await projects.getByText('Made meanwhile').waitFor({ timeout: 20_000 })
  expect(await page.getByText(say('realtime.joinDenied')).count()).toBe(0)
})

it('goes back to the page before, whatever panel was opened on this one', async () => {
  const page = await begin()
  // Two visits in a row put the team page directly before the knowledge page in the history.
  await program.goTo(`${HOMES.en}/team`)
  await program.goTo(`${HOMES.en}/knowledge`)
  // Until the screen has come, a panel would open on the one before.
  await page.getByRole('article').first().waitFor()
  await page.getByRole('button', { name: say('sidebar.notifications') }).click()
  const panel = page.getByRole('dialog', { name: say('sidebar.notifications') })
  await panel.waitFor()
  await page.keyboard.press('Escape')
  await panel.waitFor({ state: 'detached' })
  // A single step back has to reach the team page. A history entry left behind by the panel would
  // use up that step and stay on the knowledge page.
  await page.goBack()
  await expect.poll(address, { timeout: 10_000 }).toBe(`${HOMES.en}/team`)
})

it('finds boards alone after "/board ", and asks again only for what may have changed', async () => {
  program = await Program.start()
  const { page, close } = await openInBrowser(program.cloud.webUrl!)
  // The browser is closed in the finally block, so a failed expectation does not leave it running.
  try {
    await signInByForm(page)
    await page.keyboard.press('Control+k')
    const palette = page.getByRole('dialog', { name: say('cmdPalette.title') })
    await palette.getByText(`${PROJECTS.relaunch.name} › Tasks`).first().waitFor()
    await page.keyboard.type('/board ')
    // Waiting for several boards first gives the filter time to work; only then does a count of
    // zero for lists and calendars mean something.
    await expect.poll(() => palette.getByRole('option', { name: /^Board/ }).count()).toBeGreaterThan(2)
    expect(await palette.getByRole('option', { name: /^(List|Calendar)/ }).count()).toBe(0)
    await page.keyboard.press('Escape')

    // Whoever begins to follow the projects reads them once more.
    await page.waitForTimeout(2000)
    // Recording starts after the palette's first opening and the pause, so it holds what the
    // second opening asks for. The pattern keeps the project list and the scopes and views of
    // single projects. Just one read of the list may remain: a path such as '/projects/7/scopes'
    // would fail the comparison.
    const asked: string[] = []
    page.on('request', (request) => asked.push(new URL(request.url()).pathname))
    await page.keyboard.press('Control+k')
    await palette.getByText(`${PROJECTS.relaunch.name} › Tasks`).first().waitFor()
    // The home behind it may still be loading what it says of each project.
    await expect
      .poll(() => asked.filter((path) => /\/projects(\/[^/]+\/(scopes|views))?$/.test(path)))
      .toEqual(['/orgs/acme/workspaces/default/projects'])
  } finally {
    await close()
  }
})

it('keeps a crash to its screen, reports it once, and goes on', async () => {
  const page = await begin()
  await program.goTo(`${HOMES.en}/gallery/crash`)
  await page.getByText(say('errorBoundary.unexpectedError')).waitFor()
  await program.look('crash')
  // Polled because the report is sent after the message appears. Two reports of the same crash
  // would fail as well.
  await expect.poll(() => crashReports(program.cloud.cloud).all()).toHaveLength(1)
  // The sidebar has to keep working beside the crashed screen, and moving on must clear the
  // message.
  await page.getByRole('link', { name: say('sidebar.team') }).click()
  await page.getByText(say('errorBoundary.unexpectedError')).waitFor({ state: 'detached' })
})

describe.each<Language>(['en', 'fr'])('in %s', (language) => {
  it(
    'shows every menu and dialog of the frame, in a usual window and in the smallest',
    { timeout: 150_000 },
    async () => {
      const page = await begin(language)
      const t = textsIn(language)
      const project = language === 'fr' ? PROJECTS.refonte : PROJECTS.relaunch
      await program.goTo(`${HOMES[language]}/projects/${project.id}`)
      await page.getByRole('heading', { level: 1, name: project.name }).waitFor()
      const row = page
        .getByRole('navigation', { name: t('common.projects') })
        .getByRole('row', { name: project.name })
        .first()

      // Both sizes run on the same page, so each round has to close what it opened before the next
      // one starts.
      for (const size of ['usual', 'small'] as const) {
        const look = (name: string) => program.look(`${name}-${size}`)
        const viewport = size === 'usual' ? { width: 1180, height: 760 } : { width: 980, height: 640 }
        await page.setViewportSize(viewport)
        // In the small window the sidebar is hidden behind a menu button, which is pictured closed
        // and then opened. In the usual one the row is at hand and the arrow key expands it.
        if (size === 'small') {
          await look('frame-closed')
          await page.getByRole('button', { name: t('sidebar.menu') }).click()
        } else {
          await row.focus()
          await page.keyboard.press('ArrowRight')
        }
        // Hovering comes before the picture, so the row is captured in its hovered state.
        await row.hover()
        await look('frame')
        await row.click({ button: 'right' })
        await page.getByRole('menuitem', { name: t('common.delete') }).waitFor()
        await look('project-menu')
        await page.getByRole('menuitem', { name: t('common.delete') }).click()
        await look('project-delete')
        // Cancelled and not confirmed: the second round and the breadcrumb below still need this
        // project.
        await page.getByRole('button', { name: t('common.cancel') }).click()

        await page.getByRole('button', { name: t('switcher.tooltip') }).click()
        await look('switcher')
        await page.getByRole('menuitem', { name: t('switcher.createWorkspace') }).click()
        await page.getByLabel(t('common.name')).fill('Équipe Nord & Sud')
        await look('new-workspace')
        await page.keyboard.press('Escape')
        // Waits until focus is back on the button that opened the switcher, which also shows that
        // the dialog has closed before the next click.
        await page.locator(`:focus[aria-label="${t('switcher.tooltip')}"]`).waitFor()
        await page
          .getByRole('button', { name: t('sidebar.userMenu') })
          .first()
          .click()
        await look('account')
        await page.keyboard.press('Escape')
        await page.keyboard.press('Control+k')
        await page.getByRole('option').first().waitFor()
        await look('palette')
        await page.keyboard.press('Escape')
        // The first Escape closes the palette. The small window needs one more for the sidebar
        // opened at the start of the round, before the breadcrumb can be used.
        if (size === 'small') await page.keyboard.press('Escape')
        await page.getByRole('button', { name: project.name, exact: true }).click()
        await look('breadcrumb')
        await page.keyboard.press('Escape')
      }
    },
  )
})
