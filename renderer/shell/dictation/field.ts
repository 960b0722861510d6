import { useEffect, useEffectEvent, useState } from 'react'
import { makeRoom, measureField, type FieldBox } from './placement.ts'
import { resolveDictationTarget } from './target.ts'

const isSameBox = (one: FieldBox | null, other: FieldBox | null) => JSON.stringify(one) === JSON.stringify(other)

/** The field that the person writes in, and where it is. While they speak it stays the one they began in. */
export function useDictationField(isSpeaking: boolean) {
  const [field, setField] = useState(() => resolveDictationTarget(document.activeElement))
  const [box, setBox] = useState<FieldBox | null>(null)

  const follow = useEffectEvent((element: Element | null) => {
    if (!isSpeaking) setField(resolveDictationTarget(element))
  })
  useEffect(() => {
    const listening = new AbortController()
    const options = { capture: true, signal: listening.signal }
    document.addEventListener('focusin', ({ target }) => follow(target as Element), options)
    // What gets the focus next has it only afterwards.
    document.addEventListener('focusout', () => setTimeout(() => follow(document.activeElement)), options)
    return () => listening.abort()
  }, [])

  // Nothing is measured while no field has the focus.
  useEffect(() => {
    if (!field) return
    const giveBack = makeRoom(field)
    let frame = 0
    const measure = () => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(() => {
        const next = measureField(field)
        setBox((before) => (isSameBox(before, next) ? before : next))
      })
    }
    measure()
    const changes = new MutationObserver(measure)
    changes.observe(document.body, { childList: true, subtree: true })
    const sizes = new ResizeObserver(measure)
    sizes.observe(field)
    const listening = new AbortController()
    const options = { capture: true, signal: listening.signal }
    window.addEventListener('resize', measure, options)
    window.addEventListener('scroll', measure, options)
    // The dialog that holds the field may still be growing into its place.
    window.addEventListener('animationend', measure, options)
    return () => {
      listening.abort()
      changes.disconnect()
      sizes.disconnect()
      cancelAnimationFrame(frame)
      giveBack()
      setBox(null)
    }
  }, [field])

  return { field, box }
}
