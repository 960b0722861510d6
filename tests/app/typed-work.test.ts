/*
 * Checks that typed text and moved cards survive a bad connection, a reload, the end of the
 * program and the end of a session. Each test puts faults into the program's cloud first, then
 * types or moves through the page, and reads the cloud's tables to see what arrived. What could
 * not be sent has to come back in its field later.
 */
import { afterEach, expect, it } from 'vitest'
import { agents } from '../../cloud/agents/agents.ts'
import { cards } from '../../cloud/projects/cards.ts'
import { projects } from '../../cloud/projects/projects.ts'
import { columns, scopeTasks } from '../../cloud/projects/scopes.ts'
import { WORKSPACE } from '../../cloud/seed/ids.ts'
import { sessions } from '../../cloud/server/accounts.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())
const say = textsIn('en')

it('stores what is typed and moved once, over a slow cloud, lost answers and a reload, and keeps the rest for the next start', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  const { id } = projects(cloud).find(({ name }) => name === 'Website relaunch')!
  const api = `/orgs/acme/workspaces/default/projects/${id}`
  await program.goTo(`/o/acme/w/default/projects/${id}`)

  const typed = ['Delta one', 'Epsilon two', 'Zeta tri', 'Eta four']
  // One answer gets lost and others come 400 ms late while four titles are typed without a pause,
  // so requests overlap and one may have to be repeated.
  cloud.faults.add({ method: 'POST', path: api, kind: 'lose' })
  cloud.faults.add({ method: 'POST', path: api, kind: 'delay', delayMs: 400, times: 3 })
  await page
    .getByRole('button', { name: say('card.addCard') })
    .first()
    .click()
  await page.keyboard.type(typed.map((title) => `${title}\n`).join(''), { delay: 20 })
  // Both patterns must match: 'Delta one' has 'one' and 'ta ', 'Epsilon two' has 'two' and 'lon '.
  // Titles cut short or mixed up by the typing drop out.
  const stored = () =>
    cards(cloud)
      .all()
      .filter((row) => row.projectId === id && row.title.match(/one|two|tri|four/) && row.title.match(/ta |lon /))
      .map(({ title }) => title)
  // The whole list is compared, so a title stored twice or in another order fails.
  await expect.poll(stored, { timeout: 20_000 }).toEqual(typed)
  await page.keyboard.press('Escape')

  // The first move gets no answer, and the window is loaded anew before anybody notices.
  cloud.faults.add({ method: 'PATCH', path: `${api}/scopes`, kind: 'hang' })
  const moved = ['Delivery times per country', 'Make the product search forgive typos']
  for (const title of moved) {
    await page.getByRole('group', { name: title, exact: true }).focus()
    // The card is moved by keyboard: Space picks it up, the arrow carries it one column to the
    // right, Space puts it down.
    for (const key of ['Space', 'ArrowRight', 'Space']) await page.keyboard.press(key)
  }
  // A card's column is not on its own row: the way leads from the card to its scope task and from
  // there to the column.
  const placeOf = (title: string) => {
    const card = cards(cloud).find((row) => row.title === title)!
    return columns(cloud).get(scopeTasks(cloud).find(({ taskId }) => taskId === card.id)!.columnId!)?.name
  }
  await expect.poll(() => placeOf(moved[1]!)).toBe('Done')
  // The second move has arrived while the first still hangs, so the reload really happens with a
  // change unsent.
  expect(placeOf(moved[0]!)).toBe('Review')
  await page.reload()
  await expect.poll(() => placeOf(moved[0]!), { timeout: 20_000 }).toBe('Done')

  const addCard = page.getByRole('button', { name: say('card.addCard') }).first()
  await addCard.click()
  await page.keyboard.type('Half a ti')
  // The window may be gone before the call answers; void keeps evaluate from waiting for its
  // result.
  await page.evaluate(() => void window.quillon!.windowControls.close())
  await expect.poll(() => program.hasEnded()).toBe(true)
  await program.quit()
  const opened = await program.open()
  // The program has to reach an address of its own first, or its start could override the one
  // asked for next.
  await opened.waitForURL(/#\/o\//)
  await program.goTo(`/o/acme/w/default/projects/${id}`)
  await expect.poll(() => opened.getByLabel(say('card.titlePlaceholder')).inputValue()).toBe('Half a ti')
})

it('gives the rules of an agent back that the cloud refused before the session ended', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  const scout = () => agents(cloud).find(({ slug, workspaceId }) => slug === 'scout' && workspaceId === WORKSPACE)!
  const { id } = scout()
  const address = `/o/acme/w/default/gallery/agents?panels=${encodeURIComponent(`agent-instructions:${id}-instructions`)}`
  const rule = page.getByRole('textbox', { name: say('agent.instructions.rules.editorTitle', { number: 1 }) })
  await program.goTo(address)
  await rule.waitFor()
  // Enough refusals that no repeated attempt gets through before the session ends.
  cloud.faults.add({ method: 'PATCH', path: '/orgs/acme/workspaces/default/agents', kind: 'refuse', times: 1000 })
  await rule.fill('Ask before you delete.')
  await program.goTo('/o/acme/w/default/knowledge')
  await page.getByText(say('forms.keptHere')).waitFor()
  // Nothing is awaited between this and lifting the faults, so no attempt can store the rule under
  // the old session.
  for (const { id: token } of sessions(cloud).all()) sessions(cloud).remove(token)
  cloud.faults.clear()

  await program.signIn('ada')
  await program.goTo(address)
  await expect.poll(() => rule.inputValue()).toBe('Ask before you delete.')
  // The field shows the kept text first; the cloud must receive it too, without another key being
  // pressed.
  await expect.poll(() => scout().rules?.[0]).toBe('Ask before you delete.')
})
