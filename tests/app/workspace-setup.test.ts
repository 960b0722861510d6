/*
 * Follows two ways of getting started: a new account that is led from its brief to a project, and
 * a fresh installation that connects a local tool and gives its agent a first card. The first test
 * works with the keyboard and breaks chosen requests to see that a retry goes on from the same
 * place. The second runs the real Codex behind a small script that plays the signed-out state, and
 * ends at the mission stored in the cloud. What the tests start is cleared away in `afterEach`,
 * the program before the tools it uses.
 */
import { writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, expect, it, vi } from 'vitest'
import { agents } from '../../cloud/agents/agents.ts'
import { missions } from '../../cloud/agents/missions.ts'
import { openAccount } from '../../cloud/people/sign-up.ts'
import { addCard } from '../../cloud/projects/cards.ts'
import { projects } from '../../cloud/projects/projects.ts'
import { accounts, hashPassword } from '../../cloud/server/accounts.ts'
import { organizations, workspaces } from '../../cloud/server/directory.ts'
import { PEOPLE } from '../../cloud/seed/ids.ts'
import { PROJECTS } from '../../cloud/seed/plan.ts'
import { DesktopTools } from '../support/desktop-tools.ts'
import { Program, type Language } from '../support/program.ts'
import { startRealTool } from '../support/real-tools.ts'
import { textsIn } from '../support/texts.ts'

let program: Program | undefined
const ending: (() => void)[] = []
afterEach(async () => {
  await program?.dispose()
  // Cleared so that a test which fails before starting its own program does not dispose of the
  // previous one again.
  program = undefined
  // `splice(0)` empties the list while handing over its entries, so each ending runs once.
  for (const end of ending.splice(0)) end()
})

const SIGN_IN = { email: 'camille@example.test', password: 'a new password' }

it.each<Language>(['en', 'fr'])(
  'leads a new account by keyboard from its brief to its project, through a reload and refusals: %s',
  async (language) => {
    program = await Program.start({ language })
    const { page } = program
    const { cloud } = program.cloud
    const { email, password } = SIGN_IN
    const passwordHash = hashPassword(password)
    const account = openAccount(cloud, { email, name: 'Camille Roux', language, passwordHash, emailVerified: true })
    // The spy still lets the real `change` do its work and merely records the calls, which are
    // counted at the end.
    const saved = vi.spyOn(accounts(cloud), 'change')
    // Signs in through the program's own bridge in the page. The reload then lets it start as it
    // would for somebody already signed in.
    await page.evaluate((credentials) => window.quillon!.session.login(credentials), SIGN_IN)
    await page.reload()

    const say = textsIn(language)
    // A step and its phase are both part of the selector, so waiting for `business_domain` in
    // `error` is not satisfied by the same step in `ready`.
    const at = (step: string, phase = 'ready') =>
      page.locator(`[data-onboarding-step=${step}][data-onboarding-phase=${phase}]`).waitFor()
    /** Goes on with Tab until the control has the focus. */
    const press = async (name: string) => {
      const control = page.getByRole('button', { name, exact: true })
      // Focus is checked after each Tab, up to 60 stops. The limit turns an unreachable control
      // into a clear error instead of an endless loop.
      for (let stops = 0; stops < 60; stops++) {
        await page.keyboard.press('Tab')
        if (await control.evaluate((element) => element === document.activeElement)) return page.keyboard.press('Enter')
      }
      throw new Error(`The keyboard does not reach "${name}".`)
    }
    const refuseOnce = (address: string) => cloud.faults.add({ kind: 'refuse', status: 503, path: address })
    const { slug } = organizations(cloud).find(({ ownerId }) => ownerId === account.id)!

    await at('brief')
    const brief = 'A portal where customers follow their orders.'
    // Typed without focusing anything first, so the field for the brief must have the focus as
    // soon as the step is ready.
    await page.keyboard.type(brief)
    await program.look('setup-brief')
    await press(say('onboarding.setup.next'))
    await at('business_domain')
    await press(language === 'fr' ? 'Logiciel' : 'Software')
    await program.look('setup-domain')

    // After the reload the setup begins at the brief again, but the text typed before must still
    // be there.
    await page.reload()
    await at('brief')
    expect(await page.getByRole('textbox').inputValue()).toBe(brief)
    await press(say('onboarding.setup.next'))
    await at('business_domain')
    // The refusal leaves the setup on the same step in its error phase, and the retry has to lead
    // on to the preview.
    refuseOnce(`/orgs/${slug}/workspaces/default/setup-wizard/draft`)
    await press(say('onboarding.setup.next'))
    await at('business_domain', 'error')
    await program.look('setup-refused')
    await press(say('onboarding.setup.retry'))
    await at('preview')
    await program.look('setup-preview')

    await press(say('onboarding.setup.apply'))
    await at('done', 'done')
    await program.look('setup-done')
    // This refusal comes after the setup has been applied, when the project is there already and
    // just the completion of the onboarding is missing. The retry must finish that part.
    refuseOnce('/auth/onboarding/complete')
    await press(say('onboarding.tunnel.reviewBrief'))
    await at('preview', 'error')
    await press(say('onboarding.setup.retry'))
    const [project] = projects(cloud).filter(({ description }) => description === brief)
    // The doubled backslash leaves `\?` in the pattern, a literal question mark where the query
    // begins.
    await page.waitForURL(new RegExp(`/projects/${project!.id}\\?.*setup=ai`))
    expect(workspaces(cloud).get(project!.workspaceId)).toMatchObject({ setupCompleted: true })
    // Across the refusal and the retry, the time of completion may be written to the account a
    // single time.
    expect(saved.mock.calls.filter(([, fields]) => fields.onboardingCompletedAt)).toHaveLength(1)
  },
)

