import { keyboardRow } from '../rows/focus.ts'

const HOLDERS = '[role="tabpanel"], [role="group"], [role="toolbar"]:not(.contents), [role="dialog"], main'

function holdersOf(element: Element | null | undefined): HTMLElement[] {
  const holder = element?.closest<HTMLElement>(HOLDERS)
  return holder ? [holder, ...holdersOf(holder.parentElement)] : []
}

/** Not a dialog or a panel that is on its way out. */
const isHolder = (element: HTMLElement) =>
  element.isConnected && element.matches(HOLDERS) && !element.closest('[inert]')

/** Also what Tab doesn't come to: a second Enter must not press the next row's button. */
function focusOn(element: HTMLElement) {
  if (!element.hasAttribute('tabindex')) element.tabIndex = -1
  element.focus({ preventScroll: true })
}

/** A screen that knows better where its own work goes on says so within two frames of what it has just shown. */
const PATIENCE = 4
export const afterScreen = (act: () => void, frames = PATIENCE) =>
  void requestAnimationFrame(() => (frames > 1 ? afterScreen(act, frames - 1) : act()))
/** A whole screen comes later than a row of it. */
const SCREEN_MS = 400

interface Heir {
  inherit(): void
  watch(): void
}

/** Only one element has the focus. */
let watched: MutationObserver | undefined
/** Of what had the focus last on the screen itself. */
let ofScreen: Heir | undefined

/**
 * Who gets the focus when a control goes away: the row that takes the place of its own, what adds one to an empty list,
 * else what held it. Ask while the control is there. Without an heir, the keyboard would begin at the top of the page again.
 */
export function focusHeirOf(control: Element | null): Heir {
  const row = control?.closest('li, .quillon-row, [data-card]')
  const list = row?.parentElement
  const at = row && list ? [...list.children].indexOf(row) : -1
  const holders = holdersOf(control)

  const inherit = () => {
    if (document.activeElement !== document.body) return
    const next = list?.isConnected && (keyboardRow(list) ?? list.children[at] ?? list.lastElementChild)
    const add = list?.isConnected && list.parentElement?.querySelector<HTMLElement>('[data-adds]')
    const heir = next instanceof HTMLElement ? next : add || holders.find(isHolder)
    // A menu floats outside of everything: what it was opened from passes the focus on.
    if (!heir) return own === ofScreen ? undefined : ofScreen?.inherit()
    if (!heir.matches('main')) return focusOn(heir)
    setTimeout(() => {
      if (document.activeElement === document.body && heir.isConnected) focusOn(heir)
    }, SCREEN_MS)
  }
  const own: Heir = {
    inherit: () => afterScreen(inherit),
    /** From now on, until the person goes elsewhere. */
    watch() {
      watched?.disconnect()
      if (!control) return
      const observer = new MutationObserver(() => {
        if (control.isConnected && document.activeElement === control) return
        observer.disconnect()
        if (!control.isConnected) afterScreen(inherit)
      })
      observer.observe(holders.at(-1) ?? document.body, { childList: true, subtree: true })
      watched = observer
    },
  }
  return own
}

/** For the whole window: what goes away while it has the focus, such as a form that was sent, hands it on. */
export function followFocus() {
  document.addEventListener('focusin', ({ target }) => {
    if (!(target instanceof Element)) return
    const heir = focusHeirOf(target)
    if (target.closest('main')) ofScreen = heir
    heir.watch()
  })
}
