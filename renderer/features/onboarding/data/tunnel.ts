/*
 * Runs the onboarding of one workspace: it loads audit and questions, moves between slides, asks
 * for previews, applies the draft and finishes. All changes go through `change`, which keeps the
 * slide valid and saves answers for a reload, while `viewOf` decides which moves are allowed. A
 * failure is stored with the action that caused it, so `retry` can repeat just that. Requests to
 * apply are kept outside the tunnel in `sent`, because a person may leave and return before the
 * cloud answers. `load` begins a tunnel and `stop` ends it, without aborting what was sent.
 */
import { completeOnboarding, updateProfile } from '../../../api/account.ts'
import { listWorkspaceProjects } from '../../../api/projects.ts'
import type { SessionUser } from '../../../api/session-user.ts'
import {
  applySetupWizard,
  generateSetupWizardQuestions,
  getSetupWizardStatus,
  type SetupWizardApplyResult,
} from '../../../api/setup-wizard.ts'
import { getWorkspace, updateWorkspace } from '../../../api/workspaces.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { currentLanguage, type Language, text } from '../../../core/i18n.ts'
import { emitPellEvent } from '../../../core/persona.ts'
import { clearOnboardingSession, saveOnboardingSession } from '../../../core/setup-memory.ts'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore } from '../../../core/store.ts'
import { trackEvent } from '../../../core/telemetry.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { normalizeAgentBlueprints } from '../logic/blueprints.ts'
import { deriveOptimization } from '../logic/optimization.ts'
import { answeredAnswers, defaultAnswers } from '../logic/options.ts'
import { createHandlers } from './answers.ts'
import { createDrafts, type Place } from './drafts.ts'
import { readAnswers } from './session.ts'
import { type Failed, FIRST_STATE, type TunnelState, viewOf, withValidSlide } from './state.ts'

const TITLE = 'createWorkspace.assistedTitle'

/** What was applied without an answer, by workspace: its set-up may have been left meanwhile. Null after a failure. */
const sent = new Map<string, Promise<SetupWizardApplyResult> | null>()
// Otherwise the next person to sign in could receive the result of a request sent by the one
// before.
registerSignOutReset(() => sent.clear())

/** What the set-up needs of the page around it, as it is at the moment. */
export interface Surroundings {
  user: SessionUser | null
  /** The workspace went through its set-up before. */
  isSetUp: boolean
  refreshUser(): Promise<void>
  refreshWorkspaces(): Promise<void>
  speak(language: Language): Promise<void>
  close(): void
  defer(): void
  openProject(projectId: string): void
  /** For who has put the set-up off while the cloud was at it. */
  tell(type: 'success' | 'error', message: string): void
}

