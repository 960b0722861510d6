/*
 * Draws the steps by which a person can part from a workspace: leave it, hand it to another owner
 * first, or delete it. What may be done was worked out beforehand in the danger object, and the
 * buttons merely open a question there or lead to the members. Nothing is left or deleted from
 * here.
 */
import { LogOut, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Workspace } from '../../../api/workspaces.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import type { Danger } from './danger.ts'

interface Props {
  workspace: Workspace
  danger: Danger
  /** Opens the members, where another owner can be chosen. */
  onMembers(): void
}

interface StepProps {
  text: string
  /** Why it can't be done. */
  note?: string | false
  children: ReactNode
}

/**
 * One row with its explanation and its button. A falsy note draws no paragraph, so a caller can
 * pass a condition joined to a text with &&.
 */
const Step = ({ text, note, children }: StepProps) => (
  <div className="flex flex-wrap items-center justify-between gap-x-6 gap-y-3 border-t border-line py-4 first:border-0 first:pt-1 last:pb-1">
    <div className="max-w-prose min-w-[min(100%,16rem)] flex-1 leading-5">
      <p className="text-muted">{text}</p>
      {note && <p className="mt-1">{note}</p>}
    </div>
    {children}
  </div>
)

/** The ways out of a workspace. */
export function DangerSection({ workspace: { isPersonal }, danger, onMembers }: Props) {
  const t = useText()
  // While the owners are being counted mayLeave is undefined, and an owner sees neither of the
  // first two steps. A count of 2 brings the leave step, a count of 1 the way to the members. A
  // personal workspace with one owner shows neither, and its delete button stays disabled with a
  // note.
  const { isOwner, isSoleOwner, mayLeave, mayDelete, open } = danger
  return (
    <div>
      {mayLeave && (
        <Step text={t('wsSettings.danger.leaveWarning')}>
          <Button variant="danger" onClick={() => open('leave-workspace')}>
            <LogOut size={14} aria-hidden />
            {t('wsSettings.action.leaveWorkspace')}
          </Button>
        </Step>
      )}
      {isSoleOwner && !isPersonal && (
        <Step text={t('wsSettings.danger.soleOwner')}>
          <Button variant="secondary" onClick={onMembers}>
            {t('wsSettings.danger.soleOwnerAction')}
          </Button>
        </Step>
      )}
      {isOwner && (
        <Step
          text={t('wsSettings.danger.deleteWarning')}
          note={isPersonal && t('wsSettings.danger.cannotDeleteDefault')}
        >
          <Button variant="danger" disabled={!mayDelete} onClick={() => open('delete-workspace')}>
            <Trash2 size={14} aria-hidden />
            {t('wsSettings.action.deleteWorkspace')}
          </Button>
        </Step>
      )}
    </div>
  )
}
