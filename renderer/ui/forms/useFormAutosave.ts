import { useEffect, useEffectEvent, useId, useRef, useState } from 'react'
import { useOptionalNotifications } from '../../contexts/notifications.tsx'
import { meaningOf, UserFacingError } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'
import { personEra } from '../../core/sign-out.ts'
import { pause, retryDelay } from '../../core/pause.ts'
import { warnFailure } from '../../core/warnings.ts'
import { copyAction } from '../behaviour/copy-action.ts'
import { askWhichStays } from '../compare/which-stays.ts'
import { isLost } from './change-once.ts'
import { dropForm, forgetForm, isKept, keepForm, readKeptForm, type Sent } from './kept-form.ts'
import { OvertakenError, overtakenBy, ownWords } from './overtaken.ts'

const REMEMBERED = 5

export type AutosaveState = 'idle' | 'pending' | 'saving' | 'error'

interface Options<Draft> {
  /** Texts that stand for the form's content: what the person has now, and what the server holds. */
  draftKey: string
  serverKey: string
  /**
   * With an `OvertakenError` it leaves the decision to the person. `isSure` once they want their words in the place of
   * somebody else's. `own` begins with what `keep.draft` was when they began: what differs was changed here. Behind it
   * stands what was sent since without an answer (`mergeRecord`).
   */
  save(isSure: boolean, own: readonly Draft[]): Promise<unknown>
  canSave: boolean
  /** The server's value changed, and taking it loses nothing that was typed. */
  onServerChange(): void
  delay?: number
  /** All of it is one text: what somebody else writes meanwhile is not stored over unasked. */
  isOneText?: boolean
  /**
   * Reads what the server holds by now, shows it wherever the page shows it, and answers with its text. For what no event
   * tells of, and only one can have: what somebody else has stored since is not stored over unasked.
   */
  readNewest?(): Promise<string>
  /**
   * Keeps the content on this computer until the cloud has it, and shows it again when the form comes back. `name` names
   * the record and the field in the whole program. Left out for secrets. With `isMerged`, `save` lays only what was changed
   * over the newest record (`mergeRecord`), so that newer words there needn't wait for a decision.
   */
  keep?: { name: string; draft: Draft; isMerged?: boolean; restore(draft: NoInfer<Draft>): void } | undefined
}

/**
 * Saves a form shortly after the last change, and what is left when the form goes away. A form that can come to show
 * another thing needs that thing's id as its key, or what was typed for the one is saved to the other.
 */
