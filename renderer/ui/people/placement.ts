const MARGIN = 8
const GAP = 6

/** Below the trigger where it fits, else above, and never off the top. */
export function placePicker(trigger: Pick<DOMRect, 'left' | 'top' | 'bottom'>) {
  const [width, height] = [window.innerWidth, Math.min(window.innerHeight * 0.55, 440)]
  const below = trigger.bottom + GAP
  const fits = below + height <= window.innerHeight - MARGIN
  return {
    width: Math.min(Math.min(340, Math.max(280, width - 2 * MARGIN)), Math.max(200, width - trigger.left - MARGIN)),
    left: Math.max(MARGIN, trigger.left),
    top: Math.max(MARGIN, fits ? below : trigger.top - height - GAP),
  }
}
