/*
 * Turns what a person does in the wizard into requests to the cloud and changes of one shared
 * state. Actions that need the cloud run through the core's act, which lets one run at a time,
 * shows failures and, when an answer is lost, uses isDone to see whether the draft has moved on.
 * Their usual path is request, whole draft, then apply, which derives step, rounds, phases and
 * build from the draft. Edits change the state at once and are kept on this computer until a
 * request has succeeded. Once things settle, a roadmap may be asked for without a click.
 */
import {
  createProjectDraft,
  fillDraft,
  generateProjectDraftRoadmap,
  getProjectDraft,
  listProjectDrafts,
  refineProjectDraft,
  regenerateProjectDraftRoadmap,
  revertProjectDraftToRefining,
  saveProjectDraftFraming,
  saveProjectDraftRoadmap,
  submitProjectDraftVision,
  type WizardFraming,
  type DraftRefineRequest,
  type ProjectDraft,
} from '../../../../api/project-drafts.ts'
import type { RefiningAnswers } from '../../../../api/refining.ts'
import type { RoadmapPhase } from '../../../../api/roadmap.ts'
import { safeErrorMessage, UserFacingError } from '../../../../core/errors.ts'
import { parseSseResponse } from '../../../../core/event-streams.ts'
import { text } from '../../../../core/i18n.ts'
import { mergeRecord } from '../../../../ui/forms/shared-record.ts'
import { phasesToSave } from '../../../../ui/roadmap/phase-edits.ts'
import { isSameBrief, wholeBrief } from '../logic/brief.ts'
import { followBuild } from './builds.ts'
import { forgetEdit, keepEdit } from './kept-edits.ts'
import { createWizardCore, type WizardHost } from './wizard-core.ts'
import { sizesOf, wordsOf, type WizardState } from './wizard-state.ts'

/** Whether a draft was just made of this brief. */
const isOf =
  ({ name }: WizardFraming, projectId: string | null) =>
  (draft: ProjectDraft) =>
    draft.status === 'framing' &&
    draft.refinementRounds.length === 0 &&
    (draft.projectId ?? null) === projectId &&
    draft.framing.name === name.trim()

