import { expect, it } from 'vitest'
import { installWindowRules } from './window-rules.ts'

installWindowRules()

it.each([
  ['gives the focus back to a control that was busy', false, 'save'],
  ['leaves it where somebody has gone meanwhile', true, 'next'],
])('%s', async (_what, isElsewhere, focused) => {
  document.body.innerHTML = '<button id="save"></button><button id="next"></button>'
  const [save, next] = document.querySelectorAll('button')
  save!.focus()
  save!.disabled = true
  // As a browser does by itself.
  save!.blur()
  if (isElsewhere) next!.focus()
  save!.disabled = false
  await new Promise(requestAnimationFrame)
  expect(document.activeElement?.id).toBe(focused)
})
