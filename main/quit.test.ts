/*
 * Plays the host around `guardQuit`: a wish to quit goes through when the guard's listener does
 * not prevent it, and the guard's own `quit` comes back in as another such wish. The tests drive
 * this loop through cleanup, slow and failing steps, and answers that come late or are negative.
 * The last one leaves the guard out and checks `quitQuestion` alone, with changing recording and
 * update flags.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { guardQuit, type QuitQuestion, type QuitStep } from './quit.ts'
import { quitQuestion } from './quit-question.ts'

const wait = (ms: number) => new Promise((done) => setTimeout(done, ms))
afterEach(() => void vi.restoreAllMocks())

const NOTHING_TO_ASK: QuitQuestion = { isNeeded: () => false, ask: async () => true }

/** The host's part: it quits unless a listener prevents it. */
function host(steps: QuitStep[], { limitMs = 15_000, question = NOTHING_TO_ASK } = {}) {
  const seen = { quit: false, released: 0 }
  // Tells from one synchronous call whether the listener prevented the event, so the guard has to
  // decide before it awaits anything.
  const isPrevented = (listener: (event: { preventDefault(): void }) => void) => {
    let prevented = false
    listener({ preventDefault: () => (prevented = true) })
    return prevented
  }
  const askToQuit = () => {
    if (!isPrevented(guard.onQuit)) seen.quit = true
  }
  const stay = vi.fn()
  const release = () => seen.released++
  // `quit` re-enters `onQuit`: after the cleanup the state is `clean`, nothing is prevented and
  // `seen.quit` turns true. `askToQuit` may name `guard` above its declaration because it runs
  // only later.
  const guard = guardQuit({ question, steps, stay, release, quit: askToQuit, limitMs })
  return { seen, askToQuit, stay, canClose: () => !isPrevented(guard.onClose) }
}

it('cleans up once, however often somebody asks, and quits only then', async () => {
  // The 30 ms keep the cleanup going while the second wish arrives, which is then prevented
  // without starting another.
  const end = vi.fn(() => wait(30))
  const { seen, askToQuit } = host([{ name: 'Work', end }])
  askToQuit()
  askToQuit()
  expect(seen).toEqual({ quit: false, released: 0 })
  await vi.waitFor(() => expect(seen).toEqual({ quit: true, released: 1 }), 5000)
  expect(end).toHaveBeenCalledTimes(1)
})

it('names what fails and what takes too long, and quits all the same', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const steps = [
    { name: 'The slow one', end: () => wait(5000) },
    { name: 'The broken one', end: () => Promise.reject(new Error('no space')) },
  ]
  const { seen, askToQuit } = host(steps, { limitMs: 50 })
  askToQuit()
  // Waiting at most 3000 ms for a step of 5000 ms shows that the 50 ms limit ends the wait, not
  // the step.
  await vi.waitFor(() => expect(seen.quit).toBe(true), 3000)
  const lines = warn.mock.calls.map(([line]) => String(line))
  expect(lines.some((line) => line.includes('The slow one'))).toBe(true)
  expect(lines).toContain('[desktop] Local runner cleanup during quit failed: no space')
})

describe('what quitting would cost', () => {
  const waiting = () => {
    const answers: ((isAgreed: boolean) => void)[] = []
    const question = { isNeeded: vi.fn(() => true), ask: () => new Promise<boolean>((done) => answers.push(done)) }
    return { answers, question, ...host([], { question }) }
  }

  it('is asked once at a time, and the window stands until the answer', async () => {
    const { answers, canClose, askToQuit, stay, seen } = waiting()
    // Closing the window is prevented and passed on as a wish to quit, which already puts the
    // question. The next wish finds the state `asking` and adds no second one.
    expect(canClose()).toBe(false)
    askToQuit()
    expect(answers).toHaveLength(1)
    answers[0]!(false)
    await vi.waitFor(() => expect(stay).toHaveBeenCalled())
    // The refusal has set the state back to `running`, so this wish asks anew and fills
    // `answers[1]`.
    askToQuit()
    answers[1]!(true)
    await vi.waitFor(() => expect(seen).toEqual({ quit: true, released: 1 }))
    expect(canClose()).toBe(true)
  })

  it('no longer matters once there is nothing to lose', async () => {
    const { answers, question, askToQuit, stay, seen } = waiting()
    askToQuit()
    question.isNeeded.mockReturnValue(false)
    askToQuit()
    await vi.waitFor(() => expect(seen.quit).toBe(true))
    // This answer comes after the cleanup has moved the state on from `asking`, so it is dropped
    // and `stay` is not called.
    answers[0]!(false)
    await wait(0)
    expect(stay).not.toHaveBeenCalled()
  })

  it('is a running mission, told in the language of the user, but nothing to whoever installs an update', async () => {
    const updates = { isInstalling: false }
    const confirm = vi.fn(async () => false)
    const cloud = { getSession: async () => ({ language: 'fr' as const }) }
    let isRecording = false
    const { isNeeded, ask } = quitQuestion({
      execution: { hasRunningMissions: () => true },
      recordings: { isRecording: () => isRecording },
      updates,
      cloud,
      dialogs: { confirm },
    })
    expect([isNeeded(), await ask()]).toEqual([true, false])
    expect(confirm).toHaveBeenCalledWith(expect.objectContaining({ decline: 'Laisser tourner' }))
    updates.isInstalling = true
    expect(isNeeded()).toBe(false)
    // The microphone may be forgotten.
    isRecording = true
    // The entries are evaluated in order, so `isInstalling` is read after the refusal has set it
    // back to false.
    expect([isNeeded(), await ask(), updates.isInstalling]).toEqual([true, false, false])
    expect(confirm).toHaveBeenLastCalledWith(expect.objectContaining({ decline: 'Continuer' }))
  })
})
