/*
 * Dresses the button at which she stands and announces what she touches or comes near to. Each
 * step compares the stop with the one remembered button; a change goes through leave first, so a
 * 'touche' is followed by its 'lache' before another button can be touched. Sections are announced
 * once per id, until forget clears the set.
 */
import { emitPellEvent } from '../../../core/persona.ts'
import type { Point } from './state.ts'
import type { FairyStop } from './stops.ts'

const TOUCHING = 90
const NEAR_SECTION = 220

/** What a class shows for as long as one animation. */
function flash(el: HTMLElement, name: string) {
  el.classList.remove(name)
  el.classList.add(name)
  el.addEventListener('animationend', () => el.classList.remove(name), { once: true })
}

/** Dresses the button by which she stands, and the sections that she has come near to. */
export function createInvites() {
  let invited: HTMLElement | undefined
  let isTouched = false
  const reached = new Set<string>()

  const leave = () => {
    if (!invited) return
    invited.classList.remove('fairy-invite')
    flash(invited, 'pell-unweighted')
    if (isTouched) emitPellEvent('lache')
    invited = undefined
    isTouched = false
  }

  return {
    leave,
    forget: () => reached.clear(),
    step(stop: FairyStop | undefined, point: Point, distance: number) {
      const el = stop?.cta ? stop.el : undefined
      // A stop that is no button gives undefined here, so moving on to a heading undresses the old
      // button too.
      if (el !== invited) {
        leave()
        if (el) {
          invited = el
          el.classList.add('fairy-invite')
          flash(el, 'pell-weighted')
        }
      }
      // The flag stays set when she drifts off again; only leave resets it.
      if (invited && !isTouched && distance < TOUCHING) {
        isTouched = true
        emitPellEvent('touche', { el: invited, ...point })
      }
      const section = distance < NEAR_SECTION && stop?.el.closest<HTMLElement>('[data-pell-section], section[id]')
      const id = section && (section.dataset['pellSection'] || section.id)
      // A section without a usable id is passed over, as it could not be remembered.
      if (!section || !id || reached.has(id)) return
      reached.add(id)
      emitPellEvent('reached', { id })
      const { left, top, width, height } = section.getBoundingClientRect()
      const wave = document.createElement('span')
      wave.dataset['pellWave'] = ''
      // At 150 pixels into a section 600 wide this gives 25%. She may be near but outside, so
      // values below 0 or above 100 occur.
      wave.style.setProperty('--pell-wave-x', `${((point.x - left) / width) * 100}%`)
      wave.style.setProperty('--pell-wave-y', `${((point.y - top) / height) * 100}%`)
      wave.addEventListener('animationend', () => wave.remove(), { once: true })
      section.append(wave)
    },
  }
}
