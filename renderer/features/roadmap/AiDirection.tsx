/*
 * A form for the words that guide the AI, and the notice that takes its place while the AI works.
 * The text lives in the proposal that the caller passes in, not in the form, so it is still there
 * after the form has closed. The form only reports that it wants to close or to generate.
 */
import { Sparkles } from 'lucide-react'
import { useId, type FormEvent } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { Textarea } from '../../ui/Textarea.tsx'
import type { Proposal } from './data/proposal.ts'

interface Props {
  proposal: Pick<Proposal, 'direction' | 'setDirection'>
  /** There is a roadmap, which is to change. */
  isChange: boolean
  onClose(): void
  /**
   * Gets no text: whoever generates has to read the direction from the proposal.
   */
  onGenerate(): void
}

/** Tells the AI where the roadmap should lead. */
export function AiDirection({ proposal, isChange, onClose, onGenerate }: Props) {
  const t = useText()
  const id = useId()
  const { direction, setDirection } = proposal
  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    onClose()
    onGenerate()
  }
  return (
    <form onSubmit={submit} className="grid w-full gap-3 rounded-lg border border-ai/24 bg-ai/8 p-4 text-left">
      <Textarea
        id={id}
        autoFocus
        rows={3}
        label={t(isChange ? 'roadmapView.reorientQuestion' : 'roadmapView.describeDirection')}
        placeholder={t(isChange ? 'roadmapView.reorientPlaceholder' : 'roadmapView.aiPromptPlaceholder')}
        value={direction}
        onChange={({ target }) => setDirection(target.value)}
        onKeyDown={({ key }) => {
          // Escape closes but keeps the text, so it is there when the form opens again. Cancel
          // below empties it first.
          if (key === 'Escape') onClose()
        }}
      />
      <div className="flex flex-wrap gap-2">
        <Button type="submit" size="sm">
          <Sparkles size={14} aria-hidden />
          {t(isChange ? 'roadmapView.regenerate' : 'roadmapView.generate')}
        </Button>
        <Button
          variant="ghost"
          size="sm"
          onClick={() => {
            setDirection('')
            onClose()
          }}
        >
          {t('common.cancel')}
        </Button>
      </div>
    </form>
  )
}

/** Stands where the words for the AI were, while it thinks. */
export function Thinking() {
  const t = useText()
  return (
    <Callout tone="ai" role="status" className="w-full text-left">
      {t('roadmapView.generatingRoadmap')}
    </Callout>
  )
}