export function useFormAutosave<Draft>(options: Options<Draft>) {
  const {
    draftKey,
    serverKey,
    save,
    canSave,
    onServerChange,
    delay = 700,
    isOneText = false,
    readNewest,
    keep,
  } = options
  const ownId = useId()
  /** Two forms that fail with the same words each offer their own. */
  const about = keep?.name ?? ownId
  /** What was typed when the form was last here and the cloud doesn't have. */
  const [kept] = useState(() => {
    const found = keep && readKeptForm(keep.name, keep.draft)
    return found && found.draftKey !== serverKey ? found : null
  })
  /** What was sent without an answer. The cloud may have it: then those are nobody else's words. */
  const unanswered = useRef<readonly Sent<Draft>[]>(kept?.sent ?? [])
  // Nobody's newer words go without being asked for.
  const isOutdated =
    kept !== null && kept.serverKey !== serverKey && !kept.base && !kept.sent?.some(({ key }) => key === serverKey)
  /** The draft of the last attempt. */
  const [sentKey, setSentKey] = useState(isOutdated ? kept.draftKey : serverKey)
  const [saving, setSaving] = useState(false)
  const [error, setError] = useState<unknown>(() => (isOutdated ? overtakenBy(kept.draftKey, serverKey) : null))
  /** What the cloud took last, or had when the draft was begun. */
  const savedKey = useRef(isOutdated ? kept.serverKey : serverKey)
  /** Nothing is sent until the person has decided between two versions. */
  const isHeld = useRef(isOutdated)
  /** Which newer version the person was shown last: being sure is about that one alone. */
  const shownKey = useRef(isOutdated ? serverKey : null)
  const running = useRef<Promise<void> | null>(null)
  const base = useRef(keep?.draft as Draft)
  const notifications = useOptionalNotifications()

  const restore = useEffectEvent(() => {
    if (kept) {
      if (kept.base) base.current = kept.base
      keep?.restore(kept.draft)
    }
    // A save whose answer got lost.
    else if (keep) forgetForm(keep.name, serverKey)
  })
  useEffect(() => restore(), [])

  const takeTheirs = () => {
    if (!isHeld.current) return
    isHeld.current = false
    savedKey.current = serverKey
    setSentKey(serverKey)
    setError(null)
    if (keep) dropForm(keep.name)
    onServerChange()
  }

  /** The cloud lacks what stands here, or may have what was taken back. */
  const isUnsaved = () => draftKey !== savedKey.current || unanswered.current.length > 0
  const remember = useEffectEvent(() => {
    // It is as it was: what was typed in between must not come back.
    if (draftKey === savedKey.current) takeTheirs()
    if (!keep) return
    if (!isUnsaved()) base.current = keep.draft
    const begun = keep.isMerged ? base.current : undefined
    const sent = unanswered.current
    if (isUnsaved() || running.current)
      keepForm(keep.name, { draft: keep.draft, draftKey, serverKey: savedKey.current, base: begun, sent })
    else dropForm(keep.name)
  })
  const wasShown = useRef(false)
  useEffect(() => {
    if (wasShown.current) remember()
    wasShown.current = true
  }, [draftKey])

  const wasSaving = useRef(false)
  useEffect(() => {
    // What was typed on has begun with what has just been saved, also after a reload.
    if (wasSaving.current && !saving) remember()
    wasSaving.current = saving
  }, [saving])

  /** Until the cloud has told of the last save: it may have cleaned what it stores. */
  const awaitsEcho = useRef(false)
  const failures = useRef(0)
  const isSent = (key: string) => unanswered.current.some((one) => one.key === key)
  const isMine = (key: string) => key === draftKey || isSent(key)
  const store = async (isSure: boolean) => {
    if (readNewest) {
      const theirs = await readNewest()
      const isAgreed = isSure && theirs === shownKey.current
      if (theirs !== savedKey.current && !isMine(theirs) && !isAgreed) {
        shownKey.current = theirs
        throw overtakenBy(draftKey, theirs)
      }
    }
    await save(isSure, [base.current, ...unanswered.current.map(({ draft }) => draft)])
  }
  const [shownEra] = useState(personEra)
  const attempt = async (isSure: boolean, isAgain = false): Promise<void> => {
    const began = Date.now()
    try {
      await store(isSure)
      // Until the page shows that, it may show what a merging save has read, in which what was added here is missing.
      await pause(0)
      savedKey.current = draftKey
      unanswered.current = []
      failures.current = 0
      awaitsEcho.current = true
      if (keep) {
        base.current = keep.draft
        forgetForm(keep.name, draftKey)
      }
    } catch (failure) {
      isHeld.current = failure instanceof OvertakenError
      if (keep && meaningOf(failure) === 'unanswered') {
        const others = unanswered.current.filter(({ key }) => key !== draftKey)
        unanswered.current = [...others, { key: draftKey, draft: keep.draft }].slice(-REMEMBERED)
      }
      // Mostly only the answer got lost: it is saved once more before anybody hears of it, but not at every try of an outage.
      const isFirst = !isAgain && failures.current === 0
      if (isFirst && personEra() === shownEra && isLost(failure, began)) return attempt(isSure, true)
      setError(failure ?? new Error('save failed'))
    }
    running.current = null
    setSaving(false)
  }
  const send = (isSure = false) => {
    if (!canSave || running.current) return
    setSentKey(draftKey)
    setSaving(true)
    setError(null)
    running.current = attempt(isSure)
  }

  const choose = useRef((_keepsMine: boolean) => {})
  useEffect(() => {
    choose.current = (keepsMine) => {
      if (!isHeld.current) return
      if (!keepsMine) return takeTheirs()
      isHeld.current = false
      send(true)
    }
  })
  /** Nobody chooses blindly between two versions. */
  const ask = ({ texts }: OvertakenError) =>
    askWhichStays({ texts, onChoose: (keepsMine) => choose.current(keepsMine) })
  /** Nothing can hold the words any more but what their writer puts them into. */
  const tellGone = () =>
    notifications?.addNotification({
      type: 'error',
      message: text('forms.gone'),
      about,
      action: copyAction(() => ownWords(draftKey, savedKey.current)),
      stays: true,
    })
  const announce = useEffectEvent(() => {
    if (meaningOf(error) === 'gone') tellGone()
    if (!(error instanceof OvertakenError)) return
    const action = { label: text('forms.seeBoth'), onAction: () => ask(error) }
    notifications?.addNotification({ type: 'warning', message: text('forms.changedMeanwhile'), about, action })
  })
  useEffect(() => announce(), [error])

  const sendLatest = useEffectEvent(() => {
    if (!isHeld.current) send()
  })
  useEffect(() => {
    if (!canSave || saving || draftKey === sentKey) return
    const timer = setTimeout(() => sendLatest(), delay)
    return () => clearTimeout(timer)
  }, [canSave, delay, draftKey, sentKey, saving])
  useEffect(() => {
    // What was refused is refused again.
    if (!canSave || saving || error === null || meaningOf(error) !== 'unanswered') return
    const timer = setTimeout(() => sendLatest(), retryDelay(failures.current++))
    return () => clearTimeout(timer)
  }, [canSave, error, saving])

  const knownKey = useRef(serverKey)
  const adopt = useEffectEvent(() => {
    if (running.current || serverKey === knownKey.current) return
    knownKey.current = serverKey
    const isOwn = awaitsEcho.current || serverKey === sentKey || isMine(serverKey)
    awaitsEcho.current = false
    if (serverKey === savedKey.current) return
    // What the server holds may also be the draft itself: a save arrived whose answer was lost. What was taken back since
    // is not taken over.
    if (draftKey !== serverKey && (draftKey !== savedKey.current || isSent(serverKey))) {
      if (isOwn) {
        savedKey.current = serverKey
        remember()
      }
      if (isOwn || !isOneText || isHeld.current) return
      isHeld.current = true
      shownKey.current = serverKey
      setError(overtakenBy(draftKey, serverKey))
      return
    }
    isHeld.current = false
    savedKey.current = serverKey
    unanswered.current = []
    setSentKey(serverKey)
    setError(null)
    if (keep) {
      base.current = keep.draft
      forgetForm(keep.name, serverKey)
    }
    onServerChange()
  })
  // Once more after a save: what was told meanwhile had to wait.
  useEffect(() => adopt(), [serverKey, saving])

  const leave = useEffectEvent(() => {
    const isLeft = () => canSave && isUnsaved()
    if (!isLeft()) return
    const era = personEra()
    const isWaiting = () => keep !== undefined && isKept(keep.name, draftKey)
    const wasWaiting = isWaiting()
    /** After a sign-out the next person must not be offered to send these words. */
    const isTheirs = era === shownEra
    const tell = (failure: unknown) => {
      // Nobody else reads of this person's words.
      if (era !== personEra()) return
      if (meaningOf(failure) === 'gone' && isTheirs) {
        if (keep) dropForm(keep.name)
        return tellGone()
      }
      const kind = keep ? 'forms.keptHere' : 'forms.notSaved'
      notifications?.addNotification({
        type: 'error',
        message: text(failure instanceof OvertakenError ? 'forms.changedMeanwhile' : kind),
        about,
        ...(isTheirs && {
          action:
            failure instanceof OvertakenError
              ? seeBoth(failure)
              : { label: text('common.retry'), onAction: () => void sendLeft(true) },
        }),
      })
    }
    const seeBoth = ({ texts }: OvertakenError) => ({
      label: text('forms.seeBoth'),
      onAction: () =>
        askWhichStays({
          texts,
          onChoose: (keepsMine) => void (keepsMine ? sendLeft(true, true) : keep && forgetForm(keep.name, draftKey)),
        }),
    })
    const storeOwn = async (isSure: boolean) => {
      // Whoever is signed in by now would have written it.
      if (personEra() !== shownEra) throw new Error('Its writer has signed out.')
      await store(isSure)
    }
    const sendLeft = async (hasFailed = false, isSure = false) => {
      // The form has come back since, and has stored newer words.
      if (hasFailed && wasWaiting && !isWaiting()) return
      try {
        await storeOwn(isSure)
        if (keep) forgetForm(keep.name, draftKey)
        if (hasFailed) notifications?.addNotification({ type: 'success', message: text('forms.savedLater') })
      } catch (failure) {
        warnFailure('saving a form that was left', failure)
        tell(failure)
      }
    }
    const settle = () => {
      if (!isLeft()) return
      if (!isHeld.current) return sendLeft()
      // They were told when it opened, and have left it so.
      if (isTheirs && draftKey !== kept?.draftKey) tell(error)
    }
    // After a save that still runs, or the older text could arrive last.
    if (running.current) void running.current.then(settle)
    else void settle()
  })
  useEffect(() => () => leave(), [])

  const state: AutosaveState = saving
    ? 'saving'
    : error !== null
      ? 'error'
      : canSave && draftKey !== sentKey
        ? 'pending'
        : 'idle'
  const retry = () => (isHeld.current && error instanceof OvertakenError ? ask(error) : send())
  const shownError =
    error instanceof OvertakenError
      ? new UserFacingError(text('forms.changedMeanwhile'))
      : meaningOf(error) === 'gone'
        ? new UserFacingError(text('forms.gone'))
        : error
  return { state, error: shownError, retry }
}
