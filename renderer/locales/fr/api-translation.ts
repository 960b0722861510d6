import type en from '../en/api-translation.ts'

const texts: Record<keyof typeof en, string> = {
  'api.admin.communicationsRequestError': 'Le service de messages a refusé la demande. Réessaie.',
  'api.ai.translationFailed': 'Le texte n’a pas pu être traduit.',
}
export default texts
