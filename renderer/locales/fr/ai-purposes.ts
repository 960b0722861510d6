import type en from '../en/ai-purposes.ts'

const texts: Record<keyof typeof en, string> = {
  'common.aiPurpose.agents': 'Agents',
  'common.aiPurpose.audit': 'Relectures',
  'common.aiPurpose.chat': 'Discussion',
  'common.aiPurpose.embedding': 'Recherche',
  'common.aiPurpose.embeddings': 'Recherche',
  'common.aiPurpose.execution': 'Travail sur les cartes',
  'common.aiPurpose.generation': 'Brouillons',
  'common.aiPurpose.image': 'Images',
  'common.aiPurpose.mail': 'E-mails',
  'common.aiPurpose.other': 'Autres',
  'common.aiPurpose.planning': 'Planification',
  'common.aiPurpose.refinement': 'Questions et plans',
  'common.aiPurpose.research': 'Recherches',
  'common.aiPurpose.review': 'Relectures',
  'common.aiPurpose.summary': 'Résumés',
  'common.aiPurpose.transcription': 'Dictée',
  'common.aiPurpose.translation': 'Traductions',
  'common.aiPurpose.vision': 'Lecture d’images',
}
export default texts
