const stated = typeof document === 'undefined' ? null : document.querySelector('meta[name="quillon-cloud"]')

/** The cloud's address as the page's document names it. On the desktop the main process has the last word. */
export const CLOUD_API_BASE_URL = stated?.getAttribute('content') ?? ''
