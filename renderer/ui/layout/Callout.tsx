import { Bot, CircleCheck, Info, OctagonAlert, TriangleAlert, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../IconButton.tsx'

const TONES = {
  accent: { Icon: Info, look: 'border-accent/24 bg-accent/8', tint: 'text-accent' },
  success: { Icon: CircleCheck, look: 'border-success/24 bg-success/8', tint: 'text-success' },
  warning: { Icon: TriangleAlert, look: 'border-warning/24 bg-warning/8', tint: 'text-warning' },
  error: { Icon: OctagonAlert, look: 'border-error/24 bg-error/8', tint: 'text-error' },
  ai: { Icon: Bot, look: 'border-ai/24 bg-ai/8', tint: 'text-ai' },
}

interface Props {
  tone?: keyof typeof TONES
  /** Where it appears in answer to something, so that screen readers say it at once. */
  role?: 'status' | 'alert'
  /** One small secondary button that does something about it. */
  action?: ReactNode
  /** Puts a × at its top right, however narrow the place is. */
  onClose?: () => void
  className?: string
  children: ReactNode
}

/** One tinted strip for whatever the person has to know here. */
export function Callout({ tone = 'accent', role, action, onClose, className = '', children }: Props) {
  const t = useText()
  const { Icon, look, tint } = TONES[tone]
  return (
    <div
      role={role}
      className={`flex items-start gap-2.5 rounded-lg border px-3 py-2.5 leading-4.5 ${look} ${className}`}
    >
      <Icon size={16} aria-hidden className={`mt-px shrink-0 ${tint}`} />
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-2">
        <div className="min-w-[min(100%,10rem)] flex-1 wrap-anywhere">{children}</div>
        {action && <div className="-my-1.25 -mr-1.5 max-w-full">{action}</div>}
      </div>
      {onClose && (
        <div className="-my-1.25 -mr-1.5 shrink-0">
          <IconButton size="sm" icon={<X />} label={t('common.close')} onClick={onClose} />
        </div>
      )}
    </div>
  )
}
