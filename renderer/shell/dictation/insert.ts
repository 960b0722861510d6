import { VOICE_DICTATION_INSERT_EVENT, type DictationInsert } from '../../ui/voice/dictation-event.ts'
import { isDictationTargetValid } from './target.ts'

/** Where the caret was: the text that was selected stays, and the new one goes before it. */
export type SavedSelection = { kind: 'input'; at: number } | { kind: 'contenteditable'; range: Range | null }

const isField = (element: Element): element is HTMLInputElement | HTMLTextAreaElement =>
  element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement

export function captureTextSelection(element: HTMLElement): SavedSelection {
  if (isField(element)) return { kind: 'input', at: element.selectionStart ?? element.value.length }
  const selection = document.getSelection()
  const range = selection?.rangeCount ? selection.getRangeAt(0).cloneRange() : null
  range?.collapse(true)
  return { kind: 'contenteditable', range: range && element.contains(range.startContainer) ? range : null }
}

const tellInput = (element: HTMLElement, text: string) =>
  element.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertText', data: text }))

/** React takes a change of a field for its own unless the value was set beside it. */
function setValue(field: HTMLInputElement | HTMLTextAreaElement, value: string) {
  const prototype = field instanceof HTMLInputElement ? HTMLInputElement.prototype : HTMLTextAreaElement.prototype
  Object.getOwnPropertyDescriptor(prototype, 'value')!.set!.call(field, value)
}

function insertIntoField(field: HTMLInputElement | HTMLTextAreaElement, text: string, saved: SavedSelection) {
  const { value } = field
  const at = Math.min(saved.kind === 'input' ? saved.at : value.length, value.length)
  field.focus()
  setValue(field, value.slice(0, at) + text + value.slice(at))
  field.setSelectionRange(at + text.length, at + text.length)
  tellInput(field, text)
}

function placeCaret(element: HTMLElement, saved: SavedSelection): Range {
  const kept = saved.kind === 'contenteditable' ? saved.range : null
  const range = kept && element.contains(kept.startContainer) ? kept : document.createRange()
  if (range !== kept) {
    range.selectNodeContents(element)
    range.collapse(false)
  }
  const selection = document.getSelection()
  selection?.removeAllRanges()
  selection?.addRange(range)
  return range
}

function insertDictatedText(element: HTMLElement, text: string, saved: SavedSelection) {
  const detail: DictationInsert = { text, handled: false }
  element.dispatchEvent(new CustomEvent(VOICE_DICTATION_INSERT_EVENT, { bubbles: true, cancelable: true, detail }))
  if (detail.handled) return
  element.focus()
  const range = placeCaret(element, saved)
  // The command keeps the text undoable, where there still is one.
  if (!document.execCommand?.('insertText', false, text)) {
    range.insertNode(document.createTextNode(text))
    range.collapse(false)
  }
  tellInput(element, text)
}

/** Puts dictated text where the caret was when somebody began to speak; false when that is no longer possible. */
export function insertDictationText(target: HTMLElement, text: string, saved: SavedSelection): boolean {
  if (!text.trim() || !isDictationTargetValid(target)) return false
  if (isField(target)) insertIntoField(target, text, saved)
  else insertDictatedText(target, text, saved)
  return true
}
