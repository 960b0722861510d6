import { Copy, RefreshCw, Sparkles } from 'lucide-react'
import { useRef, useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import { Popover } from '../../../ui/menu/Popover.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'

const COPIED_MS = 2000
const WIDTHS = ['w-full', 'w-11/12', 'w-full', 'w-2/3']

/** What a document says, in a few sentences that AI writes each time it is asked. */
export function SummaryButton({ onGenerate }: { onGenerate(): Promise<{ summary: string }> }) {
  const t = useText()
  const { addNotification } = useNotifications()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [summary, setSummary] = useState<string | null>(null)
  const [copy, setCopy] = useState<'copied' | 'failed' | null>(null)
  const asked = useRef(0)

  const ask = async () => {
    const number = ++asked.current
    setSummary(null)
    setCopy(null)
    let words: string
    try {
      words = (await onGenerate()).summary || t('cardModal.summaryInsufficient')
    } catch {
      words = t('cardModal.summaryError')
    }
    if (number === asked.current) setSummary(words)
  }
  const toggle = () => {
    setOpen(!isOpen)
    if (!isOpen) void ask()
  }
  const copyWords = async () => {
    try {
      await copyToClipboard(summary ?? '')
      setCopy('copied')
      setTimeout(() => setCopy((now) => (now === 'copied' ? null : now)), COPIED_MS)
    } catch {
      setCopy('failed')
      addNotification({ type: 'error', message: t('common.copyFailed') })
    }
  }
  return (
    <>
      <IconButton
        ref={button}
        icon={<Sparkles className="text-ai" />}
        label={t('cardModal.summaryTooltip')}
        tooltipPosition="bottom"
        aria-expanded={isOpen}
        onClick={toggle}
      />
      {isOpen && (
        <Popover label={t('cardModal.summaryTitle')} anchorRef={button} isAtEnd onClose={() => setOpen(false)}>
          <div className="w-88 max-w-[calc(100vw-3rem)] p-1.5">
            <div className="mb-2 flex h-7 items-center gap-1">
              <h3 className="mr-auto flex items-center gap-2 font-semibold">
                <Sparkles size={14} aria-hidden className="text-ai" />
                {t('cardModal.summaryTitle')}
              </h3>
              {summary !== null && (
                <>
                  <Button variant="ghost" size="sm" onClick={() => void copyWords()}>
                    <Copy size={14} aria-hidden />
                    {t(copy === 'copied' ? 'common.copied' : 'common.copy')}
                  </Button>
                  <IconButton size="sm" icon={<RefreshCw />} label={t('common.refresh')} onClick={() => void ask()} />
                </>
              )}
            </div>
            {summary === null ? (
              <div aria-busy className="grid gap-2 py-1">
                {WIDTHS.map((width, line) => (
                  // oxlint-disable-next-line react/no-array-index-key -- they are all alike
                  <Skeleton key={line} className={`h-3 ${width}`} />
                ))}
              </div>
            ) : (
              <MarkdownRenderer className="max-h-80 overflow-y-auto select-text" headingOffset={3} content={summary} />
            )}
            {copy === 'failed' && (
              <p role="alert" className="mt-2 text-xs text-error">
                {t('common.copyFailed')}
              </p>
            )}
          </div>
        </Popover>
      )}
    </>
  )
}
