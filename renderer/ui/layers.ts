/** The stacking levels of everything that floats: an overlay's root takes exactly one of these classes. */
export const LAYERS = {
  pointerCapture: 'z-70',
  dropdownBackdrop: 'z-79',
  sticky: 'z-40',
  dropdown: 'z-235',
  popoverBackdrop: 'z-90',
  popover: 'z-91',
  sidePanel: 'z-220',
  modal: 'z-230',
  toast: 'z-240',
  tooltip: 'z-250',
} as const

/** Marks what a screen drew into the document's body, so that a press in it still counts as inside that screen. */
export const PORTAL = { 'data-quillon-portal': 'true' } as const

export const isInPortal = (target: EventTarget | null) =>
  target instanceof Element && target.closest('[data-quillon-portal="true"]') !== null

const stop = (event: { stopPropagation(): void }) => event.stopPropagation()

/** React hands events of a portal to the component that drew it: a press in a menu must not press the card below. */
export const keepEventsInside = { onClick: stop, onMouseDown: stop, onPointerDown: stop }
