import { textFor, type Translate } from '../../../core/i18n.ts'

/** Where somebody came from, when the website knows. */
export const sourceName = (source: string, t: Translate) =>
  source === 'direct_or_unknown' ? t('admin.website.directOrUnknown') : source || '—'

export const pageTypeName = (type: string) => textFor(`admin.website.pageType.${type}`, type)
