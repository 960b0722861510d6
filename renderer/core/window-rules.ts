/** A control that is disabled while it is busy loses the focus to nobody. It gets it back, for whoever has stayed. */
function keepFocusOfBusy() {
  const freed = new MutationObserver(([change]) => {
    freed.disconnect()
    if (document.activeElement === document.body) (change!.target as HTMLElement).focus({ preventScroll: true })
  })
  document.addEventListener('focusout', ({ target }) => {
    freed.disconnect()
    if (target instanceof HTMLElement && target.matches(':disabled'))
      freed.observe(target, { attributeFilter: ['disabled'] })
  })
}

/** Alt+↓ opens the list of a button, as it does for the system's own. */
function openListByKey(event: KeyboardEvent) {
  if (event.key !== 'ArrowDown' || !event.altKey || event.defaultPrevented || !(event.target instanceof Element)) return
  const button = event.target.closest<HTMLElement>('button[aria-haspopup][aria-expanded="false"]')
  if (!button) return
  event.preventDefault()
  button.click()
}

/** What holds in the whole window, whatever has the focus. */
export function installWindowRules() {
  keepFocusOfBusy()
  window.addEventListener('keydown', (event) => {
    if (!(event.ctrlKey || event.metaKey) || event.altKey || event.key.toLowerCase() !== 'r') return
    event.preventDefault()
    window.location.reload()
  })
  // Before the frame, for which the key means the next project.
  document.addEventListener('keydown', openListByKey)
  window.addEventListener('dragover', (event) => {
    // A zone that takes files has said so by now.
    if (event.defaultPrevented) return
    event.preventDefault()
    if (event.dataTransfer) event.dataTransfer.dropEffect = 'none'
  })
  // A dropped file would otherwise take the page's place.
  window.addEventListener('drop', (event) => event.preventDefault())
}

/** Older versions kept these; nothing reads them any more. */
const FORMER_KEYS = ['quillon_card_templates', 'quillon_active_template', 'quillon-recent-nav']

export function dropFormerKeys() {
  try {
    for (const key of FORMER_KEYS) localStorage.removeItem(key)
  } catch {
    // they do no harm
  }
}
