/*
 * Collects name, description and documents for the AI. The fields belong to the parent, which gets
 * name and description as partial updates and documents as functions over the list; the step
 * itself keeps whether the documents are unfolded and the pasted text that is no document yet.
 * Submitting first turns that text into a document and then calls `onSubmit`.
 */
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import type { WizardFraming } from '../../../../api/project-drafts.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Input } from '../../../../ui/Input.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { StepFrame } from '../StepFrame.tsx'
import { WizardContextFiles, type ChangeDocuments } from './WizardContextFiles.tsx'

interface Props {
  data: WizardFraming
  onChange(fields: Partial<WizardFraming>): void
  onDocumentsChange: ChangeDocuments
  onSubmit(): unknown
  onSkip(): void
  loading: boolean
}

/** The brief: what the project is called, what it is about, and what there is to read. */
export function WizardFramingStep({ data, onChange, onDocumentsChange, onSubmit, onSkip, loading }: Props) {
  const t = useText()
  const { name, description, contextDocuments } = data
  // Read once, when the step opens: documents that are there already are unfolded, later additions
  // leave the fold as it is.
  const [showDocs, setShowDocs] = useState(contextDocuments.length > 0)
  // Held here and not in the paste field, because `submit` needs it too. Null means the field is
  // closed, an empty string that it is open and blank.
  const [pasted, setPasted] = useState<string | null>(null)
  const addPasted = () => {
    const text = pasted?.trim()
    // Spaces alone add nothing; ' brief ' is stored as 'brief'. The updater keeps documents that
    // were added meanwhile.
    if (text) onDocumentsChange((now) => [...now, text])
    setPasted(null)
  }
  // The order matters: the parent gets the text as a document before it is asked to submit.
  // `onSkip` doesn't pass here, so an unfinished text isn't added then.
  const submit = () => {
    // Whoever pasted a text wants it to be read.
    addPasted()
    onSubmit()
  }
  return (
    <StepFrame
      title={t('wizard.framingTitle')}
      description={t('wizard.framingDescription')}
      waiting={loading ? { title: t('wizard.framingLoadingTitle'), text: t('wizard.framingLoadingSubtitle') } : null}
      ways={
        <Button variant="ghost" className="-ml-4" disabled={loading} onClick={onSkip}>
          {t('wizard.switchToManual')}
        </Button>
      }
      actions={
        <Button disabled={!name.trim() || loading} onClick={submit}>
          <Sparkles size={16} aria-hidden />
          {t('wizard.continueWithAI')}
        </Button>
      }
    >
      <div className="grid gap-4">
        <Input
          autoFocus
          label={t('project.create.name')}
          placeholder={t('project.create.namePlaceholder')}
          value={name}
          disabled={loading}
          // The set-up names a project for want of something better: whoever types writes over it.
          onFocus={({ target }) => target.select()}
          onChange={({ target }) => onChange({ name: target.value })}
        />
        <Textarea
          label={t('project.create.description')}
          placeholder={t('framingForm.descriptionPlaceholder')}
          rows={6}
          value={description}
          disabled={loading}
          onChange={({ target }) => onChange({ description: target.value })}
        />
        <WizardContextFiles
          contextDocuments={contextDocuments}
          onDocumentsChange={onDocumentsChange}
          loading={loading}
          showDocs={showDocs}
          onToggleShowDocs={() => setShowDocs(!showDocs)}
          pasted={pasted}
          onPaste={setPasted}
          onAddPasted={addPasted}
        />
      </div>
    </StepFrame>
  )
}
