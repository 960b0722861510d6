/*
 * Checks where the focus lands once the control that had it is removed. Each test builds a small
 * page, focuses a control, asks for its heir while it is still there, then removes elements and
 * waits. An heir acts four frames later, and only if the focus has fallen to the body, so five
 * frames are enough for a single one.
 */
import { expect, it } from 'vitest'
import { focusHeirOf, followFocus } from './focus-heir.ts'

const frames = async (count: number) => {
  for (let frame = 0; frame < count; frame++) await new Promise(requestAnimationFrame)
}
const get = <Kind extends HTMLElement>(selector: string) => document.querySelector<Kind>(selector)!

it.each([
  ['to the row that takes its place', '#a', ['#first'], 'second'],
  ['to the last row after the last one', '#b', ['#second'], 'first'],
  ['to what held the list once all is gone', '#a', ['ul'], 'holder'],
  ['nowhere else when the person has moved on', '#a', [], 'beside'],
])('passes the focus of a control that goes away with its row %s', async (_how, control, gone, heir) => {
  document.body.innerHTML = `<main><button id="beside"></button><div id="holder" role="group">
    <ul><li id="first"><button id="a"></button></li><li id="second"><button id="b"></button></li></ul></div></main>`
  get(control).focus()
  focusHeirOf(get(control)).watch()
  // With nothing listed as gone, the person moves on first, and the row is removed only after
  // that.
  if (!gone.length) get('#beside').focus()
  for (const selector of gone.length ? gone : ['#first']) get(selector).remove()
  await frames(5)
  expect(document.activeElement?.id).toBe(heir)
})

it('goes on at what adds a row, once a list is empty', async () => {
  document.body.innerHTML =
    '<main><div><ul><li id="first"><button id="a"></button></li></ul><button id="add" data-adds></button></div></main>'
  get('#a').focus()
  focusHeirOf(get('#a')).watch()
  get('#first').remove()
  await frames(5)
  expect(document.activeElement?.id).toBe('add')
})

it('leaves the focus to a screen that soon gives it to something of its own', async () => {
  document.body.innerHTML = '<main id="main"><button id="stop"></button><h2 id="title" tabindex="-1"></h2></main>'
  get('#stop').focus()
  focusHeirOf(get('#stop')).watch()
  get('#stop').remove()
  // Half of the heir's four frames: the focus must still be free for the screen to place.
  await frames(2)
  expect(document.activeElement).toBe(document.body)
  get('#title').focus()
  await frames(5)
  expect(document.activeElement?.id).toBe('title')
})

it('passes on from a row whose menu led to a dialog that took it away', async () => {
  // Needed before anything is focused: its listener remembers the heir of `#first`, the last focus
  // inside `main`.
  followFocus()
  document.body.innerHTML = `<main><ul><li id="first" tabindex="0"></li><li id="second"></li></ul></main>
    <div role="menu"><button id="item"></button></div>`
  get('#first').focus()
  get('#item').focus()
  const heir = focusHeirOf(get('#item'))
  get('[role=menu]').remove()
  get('#first').remove()
  heir.inherit()
  // The menu item's heir finds no row or holder after four frames and hands over to that of
  // `#first`, which waits four more.
  await frames(10)
  expect(document.activeElement?.id).toBe('second')
})
