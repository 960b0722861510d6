import { retryDelay } from './pause.ts'
import { personEra, registerSignOutReset } from './sign-out.ts'
import { createStore } from './store.ts'

/** A text as the cloud has it. */
export interface Stored<Text, Revision> {
  text: Text
  /** Grows with every save. */
  revision: Revision
}

/** How what somebody writes stands to what the cloud has. */
export type CopyState =
  /** The cloud has what shows. */
  | 'same'
  /** It lacks some words. They are saved after a pause. */
  | 'typed'
  | 'sending'
  /** The last attempt brought nothing. It is made again by itself, unless the cloud has refused these words. */
  | 'failed'
  /** Somebody else has stored another text: one of the two stays. */
  | 'contested'
  /** The record can't be changed for now. */
  | 'locked'
  /** Somebody has deleted the record: nothing holds the words any more but this copy. */
  | 'gone'

export interface Standing<Text, Revision> {
  state: CopyState
  /** The other text, while it is `contested`. */
  theirs: Stored<Text, Revision> | null
  /** The own one beside it, as it was at the last pause. */
  mine: Text | null
  /** Why the last attempt failed. */
  failure: unknown
  /** A text that was not typed here, for the editor that shows it. Each has a number of its own. */
  shown: { text: Text; version: number }
}

/** What outlives a closed window. */
export interface Kept<Text, Revision> {
  text: Text
  /** What the cloud had when it was begun. */
  base: Stored<Text, Revision>
  /** What the cloud was handed without an answer, as `print` writes it. */
  sent: string[]
}

/** All that a kind of record says of itself. */
export interface Ways<Text, Revision> {
  /** Stores a text in the place of this one, and of no other. */
  write(text: Text, over: Stored<Text, Revision>): Promise<{ revision: Revision }>
  /** Gets what the cloud had when it was last heard of. */
  read(known: Stored<Text, Revision>): Promise<Stored<Text, Revision>>
  /** What a failed request tells. Without an answer the text may have arrived. */
  meaningOf(failure: unknown): 'overtaken' | 'gone' | 'refused' | 'unanswered'
  /** Two texts that say the same read the same. */
  print(text: Text): string
  /** One text with the changes of both, where that needs no question. */
  merge?(base: Text, mine: Text, theirs: Text): Text | undefined
  /** Where words wait that the cloud doesn't have. */
  keep: { read(): Kept<Text, Revision> | null; write(kept: Kept<Text, Revision> | null): void }
  /** How long nobody has typed before it is saved. */
  pause: number
  /** It could not be saved, and its writer has gone elsewhere. */
  tellLeft?(standing: Standing<Text, Revision>, text: Text): void
}

const KEEP_MS = 250
const BRIEF_MS = 5000
/** Of the texts without an answer: a day without a network must not fill the storage. */
const REMEMBERED = 10

export type WorkingCopy<Text, Revision extends string | number> = ReturnType<typeof createWorkingCopy<Text, Revision>>

/**
 * What somebody writes, until the cloud has it. It stands outside of the screen: a failed save, a closed window, another
 * person's words and a deleted record take nothing from it, and nobody else's words go unasked.
 */
