import { confirm, hear, layersOf, settle } from './layers.ts'
import { createPace } from './pace.ts'
import type { CockpitLayout, CockpitView, ViewFields } from '../../../api/cockpit-views.ts'
import { meaningOf } from '../../../core/errors.ts'
import { personEra } from '../../../core/sign-out.ts'
import type { Draft, ShownView, Surroundings } from './surroundings.ts'

const SAVED_SHOWS_MS = 1_800
/** Of the layouts without an answer: a day without a network must not fill the storage. */
const REMEMBERED = 10

const namesOf = (fields: Partial<ViewFields>) => Object.keys(fields) as (keyof ViewFields)[]
const pick = (fields: Partial<ViewFields>, names: readonly (keyof ViewFields)[]): Partial<ViewFields> =>
  Object.fromEntries(names.map((name) => [name, fields[name]]))

export type KeptView = ReturnType<typeof keepView>

/** One view: what the cloud has, what is not saved yet, and one queue for everything that changes it. */
export function keepView(first: CockpitView, { cloud, drafts, ask, tell, changed }: Surroundings) {
  const { id } = first
  const era = personEra()
  /** Its person has left: what they had not saved waits for them, and goes out in nobody else's name. */
  const isOver = () => era !== personEra()
  const draft = drafts.read(id)
  const { fields: typed = {}, was = {}, ...unsaved }: Draft = draft ?? layersOf(first)
  let hasDraft = draft !== undefined
  let record = first
  let layers = unsaved.mine ? unsaved : layersOf(first)
  // What has changed since is there by now, or is somebody else's.
  let fields = pick(
    typed,
    namesOf(typed).filter((name) => first[name] === was[name]),
  )
  /** An answer is missing or was a refusal: the cloud is asked before anything else is sent. */
  let isUnsure = hasDraft
  let refusedToken: string | undefined
  let isFailing = false
  let restorings = 0
  let isSending = false
  let sendings = 0
  let savedMark: ReturnType<typeof setTimeout> | undefined
  let queue: Promise<unknown> = Promise.resolve()
  const pace = createPace(() => void saveNow())
  const isUnsaved = () => layers.mine !== undefined || namesOf(fields).length > 0
  let shown = show()

  function show(): ShownView {
    const { updatedAt: _token, ...known } = record
    const saveStatus = isFailing ? 'error' : isUnsaved() ? 'saving' : savedMark ? 'saved' : 'idle'
    return { ...known, ...fields, layout: layers.mine ?? layers.layout, saveStatus, isRestoring: restorings > 0 }
  }

  function update() {
    // Another window of the same person may have a draft of its own there.
    const kept = isUnsaved()
    if ((kept || hasDraft) && !isOver())
      drafts.write(id, kept ? { ...layers, fields, was: pick(record, namesOf(fields)) } : undefined)
    hasDraft = kept
    const next = show()
    if ((Object.keys(next) as (keyof ShownView)[]).every((name) => next[name] === shown[name])) return
    shown = next
    changed()
  }

  /** Every request of a view waits for the one before: its answer brings the token that the next one needs. */
  function inTurn(job: () => Promise<void>): Promise<void> {
    const turn = queue.then(job)
    queue = turn.catch(() => {})
    return turn
  }

  async function send(request: () => Promise<CockpitView>) {
    if (isOver()) throw new Error('Its writer has signed out.')
    isSending = true
    sendings++
    update()
    try {
      record = await request()
      return record
    } catch (error) {
      isUnsure = true
      throw error
    } finally {
      isSending = false
    }
  }

  async function saveLayout(layout: CockpitLayout) {
    const { updatedAt: expectedUpdatedAt, sent } = layers
    if (expectedUpdatedAt === refusedToken) {
      refusedToken = undefined
      throw new Error('The cloud refuses the token that it gave.')
    }
    layers = { ...layers, sent: [...sent.filter((one) => one !== layout), layout].slice(-REMEMBERED) }
    try {
      const answer = await send(() => cloud.update(id, { layout, expectedUpdatedAt }))
      layers = confirm(layers, layout, answer)
      markSaved()
    } catch (error) {
      const meaning = meaningOf(error)
      if (meaning === 'unanswered') throw error
      // What was refused never arrives; what got no answer may.
      layers = { ...layers, sent }
      if (meaning === 'overtaken') refusedToken = expectedUpdatedAt
      else {
        if (meaning !== 'gone') tell({ kind: 'failed', viewId: id, error, dropped: layers.mine })
        layers = { ...layers, mine: undefined }
      }
    }
  }

  async function saveField(name: keyof ViewFields) {
    const value = fields[name]
    try {
      const answer = await send(() => cloud.update(id, { [name]: value }))
      layers = hear(layers, answer)
      markSaved()
      // Another view has lost the flag.
      if (name === 'isDefault') isUnsure = true
    } catch (error) {
      const meaning = meaningOf(error)
      // What got no answer is sent again, unless the cloud has it by then.
      if (meaning === 'unanswered') throw error
      if (meaning !== 'gone')
        tell({ kind: 'failed', viewId: id, error, ...(name === 'name' && { name: String(value) }) })
    }
    const { [name]: newest, ...others } = fields
    if (newest === value) fields = others
  }

  async function compare() {
    const answer = await ask(id)
    isUnsure = false
    if (!answer) {
      fields = {}
      layers = { ...layers, mine: undefined }
      return
    }
    record = answer
    fields = Object.fromEntries(
      Object.entries(fields).filter(([name, value]) => answer[name as keyof ViewFields] !== value),
    )
    const settled = settle(layers, answer)
    layers = settled.layers
    if (settled.lost) tell({ kind: 'conflict', viewId: id, mine: settled.lost })
  }

  /** Until everything is saved, or something has to wait. */
  async function catchUp() {
    while (!pace.isWaiting() && !isOver()) {
      const [field] = namesOf(fields)
      try {
        if (isUnsure) await compare()
        else if (layers.mine) await saveLayout(layers.mine)
        else if (field) await saveField(field)
        else {
          isFailing = false
          pace.isWell()
          return update()
        }
      } catch (error) {
        if (!isFailing && isUnsaved()) tell({ kind: 'failed', viewId: id, error })
        isFailing = true
        pace.waitLonger()
      }
      update()
    }
  }

  function saveNow() {
    pace.goOn()
    return inTurn(catchUp)
  }
  function markSaved() {
    clearTimeout(savedMark)
    savedMark = setTimeout(() => {
      savedMark = undefined
      update()
    }, SAVED_SHOWS_MS)
  }

  if (draft) void saveNow()

  return {
    id,
    shown: () => shown,
    saveNow,

    /** Typed text waits for a pause, and whatever else is saved takes it along. The same layout is no change. */
    edit(change: (layout: CockpitLayout) => CockpitLayout, { waitMs = 0, over = shown.layout } = {}) {
      const mine = change(over)
      if (mine === over) return
      // Another layout has arrived under the person's hands.
      if (over !== shown.layout) return tell({ kind: 'conflict', viewId: id, mine })
      layers = { ...layers, mine }
      if (waitMs) pace.wait(waitMs)
      else void saveNow()
      update()
    },

    set(changes: Partial<ViewFields>) {
      fields = { ...fields, ...changes }
      void saveNow()
      update()
    },

    /** First saves what is not saved, so that the cloud can keep what the older layout replaces. */
    async restore(snapshotId: string) {
      restorings++
      update()
      void saveNow()
      try {
        await inTurn(async () => {
          if (layers.mine) throw new Error('The present layout is not saved yet.')
          const answer = await send(() => cloud.restore(id, snapshotId))
          layers = hear(layers, answer)
        })
      } finally {
        await saveNow()
        restorings--
        update()
      }
    },

    /** Taken before the views are read: `hear` then knows whether an answer can be older than a change made here. */
    mark: () => (isSending ? -1 : sendings),
    hear(answer: CockpitView, mark: number | undefined): boolean {
      if (mark !== sendings) return false
      record = answer
      layers = hear(layers, answer)
      update()
      return true
    },
    whenQuiet: () => queue,
  }
}
