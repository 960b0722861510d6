// Before all else: it says which layer of styles wins over which.
import './page.css'
import { createRoot } from 'react-dom/client'
import { BrowserRouter, HashRouter } from 'react-router'
import { sessionUserFromDesktop } from './api/session-user.ts'
import { App } from './App.tsx'
import { adoptDesktopLanguage } from './contexts/desktop-language.ts'
import { PlatformProvider } from './contexts/platform.tsx'
import { firstDesktopSession } from './contexts/session/desktop-session.ts'
import { askForFirstScreen } from './contexts/session/first-calls.ts'
import { readLastOrgWorkspace } from './contexts/session/last-workspace.ts'
import { registerFeatures, type Feature } from './core/features.ts'
import { i18nReady, loadFallbackTexts } from './core/i18n.ts'
import { isRouteChunkLoading, subscribeRouteChunkLoading } from './core/lazy-route.ts'
import { installTelemetry } from './core/telemetry.ts'
import { dropFormerKeys, installWindowRules } from './core/window-rules.ts'
import { loadFrame } from './routes.tsx'
import { followFocus } from './ui/behaviour/focus-heir.ts'
import { guardAgainstSlips } from './ui/behaviour/slips.ts'
import { keepWordsWhole } from './ui/behaviour/text-undo.ts'

/** What this build of the page is for. */
declare const __QUILLON_KIND__: 'desktop' | 'web'

// The cloud is asked while the texts load.
const session = firstDesktopSession()
installWindowRules()
guardAgainstSlips()
followFocus()
keepWordsWhole()
dropFormerKeys()

// Adding a folder is all that it takes to add a feature.
const found = import.meta.glob<Feature>('./features/*/index.ts', { eager: true, import: 'default' })
registerFeatures(Object.fromEntries(Object.entries(found).map(([file, feature]) => [file.split('/')[2]!, feature])))

// Whoever was here before is most likely still signed in.
if (readLastOrgWorkspace()) loadFrame().catch(() => {})
void session
  ?.then((answer) => {
    const user = sessionUserFromDesktop(answer)
    if (!user) return
    askForFirstScreen(user, location.hash.replace(/^#|\?.*/g, '') || '/')
    return loadFrame()
  })
  // Whoever waits for it is told.
  .catch(() => {})

// A page with some texts missing is better than none.
await i18nReady.then(adoptDesktopLanguage).catch(() => {})
installTelemetry()

// On the desktop the page is a file, whose address has room for a place in its fragment only.
const Router = __QUILLON_KIND__ === 'web' ? BrowserRouter : HashRouter
createRoot(document.getElementById('root')!).render(
  <Router>
    <PlatformProvider kind={__QUILLON_KIND__}>
      <App />
    </PlatformProvider>
  </Router>,
)

// The first screen waits for one language only.
const untilShown = subscribeRouteChunkLoading(() => {
  if (isRouteChunkLoading()) return
  untilShown()
  requestIdleCallback(() => void loadFallbackTexts().catch(() => {}))
})
