import { findDictationDock, isDictationTargetValid } from './target.ts'

export type DictationPhase = 'idle' | 'recording' | 'transcribing' | 'error'

export interface FieldBox {
  top: number
  left: number
  width: number
  height: number
  multiline: boolean
  docked: boolean
}

/** What shows of a field: a long text goes on above and below what scrolls around it. */
function shownBox(field: HTMLElement) {
  let { top, bottom } = field.getBoundingClientRect()
  const { left, width } = field.getBoundingClientRect()
  for (let part = field.parentElement; part; part = part.parentElement) {
    if (!/auto|scroll|hidden|clip/.test(getComputedStyle(part).overflowY)) continue
    const around = part.getBoundingClientRect()
    top = Math.max(top, around.top)
    bottom = Math.min(bottom, around.bottom)
  }
  return { top, left, width, height: Math.max(0, bottom - top) }
}

/** Where the field is; null when it can't be seen. */
export function measureField(field: HTMLElement): FieldBox | null {
  if (!isDictationTargetValid(field)) return null
  const dock = findDictationDock(field)
  const { top, left, width, height } = shownBox(dock ?? field)
  if (!width || !height) return null
  const multiline = !dock && (field instanceof HTMLTextAreaElement || height > 44)
  return { top, left, width, height, multiline, docked: dock !== null }
}

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(most, value))

/** The place of the button over a field: it grows while it has something to say, and stays inside the window. */
export function dictationButtonBox(box: FieldBox, phase: DictationPhase) {
  const isExpanded = phase !== 'idle'
  const width = isExpanded ? clamp(box.width - 16, 132, 254) : 28
  const height = isExpanded ? 32 : 28
  const left = box.docked ? box.left + (box.width - width) / 2 : box.left + box.width - width - 8
  const top = box.multiline ? box.top + 6 : box.top + (box.height - height) / 2
  const page = typeof window === 'undefined' ? { innerWidth: 1280, innerHeight: 720 } : window
  return {
    width,
    height,
    left: clamp(left, 8, page.innerWidth - width - 8),
    top: clamp(top, 8, page.innerHeight - height - 8),
  }
}

const ROOM = 42

/** Keeps the text of a field from running below the button, until the returned function is called. */
export function makeRoom(field: HTMLElement) {
  const { style } = field
  const before = style.paddingRight
  if (findDictationDock(field) || Number.parseFloat(getComputedStyle(field).paddingRight) >= ROOM) return () => {}
  style.paddingRight = `${ROOM}px`
  return () => {
    style.paddingRight = before
  }
}
