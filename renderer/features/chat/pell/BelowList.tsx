/*
 * Shows a typing line under the messages while the persona state names the open conversation as
 * the one being guided. The line has the role of a status, so that screen readers announce it; the
 * letter and the dots are hidden from them.
 */
import { useText } from '../../../core/i18n.ts'
import type { ChatPartProps } from '../contract.ts'
import { usePersona } from './state.ts'

/** Says that a guide is about to speak. */
function PellTypingLine({ name }: { name: string }) {
  const t = useText()
  return (
    <div role="status" className="flex items-center gap-2 px-4 py-2 text-xs text-muted">
      <span
        aria-hidden
        className="grid size-5 shrink-0 place-items-center rounded-md bg-ai/15 text-2xs font-semibold text-ai-text"
      >
        {name.charAt(0).toUpperCase()}
      </span>
      <span className="min-w-0 truncate">{t('pell.guide.typing', { name })}</span>
      <span aria-hidden className="flex items-center gap-1">
        {['', '[animation-delay:120ms]', '[animation-delay:240ms]'].map((delay) => (
          <i key={delay} className={`size-1 animate-bounce rounded-full bg-ai [animation-duration:900ms] ${delay}`} />
        ))}
      </span>
    </div>
  )
}

export default function BelowList({ chat, conversation, agents }: ChatPartProps) {
  const { guidingIn } = usePersona(chat)
  if (!guidingIn || guidingIn !== conversation?.id) return null
  const present = conversation.participants ?? []
  // The first agent in the list who also takes part here. Its name counts only in a direct
  // conversation: with an agent called Nova, a dm says Nova, while a channel says Pell.
  const agent = agents.find(({ userId }) => present.some((one) => one.userId === userId))
  return <PellTypingLine name={(conversation.type === 'dm' && agent?.name) || 'Pell'} />
}
