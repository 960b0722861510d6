/**
 * Finds the point on the screen where the text of a field ends, which the browser doesn't tell for
 * inputs. The text is laid out in an unseen copy of the field with a marker behind it, and the
 * marker's place is then scaled and moved to where the field stands. The last measurement is kept,
 * so a field that only moves is not laid out again.
 */
type Field = HTMLInputElement | HTMLTextAreaElement

/** What decides where a letter stands. */
const COPIED = [
  'font-family',
  'font-size',
  'font-weight',
  'font-style',
  'letter-spacing',
  'line-height',
  'text-transform',
  'text-indent',
  'word-spacing',
  'padding-top',
  'padding-right',
  'padding-bottom',
  'padding-left',
  'border-top-width',
  'border-right-width',
  'border-bottom-width',
  'border-left-width',
  'box-sizing',
]

let measured: { field: Field; width: number; value: string; x: number; y: number } | undefined

function measureEnd(field: Field) {
  const mirror = document.createElement('div')
  const marker = document.createElement('span')
  const style = getComputedStyle(field)
  mirror.setAttribute('aria-hidden', 'true')
  Object.assign(mirror.style, {
    position: 'fixed',
    left: '0',
    top: '0',
    visibility: 'hidden',
    pointerEvents: 'none',
    whiteSpace: 'pre-wrap',
    overflowWrap: 'break-word',
    border: 'solid transparent',
    width: `${field.offsetWidth}px`,
  })
  // Must follow the styles above: the border shorthand would reset the widths copied here.
  for (const name of COPIED) mirror.style.setProperty(name, style.getPropertyValue(name))
  // A space of no width gives the marker a place on the line without moving the text.
  marker.textContent = '\u200B'
  mirror.append(field.value, marker)
  document.body.append(mirror)
  const place = { x: marker.offsetLeft, y: marker.offsetTop }
  mirror.remove()
  return place
}

/**
 * Where the text of a field ends on the screen. Of a password nothing is measured: its letters would stand in the page for
 * that moment.
 */
export function measureCaretPoint(field: Field) {
  if (field instanceof HTMLInputElement && !['text', 'email', 'search', 'url', 'tel'].includes(field.type))
    return undefined
  const { left, top, width, bottom } = field.getBoundingClientRect()
  // The box is measured after transforms and offsetWidth before them: 150 on the screen for 300 in
  // the layout gives 0.5.
  const scale = width / (field.offsetWidth || 1) || 1
  const style = getComputedStyle(field)
  // A line height of "normal" is no number, so 1.4 times the font size stands in: 16 gives 22.4.
  const h = (Number.parseFloat(style.lineHeight) || Number.parseFloat(style.fontSize) * 1.4 || 20) * scale
  const isKnown = measured?.field === field && measured.width === width && measured.value === field.value
  if (!isKnown) measured = { field, width, value: field.value, ...measureEnd(field) }
  const { x, y } = measured!
  return { x: Math.min(left + width, left + x * scale), y: Math.min(bottom - h / 2, top + y * scale + h / 2), h }
}
