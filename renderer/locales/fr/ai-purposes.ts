import type en from '../en/ai-purposes.ts'

const texts: Record<keyof typeof en, string> = {
  'common.aiPurpose.agents': 'Agents',
  'common.aiPurpose.audit': 'Relectures',
  'common.aiPurpose.chat': 'Chat',
  'common.aiPurpose.embedding': 'Recherche',
  'common.aiPurpose.embeddings': 'Recherche',
  'common.aiPurpose.image': 'Images',
  'common.aiPurpose.mail': 'E-mails',
  'common.aiPurpose.refinement': 'Questions et plans',
  'common.aiPurpose.summary': 'Résumés',
  'common.aiPurpose.transcription': 'Dictée',
  'common.aiPurpose.translation': 'Traductions',
  'common.aiPurpose.vision': 'Lecture d’images',
}
export default texts
