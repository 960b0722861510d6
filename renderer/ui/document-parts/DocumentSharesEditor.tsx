import { X } from 'lucide-react'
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
  /** The person and the role that are about to be added. */
  shareUserId: string
  setShareUserId(userId: string): void
  shareRole: DocumentRole
  setShareRole(role: DocumentRole): void
  /** Whom the document can still be shared with, after an empty first option. */
  memberOptions: SelectOption[]
  shareRoleOptions: SelectOption<DocumentRole>[]
  memberLabel(userId: string): string
  /** Gets the whole new list. */
  replaceShares(shares: DocumentShare[]): void
}

const COMPACT = 'quillon-input quillon-input-compact'
const plain = ({ granteeUserId, role }: DocumentShare) => ({ granteeUserId, role })

/** With whom a document or a folder is shared. Its owner keeps the list and saves it. */
export function DocumentSharesEditor({ shares, canManageShares, saving, replaceShares, ...props }: Props) {
  const { shareUserId, shareRole, memberOptions, shareRoleOptions, memberLabel } = props
  const t = useText()
  if (props.loading)
    return (
      <div aria-busy className="grid gap-2">
        <Skeleton className="h-8 w-full" />
        <Skeleton className="h-8 w-3/4" />
      </div>
    )
  if (props.panelError) return <p className="text-error">{props.panelError}</p>
  if (props.folderManagerGate && !canManageShares) return <Callout>{t('docProperties.managerOnly')}</Callout>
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
            const name = memberLabel(granteeUserId)
            const others = shares.filter((share) => share.granteeUserId !== granteeUserId).map(plain)
            return (
              <li key={granteeUserId} className="flex items-center gap-2">
                <Tooltip text={name} onlyWhenTruncated className="flex min-w-0 flex-1">
                  <span className="truncate">{name}</span>
                </Tooltip>
                <SelectField
                  className="w-32"
                  triggerClassName={COMPACT}
                  ariaLabel={name}
                  value={role}
                  options={shareRoleOptions}
                  disabled={!canManageShares || saving}
                  onChange={(next) =>
                    replaceShares(
                      shares.map((share) =>
                        share.granteeUserId === granteeUserId ? { granteeUserId, role: next } : plain(share),
                      ),
                    )
                  }
                />
                {canManageShares && (
                  <IconButton
                    size="sm"
                    icon={<X />}
                    label={t('docProperties.removeShare', { name })}
                    disabled={saving}
                    onClick={() => replaceShares(others)}
                  />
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
              value={shareUserId}
              options={memberOptions}
              disabled={saving || memberOptions.length <= 1}
              onChange={props.setShareUserId}
            />
            <SelectField
              className="w-32"
              triggerClassName={COMPACT}
              ariaLabel={t('common.role')}
              value={shareRole}
              options={shareRoleOptions}
              onChange={props.setShareRole}
            />
            <Button
              size="sm"
              disabled={saving || !shareUserId}
              onClick={() => replaceShares([...shares.map(plain), { granteeUserId: shareUserId, role: shareRole }])}
            >
              {saving && <Spinner />}
              {t('docProperties.addShare')}
            </Button>
          </div>
        </div>
      )}
    </div>
  )
}
