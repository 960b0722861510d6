import { X } from 'lucide-react'
import { useState } from 'react'
import type { DocumentRole, DocumentShare } from '../../api/documents.ts'
import { textFor, useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { IconButton } from '../IconButton.tsx'
import { Callout } from '../layout/Callout.tsx'
import type { SelectOption } from '../select/options.ts'
import { SelectField } from '../select/SelectField.tsx'
import { Skeleton } from '../Skeleton.tsx'
import { Spinner } from '../Spinner.tsx'
import { Tooltip } from '../Tooltip.tsx'

const ROLES: readonly DocumentRole[] = ['viewer', 'editor', 'manager']

export const getShareRoleLabel = (role: string) => textFor(`docProperties.${role}`, role)

interface Props {
  loading: boolean
  /** Why the shares are not there. */
  panelError?: string | null
  /** Why the last change was not made. */
  actionError?: string | null
  saving: boolean
  shares: readonly DocumentShare[]
  canManageShares: boolean
  /** Only who may manage the folder sees its shares. */
  folderManagerGate?: boolean
  /** Whom it can be shared with. */
  people: SelectOption[]
  memberLabel(userId: string): string
  /** Gives somebody a role, or with null none any more. */
  onChange(userId: string, role: DocumentRole | null): void
}

const COMPACT = 'quillon-input quillon-input-compact'

/** With whom a document or a folder is shared. Its owner keeps the list and saves each change by itself. */
export function DocumentSharesEditor({ shares, canManageShares, saving, people, onChange, ...props }: Props) {
  const t = useText()
  const [chosen, choose] = useState('')
  const [newRole, setNewRole] = useState<DocumentRole>('viewer')
  if (props.loading)
    return (
      <div aria-busy className="grid gap-2">
        <Skeleton className="h-8 w-full" />
        <Skeleton className="h-8 w-3/4" />
      </div>
    )
  if (props.panelError) return <p className="text-error">{props.panelError}</p>
  if (props.folderManagerGate && !canManageShares) return <Callout>{t('docProperties.managerOnly')}</Callout>
  const roles = ROLES.map((value) => ({ value, label: getShareRoleLabel(value) }))
  const others = people.filter(({ value }) => !shares.some(({ granteeUserId }) => granteeUserId === value))
  /** Whoever has just been added is no choice any more. */
  const userId = others.some(({ value }) => value === chosen) ? chosen : ''
  return (
    <div className="grid gap-3">
      {props.actionError && (
        <p role="alert" className="text-xs leading-4 text-error">
          {props.actionError}
        </p>
      )}
      {shares.length === 0 ? (
        <p className="text-muted">{t('docProperties.noShares')}</p>
      ) : (
        <ul className="grid gap-1.5">
          {shares.map(({ granteeUserId, role }) => {
            const name = props.memberLabel(granteeUserId)
            return (
              <li key={granteeUserId} className="flex items-center gap-2">
                <Tooltip text={name} onlyWhenTruncated className="flex min-w-0 flex-1">
                  <span className="truncate">{name}</span>
                </Tooltip>
                {canManageShares ? (
                  <>
                    <SelectField
                      className="w-32"
                      triggerClassName={COMPACT}
                      ariaLabel={name}
                      value={role}
                      options={roles}
                      disabled={saving}
                      onChange={(next) => onChange(granteeUserId, next)}
                    />
                    <IconButton
                      size="sm"
                      icon={<X />}
                      label={t('docProperties.removeShare', { name })}
                      disabled={saving}
                      onClick={() => onChange(granteeUserId, null)}
                    />
                  </>
                ) : (
                  <span className="shrink-0 text-xs text-muted">{getShareRoleLabel(role)}</span>
                )}
              </li>
            )
          })}
        </ul>
      )}
      {canManageShares && (
        <div className="grid gap-2 border-t border-line pt-3">
          <h4 className="text-xs font-semibold text-muted">{t('docProperties.addShareSection')}</h4>
          <div className="flex flex-wrap items-center gap-2">
            <SelectField
              searchable
              className="min-w-40 flex-1"
              triggerClassName={COMPACT}
              ariaLabel={t('docProperties.member')}
              value={userId}
              options={[{ value: '', label: t('docProperties.member') }, ...others]}
              disabled={saving || others.length === 0}
              onChange={choose}
            />
            <SelectField<DocumentRole>
              className="w-32"
              triggerClassName={COMPACT}
              ariaLabel={t('common.role')}
              value={newRole}
              options={roles}
              onChange={setNewRole}
            />
            <Button size="sm" disabled={saving || !userId} onClick={() => onChange(userId, newRole)}>
              {saving && <Spinner />}
              {t('docProperties.addShare')}
            </Button>
          </div>
        </div>
      )}
    </div>
  )
}
