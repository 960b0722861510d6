import type { PellMessage } from '../../../api/admin-pell.ts'
import type { Translate } from '../../../core/i18n.ts'

/** What the assistant did on the page while it spoke. A command that this version doesn't know shows as it is. */
export function pellCommandLabel({ name, target }: NonNullable<PellMessage['command']>, t: Translate): string {
  switch (name) {
    case 'rest':
      return t('admin.pell.commandRest')
    case 'wake':
      return t('admin.pell.commandWake')
    case 'show_section':
      return t('admin.pell.commandShow') + (target ? ` #${target}` : '')
    case 'start_demo':
      return t('admin.pell.commandDemo')
    default:
      return name
  }
}
