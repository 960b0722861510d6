import type { DesktopLanguage } from '../shared/languages.ts'
import type { Dialogs } from './host.ts'
import type { QuitQuestion } from './quit.ts'

const TEXTS = {
  en: {
    message: 'An agent is still working on this computer.',
    detail: 'If you quit Quillon now, its mission stops and counts as failed.',
    decline: 'Keep running',
    agree: 'Quit anyway',
  },
  fr: {
    message: 'Un agent travaille encore sur cet ordinateur.',
    detail: 'Si tu quittes Quillon maintenant, sa mission s’arrête et compte comme un échec.',
    decline: 'Laisser tourner',
    agree: 'Quitter quand même',
  },
} satisfies Record<DesktopLanguage, object>

interface Services {
  execution: { hasRunningMissions(): boolean }
  updates: { isInstalling: boolean }
  cloud: { getSession(): Promise<{ language: DesktopLanguage }> }
  dialogs: Pick<Dialogs, 'confirm'>
}

/** Missions that run here fail with the program. Whoever has just agreed to install an update is not asked again. */
export const quitQuestion = ({ execution, updates, cloud, dialogs }: Services): QuitQuestion => ({
  isNeeded: () => !updates.isInstalling && execution.hasRunningMissions(),
  async ask() {
    try {
      const { language } = await cloud.getSession()
      return await dialogs.confirm(TEXTS[language])
    } catch (error) {
      // A program that cannot ask must still be able to end.
      console.warn(`[desktop] Quitting stops a mission, and nobody could be asked: ${(error as Error).message}`)
      return true
    }
  },
})
