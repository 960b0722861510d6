/** Slides are laid out for this size, and grow or shrink with their frame. */
const [WIDTH, HEIGHT] = [800, 450]
/** Below this, narrow frames give their slides less width instead of smaller letters. */
const LEGIBLE = 0.8
/** A slide with much to say gets smaller letters, down to this share of their size. */
const SMALLEST = 0.6
/** What is still moving into its place stands that much lower. */
const MOVING = 5

/** Gives a slide as much of its frame as all that it says needs, with letters as large as that allows. */
export function fitSlide(slide: HTMLElement, w: number, h: number) {
  const words = slide.querySelector('[data-words]') ?? slide
  const largest = Math.min(h / HEIGHT, Math.max(w / WIDTH, LEGIBLE))
  /** Answers how much is cut. */
  const lay = (scale: number, height: number) => {
    const size = { width: `${w / scale}px`, height: `${height / scale}px` }
    Object.assign(slide.style, { ...size, top: `${(h - height) / 2}px`, transform: `scale(${scale})` })
    const missing = words.scrollHeight - words.clientHeight
    return missing > MOVING ? missing * scale : 0
  }
  const usual = HEIGHT * largest
  const missing = lay(largest, usual)
  if (!missing || (usual + missing <= h && !lay(largest, usual + missing))) return
  for (let share = 1; share >= SMALLEST; share -= 0.05) if (!lay(largest * share, h)) return
}
