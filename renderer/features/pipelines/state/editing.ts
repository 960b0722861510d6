import { PipelineGoneError, PipelineValidationError, type PipelineIssue } from '../../../api/errors.ts'
import {
  deletePipelineDraft,
  getPipeline,
  getPipelineDraft,
  listPipelines,
  publishPipelineDraft,
  savePipelineDraft,
  type Pipeline,
} from '../../../api/pipelines.ts'
import { meaningOf } from '../../../core/errors.ts'
import { personEra } from '../../../core/sign-out.ts'
import { createStore } from '../../../core/store.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { createWorkingCopy } from '../../../core/working-copy.ts'
import type { Steps } from '../model/links.ts'
import { contentOf, isSameContent, isSamePlaces, placesOf, printOf, type PipelineEditorState } from './content.ts'
import {
  normalizePipelineDraft,
  removeLocalPipelineDraft,
  saveLocalPipelineDraft,
  toDraft,
  type DraftOwner,
} from './drafts.ts'
import { createHistory } from './history.ts'
import { draftTurn } from './turns.ts'

export interface EditingState {
  content: PipelineEditorState
  canUndo: boolean
  canRedo: boolean
  /** As it was last published. Null for one that never was. */
  pipeline: Pipeline | null
  hasUnsavedChanges: boolean
  /** What somebody else has published meanwhile, once a publication has met it. */
  theirs: PipelineEditorState | null
  isPublishing: boolean
  isDraftSaving: boolean
  /** Why the cloud has not got the last draft. */
  draftError: unknown
  /** Why the cloud refused these very steps. */
  issues: readonly PipelineIssue[]
  /** Counts how often all steps went elsewhere at once: whoever looked at them would see none any more. */
  rearrangements: number
}

type Publication =
  | { status: 'published'; pipeline: Pipeline; isNew: boolean }
  /** Somebody else has published other steps meanwhile. Nothing was sent. */
  | { status: 'overtaken' }

const DRAFT_AUTOSAVE_DELAY_MS = 900

interface Start {
  owner: DraftOwner
  pipeline: Pipeline | null
  /** What was published when this was begun: null where nobody knows, and every publication asks. */
  base: PipelineEditorState | null
  /** What the person goes on with, and what the cloud has as a draft. */
  content: PipelineEditorState
  saved: PipelineEditorState
}

export type Editing = ReturnType<typeof createEditing>

/**
 * A workflow that is being edited: its history, its drafts and its publication. It stands outside of React: an edit starts
 * from the newest state, also when several come before the page has been drawn again.
 */
