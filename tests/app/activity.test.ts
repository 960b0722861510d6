/*
 * Follows what reaches a person while agents work: notifications, running missions, and the inbox
 * with its questions and deliveries. Each test starts its own program through `begin`, which signs
 * in the speaker of the language and opens that speaker's workspace. The tests then change records
 * in the cloud directly, let the page react, and read the same records again to see what the page
 * has stored. The last group takes pictures of these screens in both languages and two window
 * sizes.
 */
import { afterEach, describe, expect, it } from 'vitest'
import { agents } from '../../cloud/agents/agents.ts'
import { attentions } from '../../cloud/projects/card-talk.ts'
import { addMission, changeMission, reportProgress } from '../../cloud/agents/missions.ts'
import { feedback } from '../../cloud/people/feedback.ts'
import { notifications } from '../../cloud/people/notifications.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { CARDS, PROJECTS } from '../../cloud/seed/plan.ts'
import { storageKeyOf, type AiTask } from '../../renderer/contexts/ai-tasks/task.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

const HOMES = { en: '/o/acme/w/default', fr: '/o/acme/w/atelier' }
const SIZES = { usual: { width: 1180, height: 760 }, small: { width: 980, height: 640 } }

let program: Program
afterEach(() => program.dispose())

/**
 * The language is read from `program` at each call, so this works only after `begin`.
 */
const t = (...words: Words) => textIn(program.language, ...words)

async function begin(language: Language = 'en', env = {}) {
  program = await Program.start({ language, env, as: SPEAKERS[language] })
  await program.goTo(HOMES[language])
  return program.page
}

it('shows thirty notifications, marks them as seen in one go, then the older ones and a comment', async () => {
  const page = await begin()
  const own = notifications(program.cloud.cloud).filter(({ userId }) => userId === PEOPLE.ada)
  // 31 are left, one more than the panel shows at first, so that loading more has exactly one row
  // to add.
  for (const row of own.slice(31)) notifications(program.cloud.cloud).remove(row.id)
  // Counted before the panel opens: opening it sets `readAt` on these very rows, and the count
  // would then be 0.
  const unread = own.slice(0, 31).filter(({ readAt }) => !readAt).length
  // Exactly one comment stays unread. It adds 1 to the bell, and it is what the bell still counts
  // after the notifications are seen.
  for (const [at, row] of feedback(program.cloud.cloud).all().entries())
    Object.assign(row, { isUnread: at === 0, isAnswerUnread: false })
  await page.reload()
  // The comma before the number and the space after it keep 1 from matching 11 or 12, as a name
  // given as a string matches any part.
  const bell = (count: number) => page.getByRole('button', { name: `${t('sidebar.notifications')}, ${count} ` })
  await bell(unread + 1).click()
  const panel = page.getByRole('dialog', { name: t('sidebar.notifications') })
  const rows = panel.getByRole('listitem')
  await expect.poll(() => rows.count()).toBe(30)
  await bell(1).waitFor()
  // All 31 are marked in the cloud, even the one that is not among the thirty rows on screen.
  expect(own.slice(0, 31).every(({ readAt }) => readAt)).toBe(true)
  // The panel still offers this button for as many rows as were unread before, although the cloud
  // has them all as read by now.
  expect(await panel.getByRole('button', { name: t('sidebar.markAsRead') }).count()).toBe(unread)
  await panel.getByRole('button', { name: t('sidebar.notificationsLoadMore') }).click()
  await expect.poll(() => rows.count()).toBe(31)
  await panel.getByRole('button', { name: t('sidebar.markAllRead') }).click()
  // With nothing unread, the name of the bell carries no number any more, which the exact match
  // proves.
  await page.getByRole('button', { name: t('sidebar.notifications'), exact: true }).waitFor()
})

it('goes on with a mission after a reload, and says when it is blocked', async () => {
  const page = await begin()
  const { cloud } = program.cloud
  const mission = addMission(cloud, {
    workspaceId: WORKSPACE,
    agentUserId: 'a',
    launcherUserId: PEOPLE.ada,
    objective: 'x',
    status: 'running',
    card: { id: CARDS.search.id, title: CARDS.search.title },
  })
  const step = () => reportProgress(mission, { event: 'step_started', data: { toolId: 'run_tests' } })
  for (const _ of ['one', 'two', 'three']) step()
  // This stands for what the page had stored before the reload. Three steps are reported and
  // `eventIndex` is 2, so one step remains to be taken in, and the panel counts it as step 1.
  const task: AiTask = {
    id: `mission-${mission.id}`,
    type: 'mission',
    entityId: mission.id,
    orgSlug: 'acme',
    wsSlug: 'default',
    status: 'running',
    progress: 18,
    eventIndex: 2,
    readAt: null,
    subjectTitle: 'Search',
  }
  // The key belongs to the signed-in person. The entry is written first and the page reloaded
  // after, so that the app finds it when it starts.
  await page.evaluate(
    ([key, stored]) => localStorage.setItem(key!, stored!),
    [storageKeyOf(PEOPLE.ada), JSON.stringify([task])],
  )
  await page.reload()
  await page.getByRole('button', { name: new RegExp(t('aiTasks.title')) }).click()
  const panel = page.getByRole('dialog', { name: t('aiTasks.title') })
  // Only the third step is news: two were taken in before.
  await panel.getByText(t('aiTasks.phaseStepTool', { step: 1, toolId: 'run_tests' })).waitFor()
  await page.keyboard.press('Escape')
  // What ends while the list is open counts as read.
  await panel.waitFor({ state: 'hidden' })

  reportProgress(mission, { event: 'complete', data: {} })
  // The status says `completed`, but the resolution says `blocked`: the message has to follow the
  // resolution.
  changeMission(cloud, mission.id, { status: 'completed', resolutionStatus: 'blocked' })
  await page.getByText(t('aiTasks.ended.blocked')).waitFor()
  await page.getByRole('button', { name: `${t('aiTasks.title')}, 1` }).waitFor()
})

