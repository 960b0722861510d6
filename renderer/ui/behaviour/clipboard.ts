/** Copies with a hidden field and the document's own command, and leaves the focus where it was. */
function copyThroughField(text: string): boolean {
  const focused = document.activeElement
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.ariaHidden = 'true'
  Object.assign(field.style, { position: 'fixed', top: '0', left: '-9999px', opacity: '0' })
  document.body.append(field)
  try {
    field.focus({ preventScroll: true })
    field.setSelectionRange(0, text.length)
    return document.execCommand('copy')
  } catch {
    return false
  } finally {
    field.remove()
    if (focused instanceof HTMLElement) focused.focus({ preventScroll: true })
  }
}

/** Resolves when the text is on the clipboard. Callers say how it went. */
export async function copyToClipboard(text: string): Promise<void> {
  let refusal: unknown = new Error('Clipboard API unavailable')
  // oxlint-disable-next-line typescript/no-unnecessary-condition -- absent on an insecure page
  if (navigator.clipboard?.writeText) {
    try {
      return await navigator.clipboard.writeText(text)
    } catch (error) {
      refusal = error
    }
  }
  if (!copyThroughField(text)) throw refusal
}