export function createEditing({ owner, pipeline, base, content, ...start }: Start) {
  const { orgSlug, wsSlug } = owner
  const era = personEra()
  const history = createHistory(content)
  let baseline = base
  /** When anything of this workflow last reached the cloud. */
  let cloudTime = pipeline?.updatedAt ?? ''
  /** The last publication that was begun: its answer may have got lost. */
  let sent: { content: PipelineEditorState; before: readonly string[] } | null = null
  let refused: { steps: Steps; issues: readonly PipelineIssue[] } | null = null
  let isOver = false
  const isInUse = () => !isOver && era === personEra()
  const isPublished = (one: PipelineEditorState) => baseline !== null && isSameContent(one, baseline)

  const ownerNow = (): DraftOwner => ({ ...owner, pipelineId: state.get().pipeline?.id ?? null })
  const turn = <Result>(work: () => Promise<Result>) => draftTurn(ownerNow(), work)

  /** The draft in the cloud is this person's own: what they wrote last holds. */
  const draft = createWorkingCopy<PipelineEditorState, string>(
    { text: start.saved, revision: cloudTime },
    {
      meaningOf(failure) {
        const meaning = meaningOf(failure)
        return meaning === 'gone' && !(failure instanceof PipelineGoneError) ? 'refused' : meaning
      },
      print: printOf,
      merge: (_, mine) => mine,
      pause: DRAFT_AUTOSAVE_DELAY_MS,
      async read() {
        const raw = await getPipelineDraft(orgSlug, wsSlug, ownerNow().pipelineId ?? undefined)
        const found = normalizePipelineDraft(raw, 'server')
        return { text: found?.content ?? baseline ?? start.saved, revision: found?.updatedAt ?? cloudTime }
      },
      write(text) {
        const before = baseline
        return turn(async () => {
          // It has been published while it waited.
          if (before === baseline || !isPublished(text)) {
            const answer = await savePipelineDraft(orgSlug, wsSlug, toDraft(text, ownerNow().pipelineId))
            cloudTime = answer.updatedAt ?? cloudTime
          }
          return { revision: cloudTime }
        })
      },
      keep: {
        // Whoever opens a workflow has read it already.
        read: () => null,
        write(kept) {
          if (isOver) return
          const now = history.read().content
          // It counts as later than all that the cloud has told, whatever the clocks say.
          const later = () => new Date(Math.max(Date.now(), (Date.parse(cloudTime) || 0) + 1)).toISOString()
          // The cloud's copy may make room for another half-made workflow: this one stays until it is published.
          if (kept || !isPublished(now)) saveLocalPipelineDraft(ownerNow(), now, kept ? later() : cloudTime, baseline)
          else removeLocalPipelineDraft(ownerNow())
        },
      },
    },
  )

  const state = createStore<EditingState>({
    ...history.read(),
    pipeline,
    hasUnsavedChanges: !isPublished(content),
    theirs: null,
    isPublishing: false,
    isDraftSaving: false,
    draftError: null,
    issues: [],
    rearrangements: 0,
  })
  /** What came of an edit after which all steps stood elsewhere. */
  const rearranged = new WeakSet<PipelineEditorState>()
  const show = (more: Partial<EditingState> = {}) => {
    const now = history.read()
    const issues = refused?.steps === now.content.steps ? refused.issues : []
    state.set((old) => ({ ...old, ...now, issues, hasUnsavedChanges: !isPublished(now.content), ...more }))
  }
  draft.standing.subscribe(() => {
    const { state: how, failure } = draft.standing.get()
    state.set((old) => ({ ...old, isDraftSaving: how === 'sending', draftError: failure }))
  })
  const keep = () => draft.edit(() => history.read().content)
  if (!isSameContent(content, start.saved)) keep()

  /** `edited` is what an edit has made, or what was given up by a step back. */
  const changed = (edited = history.read().content) => {
    show(rearranged.has(edited) ? { rearrangements: state.get().rearrangements + 1 } : {})
    keep()
  }
  const saveDraft = () => void draft.save()

  /** Finds what the cloud has by now: also a new workflow that was made although its answer got lost. */
  async function readNewest(): Promise<Pipeline | undefined> {
    const { pipeline: known } = state.get()
    if (known)
      try {
        return await getPipeline(orgSlug, wsSlug, known.id)
      } catch (error) {
        if (!(error instanceof PipelineGoneError)) throw error
        // Somebody has deleted it: what was written here becomes a new one.
        state.set((old) => ({ ...old, pipeline: null }))
        baseline = null
      }
    const all = await listPipelines(orgSlug, wsSlug)
    const made = all.find(
      (other) => sent && !sent.before.includes(other.id) && isSameContent(contentOf(other), sent.content),
    )
    sent ??= { content: history.read().content, before: all.map(({ id }) => id) }
    return made
  }
  async function send(written: PipelineEditorState, isSure: boolean): Promise<Publication> {
    const before = ownerNow()
    const newest = await readNewest()
    const isNew = !state.get().pipeline
    let pressed = written
    if (newest) {
      const theirs = contentOf(newest)
      // Where it may be used is often decided elsewhere: that holds unless it was changed here too.
      if (baseline && isSamePlaces(written, baseline) && !isSamePlaces(theirs, baseline)) {
        const places = placesOf(theirs)
        pressed = history.rebase((old) => ({ ...old, ...places }))(written)
        baseline = { ...baseline, ...places }
      }
      // Whoever is sure has read what was shown, and no later one.
      const { theirs: read } = state.get()
      const known = [baseline, sent?.content, pressed, isSure ? read : null]
      if (!known.some((one) => one && isSameContent(one, theirs))) {
        show({ theirs })
        return { status: 'overtaken' }
      }
      state.set((old) => ({ ...old, pipeline: newest }))
    }
    const wanted = { ...pressed, name: pressed.name.trim() }
    sent = { before: sent?.before ?? [], content: wanted }
    const id = newest?.id
    await savePipelineDraft(orgSlug, wsSlug, toDraft(wanted, id ?? null))
    const published = await publishPipelineDraft(orgSlug, wsSlug, id)
    // The cloud forgets the draft by itself. One that stayed would say the same, and go at the next opening.
    await deletePipelineDraft(orgSlug, wsSlug, id).catch(warnOnFailure('forgetting a published draft'))
    removeLocalPipelineDraft(before)
    const stored = contentOf(published)
    baseline = isSameContent(stored, pressed) ? pressed : stored
    cloudTime = published.updatedAt
    sent = null
    refused = null
    history.startFrom(pressed, baseline)
    show({ pipeline: published })
    keep()
    draft.hear({ text: baseline, revision: cloudTime })
    return { status: 'published', pipeline: published, isNew }
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    /** Nobody's once the person has signed out, or another editing has taken its place. */
    owner: () => (isInUse() ? ownerNow() : null),
    /** Another editing begins with what was kept: this one must not lay its older words over it. */
    letGo() {
      isOver = true
      draft.end()
    },
    /** `act` names what the person is doing: edits of one name that follow each other closely are undone together. */
    edit(change: (newest: PipelineEditorState) => PipelineEditorState, act?: string, within?: number) {
      if (history.edit(change, act, within)) changed()
    },
    /** An edit after which all steps stand elsewhere: another layout, or another workflow in the place of this one. */
    rearrange(change: (newest: PipelineEditorState) => PipelineEditorState) {
      if (!history.edit(change)) return
      rearranged.add(history.read().content)
      changed()
    },
    undo() {
      const { content: left, canUndo } = history.read()
      if (!canUndo) return
      history.undo()
      changed(left)
    },
    redo() {
      history.redo()
      changed()
    },
    saveDraft,
    /**
     * Publishes what stands there now. What is edited while it is on its way stays, unpublished. `isSure` publishes over
     * what somebody else has published meanwhile.
     */
    async publish(isSure = false): Promise<Publication> {
      const written = history.read().content
      history.endAct()
      show({ isPublishing: true })
      try {
        return await turn(() => send(written, isSure))
      } catch (error) {
        if (error instanceof PipelineValidationError) refused = { steps: written.steps, issues: error.issues }
        throw error
      } finally {
        show({ isPublishing: false })
      }
    },
    /** Until the returned function is called, nothing is lost when the window is left or closed. */
    guard() {
      const onBlur = () => {
        if (!state.get().isPublishing) saveDraft()
      }
      window.addEventListener('blur', onBlur)
      const leave = draft.open()
      return () => {
        window.removeEventListener('blur', onBlur)
        leave()
      }
    },
  }
}
