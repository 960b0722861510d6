const texts = {
  'common.aiPurpose.agents': 'Agents',
  'common.aiPurpose.audit': 'Reviews',
  'common.aiPurpose.chat': 'Chat',
  'common.aiPurpose.embedding': 'Search',
  'common.aiPurpose.embeddings': 'Search',
  'common.aiPurpose.image': 'Pictures',
  'common.aiPurpose.mail': 'Mail',
  'common.aiPurpose.refinement': 'Questions and plans',
  'common.aiPurpose.summary': 'Summaries',
  'common.aiPurpose.transcription': 'Dictation',
  'common.aiPurpose.translation': 'Translations',
  'common.aiPurpose.vision': 'Reading pictures',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