describe('the inbox', () => {
  it('keeps an answer that no agent can go on with, and sends the same one again', async () => {
    const page = await begin()
    const { cloud } = program.cloud
    const setAgents = (status: 'paused' | 'active') => {
      for (const agent of agents(cloud).all()) agent.status = status
    }
    // This is the cloud's own record and not a copy, so its later status can be read from it
    // directly.
    const question = attentions(cloud).find(({ cardId }) => cardId === CARDS.pricing.id)!
    await program.goTo(`${HOMES.en}/delegation?item=attention:${question.id}`)
    const answer = page.getByLabel(t('delegation.yourAnswer'))
    await answer.fill('Both')
    // The agents are paused only once the answer is typed, so that it is sent at a moment when
    // none can go on.
    setAgents('paused')
    await page.getByRole('button', { name: t('delegation.answerAndContinue') }).click()
    await page.getByText(t('delegation.answerSavedResumeFailed')).waitFor()
    await page.getByRole('heading', { name: t('delegation.resumePending') }).waitFor()
    // The question stays open although the answer is kept, since no agent has taken it up.
    expect(question.status).toBe('open')
    await program.look('delegation-answer-kept')

    setAgents('active')
    // Nothing is typed again: the text stored below must come from the answer that was kept.
    await page.getByRole('button', { name: t('delegation.retryResume') }).click()
    await page.getByText(t('delegation.replySaved')).waitFor()
    expect(question).toMatchObject({ status: 'resolved', resolutionText: 'Both' })
    // The next one has taken its place.
    await page
      .getByRole('region', { name: t('delegation.detail') })
      .getByRole('heading')
      .first()
      .waitFor()
    expect(await page.getByText(question.title).count()).toBe(0)
  })

  it('shows a delivered PDF under the policy of the page', async () => {
    // This test needs Chromium, whose built-in PDF viewer runs as an extension in a frame of its
    // own.
    const page = await begin('en', { QUILLON_BROWSER: 'chromium' })
    await program.goTo(`${HOMES.en}/delegation?tab=deliveries`)
    await page.getByRole('row', { name: CARDS.search.title }).first().click()
    await page.getByRole('tab', { name: /\.pdf$/ }).click()
    // The frame with the viewer's address exists only if the page's policy let the document load;
    // an `iframe` element alone would not show that.
    await expect.poll(() => page.frames().some((frame) => frame.url().startsWith('chrome-extension://'))).toBe(true)
    expect(await page.locator('iframe').getAttribute('src')).toMatch(/^blob:/)
  })
})

describe.each<Language>(['en', 'fr'])('in %s', (language) => {
  it('shows what happens and what waits, in a usual window and in the smallest', async () => {
    const page = await begin(language)
    // Each language has its own workspace, so the card that was delivered differs as well.
    const search = language === 'fr' ? CARDS.recherche : CARDS.search
    for (const [size, viewport] of Object.entries(SIZES)) {
      await page.setViewportSize(viewport)
      await program.goTo(HOMES[language])
      for (const [panel, key] of [
        ['notifications', 'sidebar.notifications'],
        ['aiTasks', 'aiTasks.title'],
      ] as const) {
        // The panel is opened by the address and not by a click, and a first entry must be there
        // before the picture is taken.
        await program.goTo(`${HOMES[language]}?appPanel=${panel}`)
        await page
          .getByRole('dialog', { name: t(key) })
          .getByRole('listitem')
          .first()
          .waitFor()
        await program.look(`${panel}-${size}`)
      }
      await program.goTo(`${HOMES[language]}/delegation`)
      await page
        .getByRole('row', { name: PROJECTS[language === 'fr' ? 'refonte' : 'relaunch'].name })
        .first()
        .waitFor()
      await program.look(`delegation-${size}`)
      await program.goTo(`${HOMES[language]}/delegation?tab=deliveries`)
      await page.getByRole('row', { name: search.title }).first().click()
      await page.getByRole('tab').first().waitFor()
      await program.look(`delivery-${size}`)
    }
    // Eight screens, each with its accessibility check.
  }, 120_000)
})
