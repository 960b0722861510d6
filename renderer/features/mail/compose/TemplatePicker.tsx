import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { listMailReplyTemplates, type MailReplyTemplate } from '../../../api/mail-drafts.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useMailPlace } from '../place.ts'

interface Props {
  isDisabled: boolean
  /** Whether something would be replaced. */
  hasText(): boolean
  onApply(template: MailReplyTemplate): void
}

/** Begins a mail with words that were kept for it. Without any there is nothing to choose. */
export function TemplatePicker({ isDisabled, hasText, onApply }: Props) {
  const t = useText()
  const { orgSlug, wsSlug, projectId } = useMailPlace()
  const { data: templates = [] } = useQuery({
    queryKey: ['mail', orgSlug, wsSlug, 'templates', projectId],
    queryFn: () => listMailReplyTemplates(orgSlug, wsSlug, projectId),
  })
  const [asked, setAsked] = useState<MailReplyTemplate | null>(null)
  if (!templates.length) return null
  return (
    <>
      <SelectField
        ariaLabel={t('mail.caseManagement.useTemplate')}
        placeholder={t('mail.caseManagement.useTemplate')}
        value={null}
        options={templates.map(({ id, name }) => ({ value: id, label: name }))}
        disabled={isDisabled}
        dropdownMinWidth={220}
        className="w-40 max-w-full"
        triggerClassName="quillon-input quillon-input-compact"
        onChange={(id) => {
          const template = templates.find((one) => one.id === id)
          if (!template) return
          if (hasText()) setAsked(template)
          else onApply(template)
        }}
      />
      <ConfirmDialog
        isOpen={asked !== null}
        title={t('mail.templateReplaceTitle')}
        message={t('mail.templateReplaceMessage', { name: asked?.name ?? '' })}
        confirmLabel={t('mail.templateReplaceConfirm')}
        cancelLabel={t('mail.templateReplaceKeep')}
        onConfirm={() => {
          if (asked) onApply(asked)
          setAsked(null)
        }}
        onCancel={() => setAsked(null)}
      />
    </>
  )
}
