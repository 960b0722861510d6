import type { DesktopLanguage } from '../shared/languages.ts'
import type { Dialogs } from './host.ts'
import type { QuitQuestion } from './quit.ts'

const MISSION = {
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

const MEETING = {
  en: {
    message: 'A meeting is being recorded.',
    detail: 'If you quit Quillon now, all that was said in it is lost.',
    decline: 'Keep recording',
    agree: 'Quit anyway',
  },
  fr: {
    message: 'Une réunion est en cours d’enregistrement.',
    detail: 'Si tu quittes Quillon maintenant, tout ce qui y a été dit est perdu.',
    decline: 'Continuer',
    agree: 'Quitter quand même',
  },
} satisfies Record<DesktopLanguage, object>

interface Services {
  execution: { hasRunningMissions(): boolean }
  recordings: { isRecording(): boolean }
  updates: { isInstalling: boolean }
  cloud: { getSession(): Promise<{ language: DesktopLanguage }> }
  dialogs: Pick<Dialogs, 'confirm'>
}

/**
 * Missions that run here fail with the program, and a recording is lost. Whoever has just agreed to install an update
 * knows of the missions, but may have forgotten that the microphone is on.
 */
export const quitQuestion = ({ execution, recordings, updates, cloud, dialogs }: Services): QuitQuestion => ({
  isNeeded: () => recordings.isRecording() || (!updates.isInstalling && execution.hasRunningMissions()),
  async ask() {
    try {
      const { language } = await cloud.getSession()
      const isAgreed = await dialogs.confirm((recordings.isRecording() ? MEETING : MISSION)[language])
      // An update waits too: what quits later is asked about anew.
      if (!isAgreed) updates.isInstalling = false
      return isAgreed
    } catch (error) {
      // A program that cannot ask must still be able to end.
      console.warn(`[desktop] Quitting cuts work off, and nobody could be asked: ${(error as Error).message}`)
      return true
    }
  },
})