export function createWorkingCopy<Text, Revision extends string | number>(
  first: Stored<Text, Revision>,
  given: Ways<Text, Revision>,
) {
  const era = personEra()
  let ways = given
  const { print } = ways
  /** What the cloud had when this text was begun. */
  let base = first
  /** A long text is not written out anew for every key. */
  let mine = () => first.text
  /** What the cloud was handed without an answer: it may have that, or get it late. */
  let sent: string[] = []
  /** An answer is missing: the cloud is asked what it has before anything else is sent. */
  let isUnsure = false
  /** It was asked at once after a lost answer, and has not had all words since. */
  let wasAsked = false
  /** Sent even if nothing was typed: somebody is about to act on what shows. */
  let isDoubted = false
  let running: Promise<boolean> | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  let keeping: ReturnType<typeof setTimeout> | undefined
  let failures = 0
  let screens = 0
  let isOver = false
  const standing = createStore<Standing<Text, Revision>>({
    state: 'same',
    theirs: null,
    mine: null,
    failure: null,
    shown: { text: first.text, version: 0 },
  })
  const show = (changes: Partial<Standing<Text, Revision>>) => standing.set((now) => ({ ...now, ...changes }))
  const put = (text: Text) => {
    mine = () => text
    show({ shown: { text, version: standing.get().shown.version + 1 } })
  }

  /** Whoever signs in next neither sends nor keeps these words. */
  const isMeant = () => !isOver && era === personEra()
  const hasOwn = () => print(mine()) !== print(base.text)
  /** The cloud may lack these words: they were typed since, or somebody else's stand there by now. */
  const isNeeded = () => isUnsure || hasOwn() || standing.get().theirs !== null
  function keep() {
    clearTimeout(keeping)
    keeping = undefined
    if (isMeant()) ways.keep.write(isNeeded() ? { text: mine(), base, sent } : null)
  }
  function rest() {
    clearTimeout(timer)
    clearTimeout(keeping)
    keeping = undefined
    window.removeEventListener('pagehide', keep)
    if (isMeant()) ways.keep.write(null)
  }
  function tellIfLeft() {
    if (!screens && isMeant()) ways.tellLeft?.(standing.get(), mine())
  }
  async function saveByItself() {
    /** Whoever has left was told that their words wait for them. By then there may be nothing to come back to. */
    const areAwaited = !screens && standing.get().state === 'failed'
    if (!(await save()) && areAwaited && ['gone', 'locked'].includes(standing.get().state)) tellIfLeft()
  }
  function saveIn(wait: number) {
    clearTimeout(timer)
    timer = setTimeout(() => void saveByItself(), wait)
  }

  /** Takes in what the cloud has by now. False where somebody has to say which text stays. */
  function meet(theirs: Stored<Text, Revision>): boolean {
    isUnsure = false
    const text = mine()
    if (![...sent, print(base.text), print(text)].includes(print(theirs.text))) {
      const merged = ways.merge?.(base.text, text, theirs.text)
      if (merged === undefined) {
        show({ state: 'contested', theirs, mine: text })
        keep()
        return false
      }
      if (print(merged) !== print(text)) put(merged)
    }
    base = theirs
    const { state } = standing.get()
    show({ theirs: null, state: state === 'contested' || state === 'gone' ? 'typed' : state })
    return true
  }
  function fail(failure: unknown, state: CopyState, isTriedAgain: boolean) {
    show({ state, failure: failure ?? new Error('save') })
    keep()
    if (isTriedAgain) saveIn(retryDelay(failures++))
    return false
  }
  async function ask(): Promise<boolean> {
    try {
      return meet(await ways.read(base))
    } catch (failure) {
      const meaning = ways.meaningOf(failure)
      return fail(failure, meaning === 'gone' ? 'gone' : 'failed', meaning === 'unanswered')
    }
  }
  async function send(text: Text): Promise<boolean> {
    const before = sent
    /** The cloud has had these words: it is only asked whether they still stand there. */
    const isKnown = !isUnsure && print(text) === print(base.text)
    const wasDoubted = isDoubted
    const since = Date.now()
    sent = [...before, print(text)].slice(-REMEMBERED)
    isDoubted = false
    show({ state: 'sending', failure: null })
    keep()
    try {
      const { revision } = await ways.write(text, base)
      // What was sent counts: the cloud may have cleaned what it stores.
      base = { text, revision }
      sent = []
      failures = 0
      return true
    } catch (failure) {
      const meaning = ways.meaningOf(failure)
      isUnsure = meaning === 'unanswered' && !isKnown
      // What was refused never arrives.
      if (meaning !== 'unanswered') sent = before
      // Mostly the words are there, and only the answer got lost: nobody needs to hear of it. Not after a long wait.
      if (isUnsure && !wasAsked && Date.now() - since < BRIEF_MS) {
        wasAsked = true
        return ask()
      }
      if (meaning !== 'overtaken')
        return fail(failure, meaning === 'gone' ? 'gone' : isKnown ? 'same' : 'failed', isUnsure)
      const { revision } = base
      if (!(await ask())) return false
      if (base.revision !== revision) {
        // Somebody has stored the same words: whether anything more can be done with them isn't known yet.
        isDoubted = wasDoubted
        return true
      }
      // Refused, though nobody has stored anything.
      isDoubted = true
      return fail(failure, 'locked', true)
    }
  }
  async function saveAll(): Promise<boolean> {
    if (standing.get().theirs) show({ mine: mine() })
    while (isMeant() && !standing.get().theirs && standing.get().state !== 'gone') {
      if (!isUnsure && !isDoubted && !hasOwn()) {
        rest()
        wasAsked = false
        show({ state: 'same', failure: null })
        return true
      }
      // oxlint-disable-next-line no-await-in-loop -- each save names the revision that the one before it made
      if (!(await (isUnsure ? ask() : send(mine())))) return false
    }
    return false
  }
  /** True once the cloud has what shows. */
  function save(): Promise<boolean> {
    clearTimeout(timer)
    running ??= saveAll().finally(() => {
      running = null
    })
    return running
  }
  function touched() {
    const { state } = standing.get()
    // A record that was gone may be back, or have another place by now.
    if (state === 'gone') isDoubted = true
    if (state === 'same' || state === 'failed' || state === 'gone') show({ state: 'typed' })
    window.addEventListener('pagehide', keep)
    if (keeping === undefined) {
      keep()
      keeping = setTimeout(keep, KEEP_MS)
    }
    saveIn(ways.pause)
  }

  /** For a screen that draws it anew: what was typed since shows there, too. */
  function showNewest() {
    if (print(mine()) !== print(standing.get().shown.text)) put(mine())
  }
  /** Takes a text of the cloud in the place of whatever shows. */
  function adopt(stored: Stored<Text, Revision>) {
    base = stored
    sent = []
    isUnsure = false
    isDoubted = false
    put(stored.text)
    rest()
    show({ state: 'same', theirs: null, failure: null })
  }

  /** What the cloud has by now, from whoever has read it. Where nothing was typed, it shows. */
  function hear(stored: Stored<Text, Revision>) {
    // An answer may come late.
    if (running || !isMeant() || stored.revision < base.revision) return
    if (hasOwn() || isUnsure) {
      if (meet(stored)) touched()
      return
    }
    const isNews = print(stored.text) !== print(base.text)
    base = stored
    if (isNews) put(stored.text)
  }

  const left = ways.keep.read()
  if (left) {
    base = left.base
    // Whoever has kept these words may still save them: another window, or a screen that is just being left.
    sent = [...left.sent, print(left.text)]
    put(left.text)
    if (first.revision < base.revision || meet(first)) {
      if (hasOwn()) touched()
      else rest()
    }
  }

  return {
    standing,
    text: () => mine(),
    hasOwn,
    /** There are words here that the cloud may not have. */
    isUnsaved: () => isMeant() && (running !== null || isNeeded()),
    isOpen: () => screens > 0,
    keep,
    edit(next: () => Text) {
      if (!isMeant()) return
      mine = next
      touched()
    },
    /** Puts another text in the place of the one that shows. */
    replace(text: Text) {
      if (!isMeant()) return
      put(text)
      touched()
    },
    save,
    /** Like `save`, and asks the cloud even if nothing was typed: for whoever acts on what shows. */
    confirm() {
      isDoubted = true
      return save()
    },
    hear,
    showNewest,
    adopt,
    /** What its screen knows by now. */
    renew(now: Ways<Text, Revision>) {
      ways = now
    },
    /** The answer to the question which text stays. */
    async settle(keepsMine: boolean): Promise<boolean> {
      const { theirs } = standing.get()
      if (theirs && keepsMine) {
        base = theirs
        sent = []
        show({ state: 'typed', theirs: null })
      } else if (theirs) {
        adopt(theirs)
        // Its writer may have gone on since the question came up.
        await ways.read(base).then(hear, () => {})
      }
      return save()
    },
    /** The words are thrown away, or live on elsewhere. */
    end() {
      rest()
      isOver = true
    },
    /** For as long as it is on a screen. What is left there is saved; `tellLeft` hears where that fails. */
    open() {
      screens++
      showNewest()
      return () => {
        screens--
        keep()
        void save().then((isSaved) => isSaved || tellIfLeft())
      }
    },
  }
}

// oxlint-disable-next-line typescript/no-explicit-any -- copies of every kind, each of which its name tells
const copies = new Map<string, WorkingCopy<any, any>>()
registerSignOutReset(() => copies.clear())

/** The copy of this name: whoever comes back goes on with the same one. Two screens at once have one each. */
export function openWorkingCopy<Text, Revision extends string | number>(
  name: string,
  stored: Stored<Text, Revision>,
  ways: Ways<Text, Revision>,
): WorkingCopy<Text, Revision> {
  const known: WorkingCopy<Text, Revision> | undefined = copies.get(name)
  if (known && !known.isOpen()) {
    known.hear(stored)
    return known
  }
  known?.keep()
  for (const [other, copy] of copies) if (!copy.isOpen() && !copy.isUnsaved()) copies.delete(other)
  const copy = createWorkingCopy(stored, ways)
  copies.set(name, copy)
  return copy
}

/** Its words are thrown away, or live on elsewhere. Whoever opens the record again gets another copy. */
export function endWorkingCopy(name: string) {
  copies.get(name)?.end()
  copies.delete(name)
}
