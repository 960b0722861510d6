/*
 * Walks through the administration of the whole service as somebody who may use it, and at the end
 * as somebody who may not. Each test starts a program of its own, opens `/super-admin` and
 * compares what the page shows with the records of its cloud. Faults added to that cloud make
 * single reports fail or arrive late. The last test also opens a separate browser, because
 * visiting a workspace behaves differently there than on the desktop.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { auditLog } from '../../cloud/people/audit-log.ts'
import { accounts } from '../../cloud/server/accounts.ts'
import { supportAccesses } from '../../cloud/server/directory.ts'
import { PEOPLE, SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { openInBrowser } from '../support/browser.ts'
import { Program, type Language } from '../support/program.ts'
import { signInByForm } from '../support/sign-in.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

it.each<Language>(['en', 'fr'])(
  'leads from somebody to their organization, its workspace and what its agents did, and back: %s',
  async (language) => {
    program = await Program.start({ language, as: 'ada' })
    const { page } = program
    const say = textsIn(language)
    // The same person signs in for both runs, so the language is set through the session that the
    // window offers. The reload then brings up the page in it.
    await page.evaluate((wanted) => window.quillon!.session.setLanguage({ language: wanted }), language)
    await page.reload()

    await program.goTo('/super-admin')
    await page.getByText(say('admin.dashboard.recentSignups')).waitFor()
    await page.getByRole('img', { name: say('admin.website.websiteTraffic') }).waitFor()
    await program.look('admin-dashboard')
    for (const [tab, row] of [
      ['organizations', 'Acme'],
      ['workspaces', 'Studio'],
      ['users', 'Elise Moreau'],
    ] as const) {
      await program.goTo(`/super-admin?tab=${tab}`)
      await page.getByRole('gridcell', { name: row }).first().waitFor()
      await program.look(`admin-${tab}`)
    }

    // By keyboard, as whoever answers requests all day would.
    await page.getByRole('searchbox').fill('elise')
    // Two rows are the header and a single hit, which is why the row at index 1 is taken next.
    await vi.waitFor(async () => expect(await page.getByRole('row').count()).toBe(2))
    await page.getByRole('row').nth(1).focus()
    await page.keyboard.press('Enter')
    const panel = page.getByRole('dialog')
    const heading = (name: string) => panel.getByRole('heading', { name, exact: true }).first()
    await heading('Elise Moreau').waitFor()
    await program.look('admin-user', '[role=dialog]')
    // Each of these buttons opens one more panel on top: the person, then the organization, then
    // its workspace. The workspace has the same name as its organization, so only the wording of
    // the label tells the two buttons apart.
    await panel
      .getByRole('button', { name: say('admin.userDetail.openOrganizationAria', { name: 'Harbour Tea' }) })
      .click()
    await heading('Harbour Tea').waitFor()
    await program.look('admin-organization', '[role=dialog]')
    await panel.getByRole('button', { name: say('admin.orgDetail.openWorkspaceAria', { name: 'Harbour Tea' }) }).click()
    await panel.getByText('calendar.update').first().waitFor()
    await program.look('admin-workspace', '[role=dialog]')
    // The list of what agents did opens inside the workspace's panel and adds none to the pile,
    // which still counts three after the reload.
    await panel.getByRole('button', { name: say('admin.aiActivity.title') }).click()
    await panel.getByRole('button', { name: say('admin.aiActivity.kind.tool') }).click()
    await panel.getByRole('button', { name: 'calendar.update' }).first().click()
    await panel.getByRole('region', { name: say('admin.aiActivity.input') }).waitFor()
    await program.look('admin-ai-activity', '[role=dialog]')

    await page.reload()
    const opened = () => page.getByTestId('stacked-panel').count()
    // A reload has to rebuild all three panels. It gets 15 seconds, as `vi.waitFor` would
    // otherwise give up after one.
    await vi.waitFor(async () => expect(await opened()).toBe(3), 15_000)
    // Each step back closes exactly one panel, from three down to none, even though the page was
    // reloaded in between.
    for (const left of [2, 1, 0]) {
      await page.goBack()
      await vi.waitFor(async () => expect(await opened()).toBe(left), 10_000)
    }
  },
  180_000,
)

it('shows the figures of the period chosen last, and leaves the others when one report fails', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const say = textsIn('en')
  const { faults } = program.cloud.cloud
  // Added before the page opens, so the first load meets it. Only this one report is refused, and
  // the retry below succeeds without the fault being cleared.
  faults.add({ kind: 'refuse', status: 500, path: '/admin/stats/usage' })
  await program.goTo('/super-admin')
  const views = page.getByRole('img', { name: say('admin.website.websiteTraffic') })
  await views.waitFor()
  await page.getByText(say('admin.dashboard.users'), { exact: true }).last().waitFor()
  await page
    .getByRole('alert')
    .getByRole('button', { name: say('common.retry') })
    .click()
  await page.getByText(say('admin.dashboard.growth'), { exact: true }).waitFor()

  // The label of the chart holds its figures as text, so two periods can be compared without
  // reading the picture.
  const month = await views.getAttribute('aria-label')
  // The delay meets the request for the year, which is sent first. The week is asked for right
  // after it and answers sooner, so the answer for the year arrives last.
  faults.add({ kind: 'delay', delayMs: 1500, path: '/admin/stats/site' })
  await page.getByRole('button', { name: say('admin.period.1y') }).click()
  await page.getByRole('button', { name: say('admin.period.7d') }).click()
  await views.waitFor()
  const week = await views.getAttribute('aria-label')
  expect(week).not.toBe(month)
  // Two seconds outlast the delay of 1.5 seconds. By then the late answer is in, and it must not
  // have replaced the figures of the week.
  await page.waitForTimeout(2000)
  expect(await views.getAttribute('aria-label')).toBe(week)
}, 120_000)

it('helps somebody without their second factor, and refuses to delete who owns what others work in', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const say = textsIn('en')
  const { cloud, url } = program.cloud
  await program.goTo(`/super-admin?tab=users&adminPanels=admin-user:${PEOPLE.iris}`)
  const reset = say('admin.userDetail.resetTwoFactor')
  await page.getByRole('button', { name: reset }).click()
  await program.look('admin-reset', '[role=alertdialog]')
  await page
    .getByRole('alertdialog')
    .getByRole('button', { name: say('admin.userDetail.resetTwoFactorAction') })
    .click()
  // The button goes away once there is no second factor left to reset.
  await page.getByRole('button', { name: reset }).waitFor({ state: 'detached' })
  // Asking the cloud directly proves the effect: the password alone now returns the person.
  const signIn = await fetch(`${url}/auth/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ email: 'iris@acme.test', password: SEED_PASSWORD }),
  })
  expect(await signIn.json()).toMatchObject({ user: { id: PEOPLE.iris } })
  // The times are ISO texts in UTC, so their first ten characters are the day. Comparing them
  // leaves out entries of earlier days.
  const today = new Date().toISOString().slice(0, 10)
  expect(auditLog(cloud).filter(({ createdAt }) => createdAt.startsWith(today))).toContainEqual(
    expect.objectContaining({ action: 'reset_two_factor', targetId: PEOPLE.iris, adminName: 'Ada Lindqvist' }),
  )

  await page.keyboard.press('Escape')
  // The search field lies behind the panel, so the panel must be gone before it is used.
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await page.getByRole('searchbox').fill('elise')
  await vi.waitFor(async () => expect(await page.getByRole('row').count()).toBe(2))
  await page.getByRole('row').nth(1).hover()
  await page.getByRole('button', { name: say('admin.users.deleteUser', { name: 'Elise Moreau' }) }).click()
  const question = page.getByRole('alertdialog')
  await question.getByRole('button', { name: say('common.delete') }).click()
  // The question stays open and gives the reason, and the account must still exist afterwards.
  await question.getByText(say('api.admin.deleteUserSharedData')).waitFor()
  await program.look('admin-delete-refused', '[role=alertdialog]')
  expect(accounts(cloud).find(({ name }) => name === 'Elise Moreau')).toBeDefined()
}, 120_000)

it('opens a workspace to read along in a browser, nothing on the desktop, and nothing at all to others', async () => {
  program = await Program.start({ as: 'ada' })
  const say = textsIn('en')
  const { cloud, webUrl } = program.cloud
  const visit = say('admin.workspaceDetail.visitWorkspace')
  const begun = () => supportAccesses(cloud).all().length
  // The page is a parameter because the same steps run on the desktop and in the browser.
  const find = async (page: Program['page']) => {
    await page.getByRole('searchbox').fill('harbour tea')
    await page.getByRole('gridcell', { name: 'Harbour Tea' }).first().click()
    await page.getByRole('dialog').getByRole('button', { name: visit }).click()
  }
  await program.goTo('/super-admin?tab=workspaces')
  await find(program.page)
  await program.page.getByText(say('admin.workspaceDetail.supportAccessInBrowser')).waitFor()
  // The desktop only explains where this is possible; no access may have been recorded there.
  expect(begun()).toBe(0)

  const { page, close } = await openInBrowser(`${webUrl}/login`)
  try {
    await signInByForm(page)
    await page.goto(`${webUrl}/super-admin?tab=workspaces`)
    // Waiting for the new window has to begin before the click that opens it, or its event could
    // be missed. That is why the promise is awaited only after `find`.
    const window = page.context().waitForEvent('page')
    await find(page)
    const visited = await window
    await visited.waitForURL(/\/o\/harbour-tea\/w\/main/)
    await visited.getByText(say('supportAccess.banner.readOnly')).waitFor()
    expect(begun()).toBe(1)
  } finally {
    await close()
  }

  await program.signIn('marc')
  await program.goTo('/super-admin?tab=users')
  // The desktop keeps its route behind `#`. Somebody without the right is led from the
  // administration to a workspace.
  await program.page.waitForURL(/#\/o\//)
}, 120_000)
