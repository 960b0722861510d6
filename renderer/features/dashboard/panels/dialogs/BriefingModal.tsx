/*
 * Shows the briefing of the workspace, or offers to have one written. The shared context holds the
 * briefing and the state of its writing, so closing the dialog loses neither. A written briefing
 * appears as a summary, up to three lists and buttons that copy it as text or Markdown. Feedback
 * on copying is local to the written part and starts afresh when that part is mounted again.
 */
import { ArrowRight, Check, Copy, Sparkles, TriangleAlert, type LucideIcon } from 'lucide-react'
import { useEffect, useState } from 'react'
import type { PilotageBriefing } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { copyToClipboard } from '../../../../ui/behaviour/clipboard.ts'
import { formatDateTime } from '../../../../ui/format/date-format.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { Modal } from '../../../../ui/Modal.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { useInHomePanels } from '../home-panels.ts'
import { briefingAsMarkdown, briefingAsText } from './briefing-text.ts'

/**
 * Milliseconds for which a copy button shows its check mark.
 */
const COPIED_MS = 2000
/**
 * The order in which the sections appear. Each list name is a field of the briefing and is read by
 * that name below, so the two have to match.
 */
const LISTS = [
  { list: 'highlights', key: 'cockpit.briefing.highlights', Icon: Check, look: 'text-success' },
  { list: 'concerns', key: 'cockpit.briefing.concerns', Icon: TriangleAlert, look: 'text-warning' },
  { list: 'suggestedActions', key: 'cockpit.briefing.actions', Icon: ArrowRight, look: 'text-accent-text' },
] as const

function Lines({
  title,
  lines,
  Icon,
  look,
}: {
  title: string
  lines: readonly string[]
  Icon: LucideIcon
  look: string
}) {
  // An empty list leaves out its heading too, so a briefing without concerns has no bare title.
  if (lines.length === 0) return null
  return (
    <section>
      <SectionHeading level={3} title={<span className={look}>{title}</span>} />
      <ul className="grid gap-1.5">
        {lines.map((line) => (
          <li key={line} className="flex gap-2 leading-4.5">
            <Icon size={14} aria-hidden className={`mt-0.5 shrink-0 ${look}`} />
            <span className="min-w-0 wrap-anywhere">{line}</span>
          </li>
        ))}
      </ul>
    </section>
  )
}

/**
 * Each format brings its own writer, which runs on the press and not on each render.
 */
const FORMATS = [
  { format: 'text', key: 'cockpit.briefing.copyText', write: briefingAsText },
  { format: 'markdown', key: 'cockpit.briefing.copyMarkdown', write: briefingAsMarkdown },
] as const

function Written({ briefing }: { briefing: PilotageBriefing }) {
  const t = useText()
  // The format copied last, not just a flag, so that the check mark appears on the button that was
  // pressed.
  const [copied, setCopied] = useState<string | null>(null)
  const [isFailed, setFailed] = useState(false)
  // The cleanup stops the old timer when the format changes or the dialog closes. After copying
  // text and, a second later, Markdown, the first timer can't wipe the second check mark, which
  // gets its own full two seconds.
  useEffect(() => {
    if (!copied) return
    const timer = setTimeout(() => setCopied(null), COPIED_MS)
    return () => clearTimeout(timer)
  }, [copied])
  const copy = async (format: string, words: string) => {
    // An earlier failure is taken down before the new attempt, so the message doesn't stand beside
    // a success.
    setFailed(false)
    try {
      await copyToClipboard(words)
      setCopied(format)
    } catch {
      // The check mark of an earlier copy goes at once; otherwise success and failure would show
      // together until its timer ran out.
      setCopied(null)
      setFailed(true)
    }
  }
  return (
    <>
      <p className="leading-5 wrap-anywhere select-text">{briefing.summary}</p>
      {isFailed && (
        <Callout tone="error" role="alert">
          {t('common.copyFailed')}
        </Callout>
      )}
      {LISTS.map(({ list, key, Icon, look }) => (
        <Lines key={list} title={t(key)} lines={briefing[list]} Icon={Icon} look={look} />
      ))}
      <footer className="flex flex-wrap items-center gap-1 border-t border-line pt-3">
        <p className="w-full text-xs text-muted">
          {t('cockpit.briefing.generatedAt')} {formatDateTime(briefing.generatedAt)}
        </p>
        {FORMATS.map(({ format, key, write }) => (
          <Button key={format} variant="ghost" size="sm" onClick={() => void copy(format, write(briefing))}>
            {copied === format ? (
              <Check size={14} aria-hidden className="text-success" />
            ) : (
              <Copy size={14} aria-hidden />
            )}
            {t(key)}
          </Button>
        ))}
      </footer>
    </>
  )
}

/** The state of the workspace in a few lines, to be read or passed on. */
export function BriefingModal({ onClose }: { onClose(): void }) {
  const t = useText()
  const { briefing: state, canUseAi } = useInHomePanels()
  // The error belongs to the last attempt at writing and can stand above an older briefing that is
  // still there to read.
  const { briefing, isWriting, error, write } = state
  // While writing, the progress line replaces everything else, the older briefing and the button
  // included, so a second run can't be started from here. With no briefing, the button to write
  // one appears only for those who can use AI; others see the description alone.
  return (
    <Modal isOpen size="lg" onClose={onClose} title={t('cockpit.briefing.title')}>
      {isWriting ? (
        <p role="status" className="flex items-center gap-2.5 py-6 text-muted">
          <Spinner /> {t('cockpit.briefing.generating')}
        </p>
      ) : (
        <div className="grid gap-4">
          {error && (
            <Callout tone="error" role="alert">
              {error}
            </Callout>
          )}
          {briefing ? (
            <Written briefing={briefing} />
          ) : (
            <div className="grid justify-items-center gap-3 py-6 text-center">
              <Sparkles size={20} aria-hidden className="text-ai" />
              <p className="max-w-80 text-muted">{t('cockpit.briefing.description')}</p>
              {canUseAi && (
                <Button onClick={() => void write()}>
                  <Sparkles size={14} aria-hidden />
                  {t('cockpit.briefing.generate')}
                </Button>
              )}
            </div>
          )}
        </div>
      )}
    </Modal>
  )
}
