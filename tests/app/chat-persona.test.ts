/*
 * Tests conversations with agents: a guided dialogue, follow-up questions, and decisions or
 * replies offered as buttons. Each test opens one conversation by its address and presses what the
 * messages offer, then compares the page with stored messages and subjects. Faults in the cloud
 * lose or refuse a request, to show that a retry neither doubles a message nor leaves a button
 * dead. The tests change seeded rows directly, and need the conversation to be open before they
 * begin.
 */
import { afterEach, expect, it } from 'vitest'
import { messages } from '../../cloud/chat/chat.ts'
import { initiatives, tellFollowUp } from '../../cloud/chat/follow-ups.ts'
import { seedId } from '../../cloud/seed/plan.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn, type Words } from '../support/texts.ts'

let program: Program
let t: (...words: Words) => string
afterEach(() => program.dispose())

const CHAT = '/orgs/acme/workspaces/default/chat/conversations'
const WITH_PELL = seedId(21, 31)

/**
 * Sets the shared program and texts, so the other helpers work only after this call. The buttons
 * it returns are sought inside the conversation, which keeps equal names elsewhere on the page out
 * of the way.
 */
async function start(language: Language, conversationId: string, ws = 'default') {
  program = await Program.start({ language, as: SPEAKERS[language] })
  t = textsIn(language)
  await program.goTo(`/o/acme/w/${ws}/delegation?chat=${conversationId}`)
  const talk = program.page.getByTestId('app-chat-scroll')
  await talk.waitFor()
  // The field for the next message takes the focus once the conversation is open.
  await program.page.locator('[contenteditable=true]:focus').waitFor()
  return { page: program.page, talk, press: (name: string) => talk.getByRole('button', { name, exact: true }) }
}

/**
 * Returns a number rather than a yes or no, so that a message stored twice is noticed.
 */
const countSaid = (text: string) =>
  messages(program.cloud.cloud).filter(
    ({ conversationId, contentText }) => conversationId === WITH_PELL && contentText === text,
  ).length

it('guides people as often as they ask, and says nothing twice when an answer is lost', async () => {
  const { page, press } = await start('en', WITH_PELL)
  const question = t('pell.guide.refine.focus')
  const refine = press(t('pell.actions.refine_configuration'))
  await refine.dblclick()
  const choice = press(t('pell.guide.refine.focus.autonomy'))
  await choice.focus()
  // Added after the first step of the guide has gone through, so that it meets the request made by
  // the choice.
  program.cloud.cloud.faults.add({ kind: 'lose', method: 'POST', path: `${CHAT}/${WITH_PELL}/pell-guide` })
  await page.keyboard.press('Enter')
  // The three texts are the question, the chosen answer and the acknowledgement, in this order.
  const countTurns = () =>
    (['focus', 'focus.autonomy', 'ack.autonomy'] as const).map((key) => countSaid(t(`pell.guide.refine.${key}`)))
  await expect.poll(countTurns, { timeout: 10_000 }).toEqual([1, 1, 1])
  await expect.poll(() => page.getByText(t('pell.guide.typing', { name: 'Pell' })).count()).toBe(0)
  // Counts again once the typing sign has gone. The poll above stops at the first [1, 1, 1], and a
  // late repeat, such as [1, 2, 2], would slip past it.
  expect(countTurns()).toEqual([1, 1, 1])
  expect(await page.getByRole('alert').count()).toBe(0)
  await program.look('chat-guide')

  await page
    .getByRole('button', { name: t('appChat.close') })
    .first()
    .click()
  await page.getByRole('button', { name: t('appChat.open') }).click()
  await refine.click()
  // Asking again on purpose does count: the same question now stands there twice, where the double
  // click had produced it once.
  await expect.poll(() => countSaid(question)).toBe(2)
})

it('answers a subject wherever it stands, and reads the follow-up anew around unsaved settings', async () => {
  const { page, talk } = await start('en', WITH_PELL)
  const { cloud } = program.cloud
  const subject = initiatives(cloud).get(seedId(70, 0))!
  // A card is read once somebody sees it.
  for (const { id, metadata } of messages(cloud).filter(({ conversationId }) => conversationId === WITH_PELL))
    if (metadata?.['initiativeId'] === subject.id) {
      await talk.locator(`[data-message="${id}"]`).scrollIntoViewIfNeeded()
      await talk.locator(`[data-message="${id}"]`).getByText(subject.title).waitFor()
    }
  const card = talk.getByRole('article', { name: t('pellFollowUp.title') }).filter({ hasText: subject.title })
  await card
    .first()
    .getByRole('button', { name: t('pellFollowUp.otherAnswer') })
    .click()
  await card.first().getByRole('textbox').fill('The one in Paris')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect.poll(() => subject.resolution).toBe('The one in Paris')
  // The subject stands in two cards. The answer given in the first must appear in the second as
  // well.
  await expect.poll(() => card.getByText('The one in Paris').count()).toBe(2)

  await page.getByRole('button', { name: t('pellFollowUp.title') }).click()
  const panel = page.getByRole('dialog', { name: t('pellFollowUp.title') })
  const follow = panel.getByRole('switch', { name: t('pellFollowUp.enable'), exact: true })
  await follow.click()
  // Changes the stored row itself and then announces it, while the switch in the open panel is
  // turned off but not saved. The panel has to take over the new title without putting the switch
  // back.
  subject.title = 'The provider is decided'
  tellFollowUp(cloud, subject)
  await panel.getByText(subject.title).waitFor()
  expect(await follow.isChecked()).toBe(false)
  await panel.getByText(t('pellFollowUp.unsaved')).waitFor()
  await program.look('chat-follow-up', '[role=dialog]')
  await panel.getByRole('button', { name: t('pellFollowUp.save') }).click()
  await panel.getByText(t('pellFollowUp.lifecycle.disabled'), { exact: true }).first().waitFor()
})

it('gives the buttons back when a decision did not arrive, and keeps what an agent wrote whole', async () => {
  const { press, talk } = await start('fr', seedId(21, 115), 'atelier')
  const approve = talk.getByRole('button', { name: t('approval.approve') }).last()
  program.cloud.cloud.faults.add({
    kind: 'refuse',
    method: 'POST',
    path: '/orgs/acme/workspaces/atelier/agent-runtime',
  })
  // The first decision is refused. The click after the alert waits for an enabled button, so it
  // would time out if the refusal left the button locked.
  await approve.press('Enter')
  await talk.getByRole('alert').waitFor()
  await approve.click()
  await talk.getByText(t('appChat.proposalStatusApproved'), { exact: true }).last().waitFor()
  // The option is also offered as a button, yet it must still stand as a list item in the agent's
  // own text.
  expect(await talk.getByRole('listitem').filter({ hasText: 'Attendre lundi' }).count()).toBe(1)
  await press('Attendre lundi').dblclick()
  // Both conditions are needed: the text of the option and a link to the message it answers. The
  // double click may store one such reply.
  const isReply = ({ replyToId, contentText }: { replyToId: string | null; contentText: string }) =>
    replyToId !== null && contentText === 'Attendre lundi'
  await expect.poll(() => messages(program.cloud.cloud).filter(isReply).length).toBe(1)
  await program.look('chat-offers')
})
