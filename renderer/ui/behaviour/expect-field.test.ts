/*
 * Checks that keys pressed before a field has the focus are held back and then written into it in
 * one go. A typical test asks for a field, dispatches keys at the row, moves the focus, and waits
 * a frame, because the words are written in an animation frame after `focusin`. A mock stands in
 * for `execCommand`, so what would be inserted is read from its arguments.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { expectField, expectNothing, isStillExpected } from './expect-field.ts'

/**
 * Gives for each key what `dispatchEvent` returns: false when the key was held back, true when it
 * went through.
 */
const press = (target: Element, ...keys: string[]) =>
  keys.map((key) => target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })))
/**
 * Returns undefined by default, which counts as accepted: only a strict `false` leads to another
 * try.
 */
const write = vi.fn()
const frame = () => new Promise(requestAnimationFrame)

let row: HTMLElement
let field: HTMLTextAreaElement
beforeEach(() => {
  document.body.innerHTML = '<button>Row</button><textarea></textarea>'
  row = document.querySelector('button')!
  field = document.querySelector('textarea')!
  document.execCommand = write
  write.mockClear()
  row.focus()
})

it('keeps what is typed for the field, also while that places its caret, and presses nothing else with it', async () => {
  const pressed = vi.fn()
  document.body.addEventListener('keydown', pressed)
  expectField()
  press(row, 'f', 'o', 'x', 'Backspace')
  field.focus()
  press(field, 'r')
  await frame()
  // "fox" less one letter is "fo"; the "r" comes after the focus but before the frame, so it still
  // joins.
  expect(write).toHaveBeenCalledExactlyOnceWith('insertText', false, 'for')
  expect(pressed).not.toHaveBeenCalled()
  press(field, 'm')
  expect(pressed).toHaveBeenCalledOnce()
})

it('keeps an Enter between two lines, and lets one before the first word press what it would', async () => {
  expectField()
  press(row, 'a', 'Enter', 'b')
  field.focus()
  await frame()
  expect(write).toHaveBeenCalledExactlyOnceWith('insertText', false, 'a\nb')
  expectField()
  row.focus()
  expect(press(row, 'Enter')).toEqual([true])
})

it('hands the words to a field that refuses them at first, with what was typed meanwhile', async () => {
  write.mockReturnValueOnce(false)
  expectField()
  press(row, 'a')
  field.focus()
  await frame()
  press(field, 'b')
  await frame()
  expect(write).toHaveBeenLastCalledWith('insertText', false, 'ab')
  expect(press(field, 'c')).toEqual([true])
})

it('gives the keys back at once when no field will come', async () => {
  expectField()
  expect(press(row, 'a')).toEqual([false])
  expectNothing()
  expect(press(row, 'b')).toEqual([true])
  field.focus()
  await frame()
  expect(write).not.toHaveBeenCalled()
})

it('lets a late field take the focus only from the field that it was asked for in', () => {
  field.focus()
  expectField()
  expect(isStillExpected()).toBe(true)
  press(field, 'a')
  expect(isStillExpected()).toBe(false)
  expectField()
  row.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  expect(isStillExpected()).toBe(false)
  row.focus()
  expect(isStillExpected()).toBe(true)
})

it('knows the signs of a French keyboard', async () => {
  expectField()
  press(row, 'Dead', 'ê')
  const at = { key: '@', ctrlKey: true, altKey: true, modifierAltGraph: true, bubbles: true }
  press(row, 'Control', 'AltGraph')
  // Control and Alt would make this a command, but the AltGraph modifier lets it count as a
  // letter.
  row.dispatchEvent(new KeyboardEvent('keydown', at))
  field.focus()
  await frame()
  expect(write).toHaveBeenCalledWith('insertText', false, 'ê@')
})

it.each(['Escape', 'Tab', 'ArrowDown'])('lets go of the keyboard with %s', async (key) => {
  expectField()
  // Only "a" is held back: the second key ends the waiting and goes through itself, and "a" is
  // dropped.
  expect(press(row, 'a', key, 'b')).toEqual([false, true, true])
  field.focus()
  await frame()
  expect(write).not.toHaveBeenCalled()
})