/** The set-up of one workspace, from the first question to the first project. */
export function createTunnel(place: Place, around: () => Surroundings) {
  const { orgSlug, wsSlug } = place
  const state = createStore(FIRST_STATE)
  // Read once at the start, since the set-up itself may change it. `applyOnce` needs to know how
  // the workspace was before.
  const { isSetUp: wasSetUp } = around()
  let isLeft = false

  // Answers are compared by reference, so they must be replaced rather than changed in place to be
  // saved. Once the phase is `done` nothing is written, so a cleared session does not come back.
  const change = (patch: Partial<TunnelState>) => {
    const before = state.get()
    state.set(withValidSlide({ ...before, ...patch }))
    const { answers, language, isCustomized, phase } = state.get()
    const isSaved = answers === before.answers && language === before.language && isCustomized === before.isCustomized
    if (isSaved || phase === 'done' || (!language && Object.keys(answers).length === 0)) return
    const customizeSetup = isCustomized ? ({ customizeSetup: true } as const) : {}
    saveOnboardingSession(orgSlug, wsSlug, { answers, selectedLanguage: language, ...customizeSetup })
  }
  const fail = (error: unknown, fallback: Parameters<typeof text>[0], failed: Failed) =>
    change({ error: safeErrorMessage(error, text(fallback)), failed, phase: 'error' })

  const drafts = createDrafts(place, state, change)

  const load = async () => {
    isLeft = false
    drafts.drop()
    change({ phase: 'loading', error: '' })
    try {
      const stored = readAnswers(orgSlug, wsSlug)
      const language = stored?.selectedLanguage ?? currentLanguage()
      // The program speaks the stored language before the questions are asked for in it.
      if (language !== currentLanguage()) await around().speak(language)
      const [audit, { questions }] = await Promise.all([
        getSetupWizardStatus(orgSlug, wsSlug),
        generateSetupWizardQuestions(orgSlug, wsSlug, language),
      ])
      // Stored answers win over the defaults, which fill in only the questions that have none.
      const answers = { ...defaultAnswers(questions), ...stored?.answers }
      change({
        ...FIRST_STATE,
        audit,
        questions,
        answers,
        language,
        isCustomized: stored?.customizeSetup === true,
        // They decided this too when they were given.
        optimization: stored?.answers['business_domain'] ? deriveOptimization(answers) : FIRST_STATE.optimization,
        phase: 'ready',
      })
    } catch (error) {
      fail(error, 'workspaceSetup.errors.status', { action: 'load' })
    }
  }

  /** Sends it once: sent again, it would add everything a second time. */
  const applyOnce = async (setup: Parameters<typeof applySetupWizard>[2]): Promise<SetupWizardApplyResult> => {
    const key = `${orgSlug}/${wsSlug}`
    // Undefined means nothing is outstanding, a promise that a request is on its way, and null
    // that the last one failed with its outcome unknown.
    const before = sent.get(key)
    // The caller shares the outcome of the request already sent, and the `setup` passed in now is
    // not used.
    if (before) return before
    const { audit } = state.get()
    // A failure may hide a success, so the workspace is asked first. For one that was set up
    // before, the flag would be true anyway and prove nothing, so the request is sent again.
    if (before === null && !wasSetUp && audit) {
      const { setupCompleted } = await getWorkspace(orgSlug, wsSlug)
      if (setupCompleted) {
        const brief = setup.answers.find(({ questionId }) => questionId === 'project_brief')?.answer
        const projects = brief ? await listWorkspaceProjects(orgSlug, wsSlug) : []
        // The project made by the lost attempt is recognised by its description being exactly the
        // brief. Without a match there is no board to open.
        const planned = projects.find(({ description }) => description === brief)
        const boardDraft = planned ? { projectId: planned.id } : null
        return { results: [], setup: { status: 'completed' }, audit, boardDraft }
      }
    }
    const answer = applySetupWizard(orgSlug, wsSlug, setup)
    // Recorded as soon as it is sent, so a tunnel opened during the wait finds it.
    sent.set(key, answer)
    return answer.then(
      (result) => {
        // Frees the key, so a later set-up of the same workspace is sent as a new one.
        sent.delete(key)
        return result
      },
      (error: unknown) => {
        sent.set(key, null)
        throw error
      },
    )
  }

  const apply = async () => {
    const { draft, answers, selectedBlocks, agentBlueprints, optimization } = state.get()
    if (!draft) return
    // A late proposal would otherwise replace the draft and selection while they are being
    // applied.
    drafts.drop()
    // Outside `ready`, `canGoOn` is false, so a second press of the button sends nothing.
    change({ phase: 'applying', error: '' })
    try {
      const setup = {
        answers: answeredAnswers(answers),
        blockIds: [...selectedBlocks],
        agentBlueprints: normalizeAgentBlueprints(agentBlueprints),
        optimization,
      }
      const result = await applyOnce(setup)
      // Counts results with one of the given statuses: `success`, `failed`, `blocked` give 2 for
      // the failed count and 1 for the applied one.
      const count = (...statuses: string[]) => result.results.filter(({ status }) => statuses.includes(status)).length
      trackEvent('onboarding_applied', {
        withBrief: Boolean(answers['project_brief']?.answer.trim()),
        boardDraft: Boolean(result.boardDraft),
        failed: count('failed', 'blocked'),
        applied: count('success'),
      })
      change({ result, audit: result.audit })
      // Cleared only after success, so answers survive a failed attempt and a reload.
      clearOnboardingSession(orgSlug, wsSlug)
      // It is applied, whatever the list of workspaces answers.
      await around().refreshWorkspaces().catch(warnOnFailure('workspaces refresh after the set-up'))
      // The screen has been left, so the outcome goes to the page around it instead of to this
      // state.
      if (isLeft) return around().tell('success', text('forms.endedWell', { title: text(TITLE) }))
      emitPellEvent('cheer')
      change({ phase: 'done' })
    } catch (error) {
      if (isLeft) {
        const message = safeErrorMessage(error, text('workspaceSetup.errors.apply'))
        return around().tell('error', text('forms.endedBadly', { title: text(TITLE), message }))
      }
      emitPellEvent('sorry')
      fail(error, 'workspaceSetup.errors.apply', { action: 'apply' })
    }
  }

  const finishOnboarding = async () => {
    const { result, isFinishing } = state.get()
    if (isFinishing) return
    change({ isFinishing: true, error: '' })
    try {
      // Completed once per person: someone who did it before, or whose earlier try got this far,
      // goes straight to closing.
      if (!around().user?.onboardingCompletedAt) {
        await completeOnboarding()
        await around().refreshUser()
      }
      around().close()
      if (result?.boardDraft) around().openProject(result.boardDraft.projectId)
    } catch (error) {
      fail(error, 'api.billing.completeOnboardingError', { action: 'finish' })
    } finally {
      // Runs after `fail` too and leaves its phase alone, so the error stays visible and a retry
      // is not turned away.
      change({ isFinishing: false })
    }
  }

  // Takes effect only in the `ready` phase and outside another switch. `isSwitching` blocks going
  // on until the new questions are there; on failure the former language returns and the error
  // shows on the same slide.
  const switchSetupLanguage = async (language: Language) => {
    const { language: before, audit } = state.get()
    if (language === before || !viewOf(state.get()).canSwitchLanguage) return
    change({ language, isSwitching: true, error: '' })
    // Without this permission only the person's own profile is changed, and the workspace keeps
    // its locale.
    const mayChangeWorkspace = audit?.permissions.includes('workspace.update') ?? false
    try {
      await around().speak(language)
      await Promise.all([
        updateProfile(undefined, around().user?.jobTitle?.trim() || undefined, language),
        mayChangeWorkspace && updateWorkspace(orgSlug, wsSlug, { locale: language }),
      ])
      const { questions } = await generateSetupWizardQuestions(orgSlug, wsSlug, language)
      // The draft and any proposal still on its way are in the old language, so both are
      // discarded; slides that need a draft ask for a new one.
      drafts.drop()
      change({ questions, draft: undefined })
      await Promise.all([around().refreshUser(), mayChangeWorkspace && around().refreshWorkspaces()])
    } catch (error) {
      change({ language: before })
      if (before) await around().speak(before)
      change({ error: safeErrorMessage(error, text('onboarding.tunnel.languageSaveError')) })
    } finally {
      change({ isSwitching: false })
    }
  }

  const next = async () => {
    const now = state.get()
    const { next: slide, canGoOn, isApplyStep } = viewOf(now)
    if (!canGoOn) return
    if (isApplyStep) return apply()
    if (!slide) return
    // The preview is generated anew each time it is entered, as answers may have changed since.
    // Other slides that need a draft reuse the one there is. `generatePreview` sets the slide key
    // itself once the draft has arrived.
    if (slide.requiresDraft && (!now.draft || slide.key === 'preview')) {
      change({ direction: 'next' })
      return drafts.generatePreview(slide.key)
    }
    change({ slideKey: slide.key, direction: 'next' })
  }

  /** From the error screen it leads to where the failure happened. */
  const back = () => {
    const { phase, failed, result } = state.get()
    // When finishing failed, the set-up is already applied, so it leads back to the result and not
    // to the slides, where it could be applied again.
    if (phase === 'error') return change({ phase: failed.action === 'finish' && result ? 'done' : 'ready' })
    const { slides, canGoBack } = viewOf(state.get())
    if (canGoBack) change({ slideKey: slides[state.get().index - 1]!.key, direction: 'back' })
  }

  const skip = () => {
    const { next: slide, slide: current, canSkip } = viewOf(state.get())
    if (!canSkip || !slide) return
    // The position is reported counting from one: index 1 is sent as 2.
    trackEvent('onboarding_step_skipped', { step: current.step, index: state.get().index + 1 })
    change({ slideKey: slide.key, direction: 'next' })
  }

  return {
    state: state as Pick<typeof state, 'get' | 'subscribe'>,
    handlers: createHandlers(state, change, drafts),
    stop() {
      // A request to apply goes on, and `apply` reports its end through `tell`. A new `load`
      // resets this.
      isLeft = true
      drafts.drop()
    },
    load,
    finishOnboarding,
    switchSetupLanguage,
    next,
    back,
    skip,
    // Saved with the answers, so the longer or shorter sequence it leads to is the same after a
    // reload.
    customize: () => change({ isCustomized: true }),
    /** On the error screen. */
    retry() {
      const { failed, result } = state.get()
      if (failed.action === 'preview') return drafts.generatePreview(failed.slideKey)
      if (failed.action === 'apply') return apply()
      // Covers a failed load, and also a failed finish without a result, as there is nothing to
      // return to.
      if (failed.action !== 'finish' || !result) return load()
      // Leaves the error screen for the result before finishing is tried again.
      change({ phase: 'done' })
      return finishOnboarding()
    },
    /** On a slide that lacks what it shows. */
    onRetry() {
      const { slide } = viewOf(state.get())
      if (state.get().isSwitching) return
      // Asks only for the missing draft where that is what the slide needs, which keeps the
      // answers and the position; otherwise everything is loaded again.
      return slide.requiresDraft && !state.get().draft ? drafts.generatePreview(slide.key) : load()
    },
    /** At any time: the cloud may never answer. */
    deferOnboarding() {
      const { index, isFinishing } = state.get()
      // Finishing closes the page itself, so it cannot be put off at the same time.
      if (isFinishing) return
      const { slide, slides } = viewOf(state.get())
      trackEvent('onboarding_deferred', { step: slide.step, index: index + 1, total: slides.length })
      // Does not mark the tunnel as left; that happens when the owner calls `stop()`.
      around().defer()
    },
  }
}
export type Tunnel = ReturnType<typeof createTunnel>