/**
 * The answer that Codex will be made to give: prose for the reader, then a marker followed by JSON
 * on one line. The last test looks for the sentence from the prose on the card.
 */
const REPORT = `**Summary**\nThe checkout has three steps now.\n\nQUILLON_RESULT: ${JSON.stringify({
  resolutionStatus: 'done',
  objectiveMet: true,
  outputVariables: {},
  verification: { status: 'passed', summary: 'Ran the tests' },
  remainingWork: [],
  completedSubtaskIds: [],
  completedChecklistItemIds: [],
})}`

/** The real Codex, in which nobody is signed in until somebody may. */
async function signedOutCodex() {
  const codex = await startRealTool('codex')
  ending.push(codex.dispose)
  const tools = new DesktopTools()
  // The first folder on the path is where the installed `codex` is expected. Its full path goes
  // into the script, which bears the same name and might otherwise call itself.
  const installed = path.join(process.env['PATH']!.split(path.delimiter)[0]!, 'codex')
  // Two marker files carry the state between processes: the test creates `allowed`, and the script
  // creates `signed-in`.
  const [allowed, signedIn] = [path.join(tools.folder, 'allowed'), path.join(tools.folder, 'signed-in')]
  // A login exits with 0 in either case but leaves its mark only once it is allowed. Listing the
  // models fails until that mark exists; everything else goes on to the real tool with its
  // arguments unchanged.
  const script = `case "$*" in
  login*) [ -e '${allowed}' ] && touch '${signedIn}'; exit 0;;
  *"debug models"*) [ -e '${signedIn}' ] || exit 1;;
esac
exec '${installed}' "$@"`
  writeFileSync(path.join(tools.folder, 'codex'), `#!/bin/sh\n${script}\n`, { mode: 0o755 })
  // Stands in for the folder dialog and answers at once with the repository's path, so that
  // choosing a folder needs no hand.
  tools.script('zenity', `echo '${codex.repository}'`)
  return { codex, env: { ...tools.env, OPENAI_API_KEY: 'sk-test-openai' }, allow: () => writeFileSync(allowed, '') }
}

it('sets up an agent on a fresh install, which then works on its first card', async () => {
  const { codex, env, allow } = await signedOutCodex()
  program = await Program.start({ as: 'ada', env })
  const { page } = program
  const { cloud } = program.cloud
  // Removes the seeded missions, because the last check expects a list with exactly one entry.
  for (const { id } of missions(cloud).all()) missions(cloud).remove(id)
  const say = textsIn('en')
  await program.goTo('/o/acme/w/default/delegation?setup=local')
  const panel = page.getByRole('dialog', { name: say('activation.title') })
  const press = (name: string) => panel.getByRole('button', { name, exact: true }).click({ timeout: 60_000 })

  const connect = `${say('activation.connect')}: Codex`
  await panel.getByRole('button', { name: connect }).waitFor()
  await program.look('local-setup-apps', '[role=dialog]')
  // Comes after the look at the signed-out state. From here on the login started by the connect
  // button can leave its mark.
  allow()
  await press(connect)
  await panel.getByText(say('activation.connected'), { exact: true }).waitFor({ timeout: 60_000 })
  await press(say('activation.enable'))
  await press(say('activation.chooseFolder'))
  await press(say('activation.createAgent'))
  await panel.getByText(say('activation.created', { name: say('activation.agentName') })).waitFor()
  await program.look('local-setup-agent', '[role=dialog]')
  await press(say('activation.firstMission'))
  const projectId = PROJECTS.relaunch.id
  await page.waitForURL(new RegExp(`/projects/${projectId}\\?view=tasks`))

  // The answer must be in place before the mission is run from the card.
  codex.play(() => ({ answer: REPORT }))
  const agent = agents(cloud).find(({ name }) => name === say('activation.agentName'))!
  const title = 'Take a step out of the checkout'
  // Cards are assigned to the agent's user id, not to the id of the agent itself; the mission is
  // compared by the same user id below.
  const card = addCard(cloud, { projectId, title, creatorId: PEOPLE.ada, assigneeIds: [agent.userId] })
  await program.goTo(`/o/acme/w/default/projects/${projectId}?view=tasks&card=${card.id}`)
  const details = page.getByRole('dialog').filter({ hasText: title })
  await details.getByRole('button', { name: say('card.mission.run'), exact: true }).click()
  await details.getByText('The checkout has three steps now.').first().waitFor({ timeout: 60_000 })
  expect(missions(cloud).all()).toMatchObject([{ status: 'completed', agentUserId: agent.userId }])
}, 240_000)
