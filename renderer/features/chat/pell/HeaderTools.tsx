/*
 * Puts one button in the chat header that flips `isFollowUpOpen` in the persona state of the given
 * chat, and reads the same value back through `usePersona` to announce whether it is expanded.
 */
import { ListTodo } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import type { ChatPartProps } from '../contract.ts'
import { changePersona, usePersona } from './state.ts'

export default function HeaderTools({ chat }: ChatPartProps) {
  const t = useText()
  const { isFollowUpOpen } = usePersona(chat)
  return (
    <IconButton
      icon={<ListTodo />}
      label={t('pellFollowUp.title')}
      tooltipPosition="bottom"
      aria-expanded={isFollowUpOpen}
      onClick={() => changePersona(chat, { isFollowUpOpen: !isFollowUpOpen })}
    />
  )
}
