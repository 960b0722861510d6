import { Mail, MailOpen } from 'lucide-react'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { ON_HOVER } from './rows.ts'

interface Props {
  isUnread: boolean
  /** What the row is about. */
  about: string
  onToggle(): void
}

/** Marks a row as read, or as unread again. */
export function ReadToggle({ isUnread, about, onToggle }: Props) {
  const t = useText()
  return (
    <IconButton
      icon={isUnread ? <MailOpen /> : <Mail />}
      label={t(isUnread ? 'sidebar.markAsRead' : 'sidebar.markAsUnread')}
      about={about}
      size="sm"
      className={ON_HOVER}
      onClick={onToggle}
    />
  )
}