/** Leads from a brief to a project: everything that a person can do in the wizard. */
export function createWizard(host: WizardHost) {
  const { orgSlug, wsSlug } = host
  const core = createWizardCore(host)
  const { state, change, apply, act } = core
  /** Drafts whose roadmap was asked for without a click: a failure is not repeated. */
  const asked = new Set<string>()
  /** An attempt to create the draft failed: it may stand all the same, when only the answer got lost. */
  let mayHaveDraft = false
  /** The project may have got a name of the brief: it also follows when that is taken back. */
  let isNamed = false
  /** The brief that went out last: the cloud has it even where no plan came of it. */
  let sentBrief: WizardFraming | undefined
  /** The person wants the roadmap as soon as the answers are in. */
  let isForced = false

  // Called within the work of an action, so that act catches the error and shows it as a failure
  // of that action.
  const draftId = () => {
    const { draftId: id } = state.get()
    if (!id) throw new Error('There is no draft yet.')
    return id
  }

  /** An answer may tell only what was made of the draft. */
  const wholeDraft = async (id: string, answer: Partial<ProjectDraft> | Promise<Partial<ProjectDraft>>) => {
    const told = await answer
    // Framing and rounds together mark a whole draft. An answer of {} or of a roadmap alone leads
    // to a GET, and a roadmap that was told wins over the one just read.
    if (told.framing && told.refinementRounds) return fillDraft(told as ProjectDraft)
    const draft = await getProjectDraft(orgSlug, wsSlug, id)
    return told.roadmap ? fillDraft({ ...draft, roadmap: told.roadmap }) : draft
  }

  /** Follows one analysis to its end. */
  async function refine(id: string, request: DraftRefineRequest | undefined, signal: AbortSignal) {
    const response = await refineProjectDraft(orgSlug, wsSlug, id, request, signal)
    for await (const { event, data } of parseSseResponse(response)) {
      const { draft, message } = (data ?? {}) as { draft?: Partial<ProjectDraft> | null; message?: unknown }
      if (event === 'complete') return wholeDraft(id, draft ?? {})
      // A message that isn't text counts as empty, which leaves the general AI error to show.
      if (event === 'error') {
        const said = new Error(typeof message === 'string' ? message : '')
        throw new UserFacingError(safeErrorMessage(said, text('wizard.aiError')))
      }
    }
    // A stream that ends without complete or error is a failure here, though the cloud may work
    // on: act then reads the draft, and waits if it is still being processed.
    throw new UserFacingError(text('wizard.aiStreamInterrupted'))
  }
  // With one round before, two mean that the lost answer did its work. Questions can also end
  // without another round; then only the status tells.
  const hasNewRound = (draft: ProjectDraft, { rounds, step }: WizardState) =>
    draft.refinementRounds.length > rounds.length || (step === 'refining' && draft.status === 'ready_for_roadmap')

  async function writeRoadmap(id: string) {
    apply(await wholeDraft(id, generateProjectDraftRoadmap(orgSlug, wsSlug, id)))
    // The cloud may still say that it could be written.
    if (state.get().step === 'roadmap_transition' && state.get().phases.length) change({ step: 'roadmap' })
  }

  const generate = () =>
    act({
      fallback: 'wizard.error.roadmapGeneration',
      work: () => writeRoadmap(draftId()),
      isDone: ({ status }) => status === 'roadmap',
      // The transition step has its own place for the error where the roadmap is written without a
      // click. That error also stops the listener below from asking again.
      failedAs: (message) => ({
        step: 'roadmap_transition',
        ...(host.writesRoadmap ? { roadmapError: message } : { error: message }),
      }),
    })

  // Runs after an action, a load or a poll, once the cloud is no longer working. A forced roadmap
  // goes ahead whatever the host's setting and even if it was asked for before; otherwise each
  // draft gets one attempt. The next action clears roadmapError, so the set is what prevents a
  // repeat after that.
  core.whenSettled(() => {
    const { step, draftId: id, roadmapError } = state.get()
    const isReady = host.writesRoadmap && step === 'roadmap_transition' && !roadmapError
    if (!id || (!isForced && (!isReady || asked.has(id)))) return
    // Cleared before generating, as generate settles too and would otherwise start itself again
    // after a failure.
    isForced = false
    asked.add(id)
    void generate()
  })

  function setBrief(fields: Partial<WizardFraming>) {
    const brief = { ...state.get().brief, ...fields }
    change({ brief })
    const { draftId: id, savedBrief } = state.get()
    if (!id) return host.keepBrief?.(brief)
    if (!savedBrief) return
    // The edit is tied to the words that the cloud has: if those change, takeDraft no longer finds
    // it. Documents are kept apart, tied to their lengths, so a saved 'notes' counts as [5].
    keepEdit(id, 'brief', wordsOf(savedBrief), wordsOf(brief))
    if (fields.contextDocuments) keepEdit(id, 'documents', sizesOf(savedBrief), fields.contextDocuments)
  }

  return {
    state: core.state,
    open: core.open,
    retryStart: core.load,
    act,
    tell: host.tell,
    writesRoadmap: host.writesRoadmap,
    generate,

    setBrief,
    changeDocuments: (next: (documents: readonly string[]) => string[]) =>
      setBrief({ contextDocuments: next(state.get().brief.contextDocuments) }),
    // Tied to the number of rounds, so answers to round 1 can't turn up under the questions of
    // round 2.
    setAnswers(answers: RefiningAnswers) {
      const { draftId: id, rounds } = state.get()
      change({ answers })
      if (id) keepEdit(id, 'answers', rounds.length, answers)
    },
    // These live in the state alone and don't outlive a reload.
    setFollowUpAnswers(answers: RefiningAnswers) {
      const { followUp } = state.get()
      if (followUp) change({ followUp: { ...followUp, answers } })
    },
    setPhases(phases: readonly RoadmapPhase[]) {
      const { draftId: id, savedPhases } = state.get()
      change({ phases })
      if (id) keepEdit(id, 'roadmap', savedPhases, phases)
    },
    backToFraming: () => change({ step: 'framing', error: '' }),
    leaveFollowUp: () => change({ followUp: null }),

    submitBrief: () =>
      act({
        fallback: 'wizard.error.aiAnalysis',
        isDone: hasNewRound,
        async work(signal) {
          const { brief, draftId: known, projectId, savedBrief: before } = state.get()
          const name = brief.name.trim()
          // A blank name is never sent. The flag is set before the call, so a name whose answer
          // was lost can still be taken back: after Bakery, Shop goes out although the draft had
          // it from the start.
          if (name && (isNamed || name !== before?.name)) {
            isNamed = true
            await host.nameProject?.(name)
          }
          let id = known
          if (id) {
            // Somebody else may plan the same project: only what this person has changed goes out.
            const newest = wholeBrief((await getProjectDraft(orgSlug, wsSlug, id)).framing)
            // Both count as what the person started from: savedBrief may still say Shop when the
            // cloud already has Bakery from the last attempt, and going back to Shop must be seen
            // as a change.
            const known = [before ?? brief, sentBrief ?? brief]
            const own = mergeRecord(brief, known, newest, true, ['contextDocuments'])
            sentBrief = brief
            const saved = await wholeDraft(id, saveProjectDraftFraming(orgSlug, wsSlug, id, own))
            // Only after the save has succeeded: a failed one leaves the edits for the next
            // attempt or a reload.
            forgetEdit(id, 'brief')
            forgetEdit(id, 'documents')
            // The draft has moved past its brief and has rounds, so it is shown as it is and no
            // new analysis starts.
            if (saved.status !== 'framing' && saved.refinementRounds.length) return apply(saved)
          } else {
            const more = await host.moreOfDraft()
            // The list is read only after an earlier attempt. The flag is set before creating,
            // because a creation that fails here may still have reached the cloud.
            const found = mayHaveDraft && (await listProjectDrafts(orgSlug, wsSlug)).find(isOf(brief, projectId))
            mayHaveDraft = true
            const draft =
              found ||
              (await createProjectDraft(orgSlug, wsSlug, { ...brief, ...more, ...(projectId && { projectId }) }))
            id = draft.id
            host.keepBrief?.(null)
            const savedBrief = wholeBrief(draft.framing)
            // Set before the analysis: if that fails, the next attempt saves to this draft and
            // doesn't create another.
            change({ draftId: id, projectId: draft.projectId ?? projectId, savedBrief })
            // A draft found in the list was matched by name, not by description or documents, so
            // those may have to be sent again.
            if (!isSameBrief(savedBrief, brief)) await saveProjectDraftFraming(orgSlug, wsSlug, id, brief)
          }
          apply(await refine(id, undefined, signal))
        },
      }),

    /** Sends the answers: for another round, or for the roadmap at once. */
    refine: (forceGenerate: boolean) =>
      act({
        fallback: 'wizard.error.refining',
        isDone: hasNewRound,
        async work(signal) {
          const id = draftId()
          const { answers } = state.get()
          const request = { answers, forceGenerate, continueRefining: !forceGenerate }
          const draft = await refine(id, request, signal)
          // Forgotten before apply, which reads kept answers by the number of rounds: if no round
          // was added, the old edit would still fit.
          forgetEdit(id, 'answers')
          apply(draft)
          // Forcing counts only if the draft is ready. act settles after this work, and the
          // listener then starts the roadmap.
          isForced = forceGenerate && draft.status === 'ready_for_roadmap'
          // The waiting goes on until the roadmap is there.
          if (isForced) change({ step: 'refining' })
        },
      }),

    submitVision: () =>
      act({
        fallback: 'wizard.error.processing',
        isDone: ({ status }) => status === 'roadmap',
        async work() {
          const id = draftId()
          const { followUp } = state.get()
          const sent = { answers: followUp?.answers ?? {}, isFollowUp: followUp !== null }
          const { followUpQuestions: questions } = await submitProjectDraftVision(orgSlug, wsSlug, id, sent)
          // Questions that come back the first time end the action as done, and the person answers
          // them. On the second call followUp is set, so the roadmap is written even if more
          // questions come.
          if (!followUp && questions?.length) return change({ followUp: { questions, answers: {} } })
          await writeRoadmap(id)
        },
      }),

    regenerate: (feedback: string) =>
      act({
        fallback: 'wizard.error.regeneration',
        // The status is the same before and after, so only phases that differ from the saved ones
        // show that a new roadmap was written.
        isDone: ({ roadmap }, { savedPhases }) => JSON.stringify(roadmap?.phases) !== JSON.stringify(savedPhases),
        async work() {
          const id = draftId()
          apply(await wholeDraft(id, regenerateProjectDraftRoadmap(orgSlug, wsSlug, id, feedback)))
        },
      }),

    /** Saves the roadmap and has the project built from it. */
    build: () =>
      act({
        fallback: 'wizard.error.saving',
        async work() {
          const id = draftId()
          const phases = phasesToSave(state.get().phases)
          const draft = await wholeDraft(id, saveProjectDraftRoadmap(orgSlug, wsSlug, id, { phases }))
          // Needed before apply: if the edit only added a deliverable without a title, the saved
          // phases equal the old ones, and the edit would be laid over them again.
          forgetEdit(id, 'roadmap')
          apply(draft)
          const { projectId } = state.get()
          const { name } = draft.framing
          // The action ends once the build has begun; later failures show in the build's own
          // state. If one is already running for this draft, that one is returned and no second is
          // started.
          const build = followBuild({ orgSlug, wsSlug, draftId: id, projectId, name }, host.tray, false)
          change({ step: 'execution', build })
        },
      }),

    /** After a failed build the draft says where to go on. */
    retryBuild: () =>
      act({
        fallback: 'api.drafts.loadDraftFailed',
        async work() {
          // A draft that is still generating is begun anew if its build was interrupted, and
          // followed otherwise. With another status, short of completed, the build is cleared and
          // the step follows from the draft.
          apply(await getProjectDraft(orgSlug, wsSlug, draftId()))
        },
      }),

    backToRefining: () =>
      act({
        fallback: 'wizard.error.revertToRefining',
        isDone: ({ status }) => status === 'refining',
        async work() {
          const id = draftId()
          apply(await wholeDraft(id, revertProjectDraftToRefining(orgSlug, wsSlug, id)))
          forgetEdit(id, 'roadmap')
          // Overrides the step that apply took from the status: a draft without rounds has no
          // questions to go back to and returns to the vision.
          change({ step: state.get().rounds.length ? 'refining' : 'vision', followUp: null })
        },
      }),
  }
}

export type Wizard = ReturnType<typeof createWizard>
