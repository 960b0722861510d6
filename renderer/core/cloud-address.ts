import { CLOUD_API_URL, WEB_APP_ORIGIN } from '../../shared/addresses.ts'

/** The page's document may name other addresses than the public ones, as every development build does. */
const stated = (name: string) =>
  typeof document === 'undefined' ? undefined : document.querySelector<HTMLMetaElement>(`meta[name="${name}"]`)?.content

/** The cloud's address. On the desktop the main process has the last word. */
export const CLOUD_API_BASE_URL = stated('quillon-cloud') ?? CLOUD_API_URL

/** Where the page is served to browsers: links that must work outside the window lead there. */
export const PUBLIC_APP_ORIGIN = stated('quillon-app') ?? WEB_APP_ORIGIN
