/*
 * Takes one project's mail through reading, answering, card suggestions, undoing a send and the
 * settings, in English and in French. `start()` opens the program and returns helpers bound to the
 * language; the page is used through them, and the results are read from the cloud's drafts,
 * threads and cards. The steps build on each other: the draft begun early is deleted, continued,
 * sent, taken back and sent again later on.
 */
import { afterEach, expect, it } from 'vitest'
import { cards } from '../../cloud/projects/cards.ts'
import { drafts } from '../../cloud/mail/mail-drafts.ts'
import { mailThreads } from '../../cloud/mail/mail.ts'
import { MAIL, SENDERS } from '../../cloud/seed/mail-lines.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import type { TextKey } from '../../renderer/core/texts.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

async function start(language: Language) {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const t = textsIn(language)
  // Places and mail subjects are both kept with English at 0 and French at 1, so one index serves
  // the two.
  const at = language === 'en' ? 0 : 1
  const { page, cloud } = program
  return {
    t,
    page,
    cloud: cloud.cloud,
    open: (project: 'web' | 'dispute', view = 'messages') =>
      program.goTo(
        `/o/acme/w/${language === 'en' ? 'default' : 'atelier'}/projects/${PLACES[at]![project].id}?view=${view}`,
      ),
    subject: (line: number) => MAIL[line]!.subject[at]!,
    row: (line: number) => page.getByRole('row').filter({ hasText: MAIL[line]!.subject[at]! }),
    button: (key: TextKey) => page.getByRole('button', { name: t(key), exact: true }),
  }
}

it.each(['en', 'fr'] as const)('reads, answers and files the mail of a project (%s)', async (language) => {
  const { t, page, cloud, open, subject, row, button } = await start(language)
  await open('web')
  await row(0).waitFor()
  await program.look('mail')

  // What is typed is in the draft, however quickly somebody turns to another conversation.
  await row(1).click()
  await page.keyboard.press('r')
  const text = page.getByRole('textbox', { name: t('mail.replyBodyPlaceholder') })
  await text.click()
  await page.keyboard.type('Upright')
  await program.look('mail-reply')
  // Turns away right after the last key, without waiting for a save, so the draft must be kept by
  // the change of conversation itself.
  await row(0).click()
  await page.getByRole('heading', { name: subject(0) }).waitFor()
  // Also checks the recipient: the reply goes to the sender, without an address having been typed.
  expect(drafts(cloud).find(({ bodyText }) => bodyText === 'Upright')).toMatchObject({ to: [SENDERS.harbor.email] })

  // A suggestion becomes a card.
  await button('mail.reviewSuggestions').click()
  // Counted before the click, since the project already has cards; the two suggestions must add
  // exactly 2.
  const before = cards(cloud).all().length
  await button('mail.createAllSuggestions').click()
  await button('mail.reviewSuggestions').waitFor({ state: 'detached' })
  await expect.poll(() => cards(cloud).all().length).toBe(before + 2)

  // The draft opens with its conversation, and goes out once.
  await row(1).click()
  await text.click()
  await page.keyboard.press('End')
  // Somebody deletes it meanwhile: what was written goes on in a new one.
  drafts(cloud).remove(drafts(cloud).find(({ bodyText }) => bodyText === 'Upright')!.id)
  await page.keyboard.type(', please')
  await page.getByText(t('mail.draftMoved')).waitFor()
  // The new draft must hold the old words as well as the added ones, not just what was typed after
  // the deletion.
  await expect.poll(() => drafts(cloud).find(({ bodyText }) => bodyText === 'Upright, please')).toBeTruthy()
  // One POST loses its answer on the way. Together with the count of answers at the end, this
  // shows that uncertainty about a request doesn't produce a second mail.
  cloud.faults.add({ kind: 'lose', method: 'POST', path: '/orgs/acme/workspaces', times: 1 })
  await button('mail.send').click()
  await page.getByText(t('mail.sendUndoableAnnounced')).waitFor()
  // Who looks elsewhere for a moment can still take it back.
  await open('web', 'documents')
  // Waits until the mail view is really gone; otherwise coming back might not be a return at all.
  await button('mail.compose').waitFor({ state: 'detached' })
  await open('web')
  await button('mail.undoSend').click()
  await text.waitFor()
  await button('mail.send').click()
  // Looks the thread up again on each call and counts its messages that begin with the written
  // text.
  const answers = () =>
    mailThreads(cloud)
      .find((thread) => thread.subject === subject(1))!
      .messages.filter(({ body }) => body.startsWith('Upright, please'))
  // The long wait leaves room for the time during which a send can still be undone.
  await page.getByText(t('mail.sent'), { exact: true }).first().waitFor({ timeout: 20_000 })
  // Two clicks on send with an undo in between must leave a single message.
  expect(answers()).toHaveLength(1)

  await button('mail.compose').click()
  await page.getByRole('textbox', { name: t('mail.subject'), exact: true }).waitFor()
  await program.look('mail-new')
  await button('mail.settingsTitle').click()
  await button('mail.settings.backToMail').waitFor()
  await program.look('mail-settings')
})
