import { Check } from 'lucide-react'
import { useEffect, useRef, type ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { Modal } from '../Modal.tsx'

interface StepsProps {
  label: string
  steps: readonly string[]
  /** The index of the step that is open. */
  current: number
  /** Leads back to a step that is done. */
  onStep?: ((step: number) => void) | undefined
  /** How far it has come, at the end of the line. */
  note?: ReactNode
}

const MARK = 'grid size-5 shrink-0 place-items-center rounded-full border text-2xs leading-none tabular-nums'

/** Where one is on a way that has an end. In a narrow window only the current step shows its name. */
export function Steps({ label, steps, current, onStep, note }: StepsProps) {
  const t = useText()
  const nameOf = (name: string, isCurrent: boolean) => (
    <span className={isCurrent ? 'truncate' : 'max-sm:sr-only'}>{name}</span>
  )
  return (
    <div className="flex items-center gap-4 text-xs leading-4 font-medium text-faint">
      <ol aria-label={label} className="flex min-w-0 items-center gap-2 whitespace-nowrap">
        {steps.map((name, step) => (
          <li
            key={name}
            aria-current={step === current ? 'step' : undefined}
            className={`relative flex min-w-0 items-center gap-2 not-last:after:w-5 not-last:after:border-t not-last:after:border-line-strong max-sm:not-last:after:w-2 ${step === current ? 'text-ink' : 'shrink-0'}`}
          >
            {step < current ? (
              <DoneStep onOpen={onStep && (() => onStep(step))}>
                <span className={`${MARK} border-transparent bg-success/15 text-success`}>
                  <Check size={12} aria-hidden />
                </span>
                <span className="sr-only">{t('layout.stepDone')} </span>
                {nameOf(name, false)}
              </DoneStep>
            ) : (
              <>
                <span
                  aria-hidden
                  className={`${MARK} ${step === current ? 'border-accent-fill bg-accent-fill text-white' : 'border-line-strong'}`}
                >
                  {step + 1}
                </span>
                {nameOf(name, step === current)}
              </>
            )}
          </li>
        ))}
      </ol>
      {note && <div className="ml-auto flex shrink-0 items-center gap-2 text-muted [&_svg]:size-3.5">{note}</div>}
    </div>
  )
}

function DoneStep({ onOpen, children }: { onOpen: (() => void) | undefined; children: ReactNode }) {
  const look = 'flex items-center gap-2 text-muted'
  if (!onOpen) return <span className={look}>{children}</span>
  return (
    <button type="button" onClick={onOpen} className={`${look} rounded-sm hover:text-ink`}>
      {children}
    </button>
  )
}

interface Props extends Omit<StepsProps, 'label'> {
  isOpen: boolean
  onClose(): void
  title: string
  size?: 'lg' | 'xl' | '2xl'
  /** The first step has none. */
  onBack?: (() => void) | undefined
  /** Quiet ones first, the filled one last. */
  actions: ReactNode
  children: ReactNode
}

/** Leads through questions of which one page would ask too many. */
export function StepDialog({ title, current, onBack, actions, children, size = 'xl', ...props }: Props) {
  const t = useText()
  const { isOpen, onClose, ...steps } = props
  const content = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // A new step begins at its top, however far the last one was scrolled.
    const scroller = content.current?.parentElement
    if (scroller) scroller.scrollTop = 0
  }, [current])
  return (
    <Modal
      isOpen={isOpen}
      onClose={onClose}
      title={title}
      size={size}
      banner={
        <div className="border-b border-line px-5 pb-3">
          <Steps {...steps} label={title} current={current} />
        </div>
      }
      footer={
        <div className="flex flex-wrap items-center gap-2">
          {onBack && (
            <Button variant="ghost" className="-ml-4" onClick={onBack}>
              {t('common.back')}
            </Button>
          )}
          <div className="ml-auto flex flex-wrap items-center justify-end gap-2">{actions}</div>
        </div>
      }
    >
      <div ref={content}>{children}</div>
    </Modal>
  )
}
