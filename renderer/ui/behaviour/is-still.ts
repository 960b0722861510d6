/** Nobody sees it move: neither in a hidden window nor in a widget out of sight. */
export const isStill = (element: Element | null) =>
  window.matchMedia('(prefers-reduced-motion: reduce)').matches ||
  document.hidden ||
  !element?.checkVisibility({ contentVisibilityAuto: true })
