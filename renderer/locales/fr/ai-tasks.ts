import type en from '../en/ai-tasks.ts'

const texts: Record<keyof typeof en, string> = {
  'aiTasks.missionCancelled': 'La mission a été annulée.',
  'aiTasks.missionFailed': 'La mission a échoué.',
}
export default texts
