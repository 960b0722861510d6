/*
 * Records a meeting with a simulated microphone and follows it until exactly one document exists,
 * in both languages. On the way the user goes elsewhere, calls off signing out and quitting, loses
 * the microphone and meets two different upload failures. The page shows the state of the
 * recording, the cloud's documents show the result, and the calls of a scripted `zenity` tell how
 * often the desktop asked. The order matters, as the recording must still be running when the
 * microphone goes.
 */
import { afterEach, expect, it } from 'vitest'
import { documents } from '../../cloud/documents/documents.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { DesktopTools } from '../support/desktop-tools.ts'
import { removeFolder } from '../support/remove-folder.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
let tools: DesktopTools
// The tools' folder is removed last, because the program may call its scripts until it has ended.
afterEach(async () => {
  await program.dispose()
  await removeFolder(tools.folder)
})

const HOME = { en: 'default', fr: 'atelier' } as const
const say = (...words: Words) => textIn(program.language, ...words)
const button = (...words: Words) => program.page.getByRole('button', { name: say(...words), exact: true })

it.each<Language>(['en', 'fr'])(
  'makes one document of a meeting whose microphone goes and whose upload fails, whatever else people do (%s)',
  async (language) => {
    tools = new DesktopTools()
    // Exit code 1 means cancel, so a question about quitting keeps the program open.
    tools.script('zenity', 'exit 1')
    // The two Chromium switches supply an artificial microphone and grant access to it without a
    // prompt, so the test needs neither hardware nor a click.
    program = await Program.start({
      language,
      as: SPEAKERS[language],
      env: tools.env,
      args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    })
    const { page } = program
    const { web } = PLACES[language === 'en' ? 0 : 1]!
    const { cloud } = program.cloud
    const made = () => documents(cloud).filter(({ docType, title }) => docType === 'meeting' && title === 'The launch')
    /** How often somebody who wanted to quit was asked. */
    const questions = () => tools.calls('zenity').filter((line) => line.includes('--question')).length
    // Wraps `getUserMedia` before the meeting asks for the microphone, because the stream can't be
    // reached from outside later. `unplug` then stops its tracks as if the device had gone.
    await page.evaluate(() => {
      const { mediaDevices } = navigator
      const open = mediaDevices.getUserMedia.bind(mediaDevices)
      mediaDevices.getUserMedia = async (wanted) => {
        const stream = await open(wanted)
        Object.assign(window, { unplug: () => stream.getTracks().forEach((track) => track.stop()) })
        return stream
      }
    })
    await program.goTo(`/o/acme/w/${HOME[language]}/projects/${web.id}?view=overview`)
    await button('overview.meetingMode').click()
    await page.getByRole('textbox', { name: say('meetingModal.titlePlaceholder') }).fill('The launch')
    await program.look('meeting-ready')
    await button('meetingModal.start').click()
    // The log must show a recognized word before the test goes on, so that there is something to
    // make a document of; either language's word will do.
    await page
      .getByRole('log')
      .getByText(/checkout|panier/)
      .waitFor()
    await program.look('meeting-recording')

    // Somewhere else it goes on, and nobody quits by mistake.
    await program.goTo(`/o/acme/w/${HOME[language]}/delegation`)
    const bar = page.getByRole('region', { name: say('meetingModal.title'), exact: true })
    await bar.getByText(say('meetingModal.statusRecording')).waitFor()
    await program.look('meeting-bar')
    await button('sidebar.userMenu').first().click()
    await page.getByRole('menuitem', { name: say('sidebar.logout') }).click()
    await page
      .getByRole('alertdialog')
      .getByRole('button', { name: say('common.cancel') })
      .click()
    await bar.getByText(say('meetingModal.statusRecording')).waitFor()
    await page.evaluate(() => window.quillon!.windowControls.close())
    await expect.poll(questions, { timeout: 10_000 }).toBe(1)
    expect(program.hasEnded()).toBe(false)

    const finalize = `/orgs/acme/workspaces/${HOME[language]}/projects/${web.id}/meetings/finalize`
    // Two faults wait on the same path and are used up in turn: the first upload is refused with
    // 500, and the retry loses its answer.
    cloud.faults.add({ kind: 'refuse', status: 500, method: 'POST', path: finalize })
    cloud.faults.add({ kind: 'lose', method: 'POST', path: finalize })
    await page.evaluate(() => (window as unknown as { unplug(): void }).unplug())
    await bar.getByRole('alert').waitFor()
    await button('meetingModal.open').click()
    await program.look('meeting-kept')
    // A refused upload must leave no document behind, or the retry would make a second one.
    expect(made()).toHaveLength(0)
    // Now the document is made, but the answer gets lost.
    await button('common.retry').click()
    await page.getByRole('heading', { level: 2, name: 'The launch', exact: true }).waitFor()
    // Although the answer was lost, repeating the request must not have made the document twice.
    expect(made()).toHaveLength(1)
    // Nothing is left to ask about.
    await page.evaluate(() => window.quillon!.windowControls.close()).catch(() => {})
    await expect.poll(() => program.hasEnded(), { timeout: 20_000 }).toBe(true)
    // Still the one question from before. A second one would have been answered with cancel, and
    // the program would have stayed open.
    expect(questions()).toBe(1)
  },
  180_000,
)
