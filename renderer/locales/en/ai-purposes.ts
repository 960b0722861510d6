const texts = {
  'common.aiPurpose.agents': 'Agents',
  'common.aiPurpose.audit': 'Reviews',
  'common.aiPurpose.chat': 'Chat',
  'common.aiPurpose.embedding': 'Search',
  'common.aiPurpose.embeddings': 'Search',
  'common.aiPurpose.execution': 'Work on cards',
  'common.aiPurpose.generation': 'Drafts',
  'common.aiPurpose.image': 'Pictures',
  'common.aiPurpose.mail': 'Mail',
  'common.aiPurpose.other': 'Other',
  'common.aiPurpose.planning': 'Planning',
  'common.aiPurpose.refinement': 'Questions and plans',
  'common.aiPurpose.research': 'Research',
  'common.aiPurpose.review': 'Reviews',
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
