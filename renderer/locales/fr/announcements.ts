import type en from '../en/announcements.ts'

const texts: Record<keyof typeof en, string> = {
  'announcement.dismiss': 'Fermer l’annonce',
  'api.announcementsDismissError': 'L’annonce n’a pas pu être fermée.',
  'api.announcementsLoadError': 'L’annonce n’a pas pu être chargée.',
  'pellFollowUp.requestError': 'Pell est injoignable.',
}
export default texts
