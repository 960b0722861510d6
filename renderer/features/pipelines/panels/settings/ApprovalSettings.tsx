/*
 * Edits who may approve at a gate and the message shown with it; both values live on the step, and
 * each edit sends just its own field through `update`.
 */
import type { ApprovalGateStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { TemplateTextField } from '../../fields/TemplateField.tsx'
import { MemberMultiSelect, withToggled } from './MemberMultiSelect.tsx'
import type { SettingsProps } from './props.ts'

export function ApprovalSettings({ step, host, update }: SettingsProps<ApprovalGateStep>) {
  const t = useText()
  // Older or new steps may lack both fields. The empty list and text let the fields render, and
  // nothing is written until an edit.
  const { approverIds = [], message = '' } = step
  return (
    <>
      <MemberMultiSelect
        selected={approverIds}
        members={host.members}
        toggle={(id) => update({ approverIds: withToggled(approverIds, id) })}
        label={t('pipelines.stepLabels.approverIds')}
        addLabel={t('pipelines.editor.addApprover')}
        noMembersLabel={t('pipelines.editor.noMembers')}
      />
      <TemplateTextField
        label={t('pipelines.stepLabels.message')}
        rows={2}
        placeholder={t('pipelines.editor.approvalMessagePlaceholder')}
        steps={host.steps}
        value={message}
        onChange={(next) => update({ message: next })}
      />
    </>
  )
}
