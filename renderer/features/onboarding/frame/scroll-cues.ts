const SLACK = 4

/** Marks a scrolling element while there is more above or below what shows. */
export function markScrollCues(body: HTMLElement | null) {
  if (!body) return
  const measure = () => {
    body.toggleAttribute('data-more-above', body.scrollTop > SLACK)
    body.toggleAttribute('data-more-below', body.scrollTop + body.clientHeight < body.scrollHeight - SLACK)
  }
  measure()
  body.addEventListener('scroll', measure, { passive: true })
  const sizes = new ResizeObserver(measure)
  for (const element of [body, ...body.children]) sizes.observe(element)
  return () => {
    body.removeEventListener('scroll', measure)
    sizes.disconnect()
  }
}
