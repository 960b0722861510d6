/** Brings a part to the top of what scrolls around it. The browser's own way would move the whole page too. */
export function scrollToTop(part: HTMLElement | null) {
  const scroller = part?.closest<HTMLElement>('[data-mail-scroller]')
  if (part && scroller)
    scroller.scrollTop += part.getBoundingClientRect().top - scroller.getBoundingClientRect().top - 16
}
