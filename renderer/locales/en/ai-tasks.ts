const texts = {
  'aiTasks.missionCancelled': 'The mission was cancelled.',
  'aiTasks.missionFailed': 'The mission failed.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
