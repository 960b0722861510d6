import { afterEach, expect, it } from 'vitest'
import { errorIssues } from '../../cloud/people/error-issues.ts'
import { feedback, feedbackMessages } from '../../cloud/people/feedback.ts'
import { JONAS } from '../../cloud/seed/feedback.ts'
import { PEOPLE, SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { paint } from '../../cloud/server/pictures.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

const HOME = '/o/acme/w/default'

let program: Program
afterEach(() => program.dispose())

const say = textsIn('en')
/** Marc reads French. */
const begin = async (as: 'ada' | 'marc') => {
  program = await Program.start({ language: as === 'marc' ? 'fr' : 'en', as })
  return program.page
}

/** Another administrator at another computer. */
async function jonas(method: string, path: string, body?: object) {
  const { url } = program.cloud
  const send = async (to: string, json: object | undefined, token = '') => {
    const headers = { 'content-type': 'application/json', ...(token && { authorization: `Bearer ${token}` }) }
    const isLogin = to === '/auth/login'
    const response = await fetch(url + to, {
      method: isLogin ? 'POST' : method,
      headers,
      ...(json && { body: JSON.stringify(json) }),
    })
    return (await response.json()) as Record<string, unknown>
  }
  const { access_token } = await send('/auth/login', { email: JONAS.email, password: SEED_PASSWORD })
  return send(path, body, String(access_token))
}

it('sends a comment with a picture once although the answer is lost, and shows what the team answers', async () => {
  const page = await begin('marc')
  const tell = textsIn('fr')
  const { cloud } = program.cloud
  const own = () => feedback(cloud).filter(({ userId }) => userId === PEOPLE.marc)
  const before = own().length
  await program.goTo(`${HOME}/team`)
  await page.getByRole('button', { name: tell('feedback.sendTitle') }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('textbox').fill('The list of the team jumps.')
  const buffer = paint(320, 200, [20, 40, 60], [90, 130, 190])
  await dialog.locator('input[type=file]').setInputFiles({ name: 'team.png', mimeType: 'image/png', buffer })
  await dialog.getByAltText(tell('feedback.imagePreview')).waitFor()
  await program.look('feedback-composer', '[role=dialog]')
  cloud.faults.add({ method: 'POST', path: '/feedback', kind: 'lose' })
  const send = dialog.getByRole('button', { name: tell('feedback.send'), exact: true })
  await send.click()
  await dialog.getByRole('alert').waitFor()
  await send.click()
  await page.getByRole('button', { name: tell('feedback.follow') }).click()
  expect(own()).toHaveLength(before + 1)
  const comment = own().at(-1)!
  expect(comment).toMatchObject({ context: { path: `${HOME}/team`, platform: 'desktop' } })
  const talk = page.getByRole('region', { name: tell('feedback.conversation') })
  await talk.getByText('The list of the team jumps.').waitFor()

  const address = `/admin/feedback/${comment.id}/messages`
  await jonas('POST', address, { body: 'Only for us', requestKey: 'note', internal: true })
  await jonas('POST', address, { body: 'It stands still now.', requestKey: 'answer', resolve: true })
  await page
    .locator('main')
    .getByRole('button', { name: tell('feedback.refresh') })
    .click()
  await talk.getByText('It stands still now.').waitFor()
  expect(await page.getByText('Only for us').count()).toBe(0)
  await expect.poll(() => comment.isAnswerUnread).toBe(false)
  await talk.getByRole('button', { name: tell('feedback.viewImage') }).click()
  await talk.getByAltText(tell('feedback.imagePreview')).waitFor()
  await program.look('feedback-own')
})

it('lets administrators answer and decide, one after the other', async () => {
  const page = await begin('ada')
  const { cloud } = program.cloud
  await program.goTo('/super-admin?tab=feedback')
  const comment = feedback(cloud).find(({ userId }) => userId === PEOPLE.marc)!
  await page.getByRole('row', { name: 'Marc Besson' }).click()
  const field = page.getByRole('textbox', { name: say('feedback.replyPlaceholder') })
  await field.fill('Half an answer')
  await program.look('feedback-admin')
  // Somebody else was quicker.
  await jonas('PATCH', `/admin/feedback/${comment.id}`, {
    priority: 'high',
    requestKey: 'jonas',
    expectedVersion: comment.version,
  })
  const choose = async (status: 'reviewing' | 'resolved') => {
    await page.getByRole('button', { name: new RegExp(say('feedback.statusLabel')) }).click()
    await page.getByRole('option', { name: say(`feedback.status.${status}`) }).click()
  }
  await choose('reviewing')
  await page.getByText(say('feedback.conflict')).waitFor()
  expect(comment.status).toBe('received')
  await page.getByRole('alert').locator('..').getByRole('button').click()
  await page.getByText(say('feedback.conflict')).waitFor({ state: 'detached' })
  await page.getByText(say('feedback.priorityUpdated')).waitFor()
  await choose('reviewing')
  await expect.poll(() => comment.status).toBe('reviewing')

  // A look at another comment takes nothing from what is being written.
  await page.getByRole('row', { name: 'Victor Hale' }).click()
  const talk = page.getByRole('region', { name: say('feedback.conversation') })
  await talk.getByText(/118 notes/).waitFor()
  expect(await talk.getByText(/^I audit four/).count()).toBe(0)
  for (let pages = 0; pages < 2; pages++) {
    const older = talk.getByRole('button', { name: say('feedback.older') })
    const rows = await talk.getByRole('listitem').count()
    await older.click()
    await expect.poll(() => talk.getByRole('listitem').count()).toBeGreaterThan(rows)
  }
  await talk.getByText(/^I audit four/).waitFor()
  await page.getByRole('row', { name: 'Marc Besson' }).click()
  await expect.poll(() => field.inputValue()).toBe('Half an answer')
  await choose('resolved')
  await page.locator('textarea:focus').waitFor()
  expect(comment.status).toBe('reviewing')
  await page.getByRole('button', { name: say('feedback.sendAndResolve') }).click()
  await expect.poll(() => comment.status).toBe('resolved')
  await expect.poll(() => field.inputValue()).toBe('')
  const answers = feedbackMessages(cloud).filter(({ body }) => body === 'Half an answer')
  expect(answers).toMatchObject([{ feedbackId: comment.id, authorId: PEOPLE.ada, internal: false }])
})

it('follows an error from the crash to its end, and back again', async () => {
  const page = await begin('ada')
  const { cloud } = program.cloud
  const crash = async () => {
    const before = errorIssues(cloud).all()
    const times = before.reduce((sum, { occurrenceCount }) => sum + occurrenceCount, 0)
    await program.goTo(`${HOME}/gallery/crash`)
    await expect
      .poll(() =>
        errorIssues(cloud)
          .all()
          .reduce((sum, { occurrenceCount }) => sum + occurrenceCount, 0),
      )
      .toBe(times + 1)
    return errorIssues(cloud)
      .all()
      .toSorted((a, b) => b.lastSeenAt.localeCompare(a.lastSeenAt))[0]!
  }
  const issue = await crash()
  await program.goTo('/super-admin?tab=errors')
  await page.locator('main').getByRole('row').first().getByText(issue.sampleMessage).click()
  const panel = page.getByRole('dialog')
  await panel.getByText('Ada Lindqvist').first().waitFor()
  await program.look('error-issue', '[role=dialog]')
  await panel.getByRole('button', { name: say('admin.errors.markResolved') }).click()
  await panel.getByText(new RegExp(say('admin.errors.reopen'))).waitFor()
  expect(issue).toMatchObject({ status: 'resolved', resolvedById: PEOPLE.ada })
  await page.reload()
  await page.getByRole('dialog').getByText(issue.sampleMessage).first().waitFor()
  expect(await crash()).toBe(issue)
  await program.goTo('/super-admin?tab=errors')
  const row = page.locator('main').getByRole('row').first()
  await row.getByText(say('admin.errors.regressed')).waitFor()
  await program.look('errors')
})

it('says that nothing is there, or that something failed', async () => {
  const page = await begin('ada')
  const { cloud } = program.cloud
  for (const row of feedback(cloud).all()) feedback(cloud).remove(row.id)
  await program.goTo('/feedback')
  await page.getByText(say('feedback.empty')).waitFor()
  await program.look('feedback-empty')
  cloud.faults.add({ path: '/admin/errors', kind: 'refuse', status: 500 })
  await program.goTo('/super-admin?tab=errors')
  await page.getByRole('alert').getByRole('button').waitFor()
  await program.look('errors-failed')
  await page.getByRole('alert').getByRole('button').click()
  await page.locator('main').getByRole('row').first().waitFor()
  await program.goTo('/super-admin?tab=alerts')
  await page.locator('main').getByRole('button', { expanded: false }).first().click()
  await program.look('alerts')
})
