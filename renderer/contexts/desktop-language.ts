import { changeLanguage, currentLanguage } from '../core/i18n.ts'
import { firstDesktopSession } from './session/desktop-session.ts'

const PATIENCE_MS = 2000

/** The account's language wins over the system's, unless the cloud lets the first screen wait for it. */
export async function adoptDesktopLanguage(): Promise<void> {
  const inTime = new Promise<undefined>((done) => void setTimeout(done, PATIENCE_MS))
  const session = await Promise.race([firstDesktopSession()?.catch(() => undefined), inTime])
  if (session?.language && session.language !== currentLanguage()) await changeLanguage(session.language)
}
