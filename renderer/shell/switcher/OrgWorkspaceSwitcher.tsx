/*
 * Puts the first letter of the open organization on a rail button and opens a menu from it for
 * switching workspace or organization and for creating either. Picking a place closes the menu and
 * switches only if the slug differs from the current one. After something is created, the dialog
 * closes, the matching list is refreshed, and only then does the app go to the new place. The
 * workspace dialog is rendered only while there is a current organization, because it needs that
 * slug.
 */
import { Building2, Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { useOrgWorkspace } from '../../contexts/org-workspace.tsx'
import { useText } from '../../core/i18n.ts'
import { phrase } from '../../core/names.ts'
import { requestGuidedSetup } from '../../core/setup-memory.ts'
import { Tooltip } from '../../ui/Tooltip.tsx'
import { whenOpened } from '../../ui/when-opened.tsx'
import { AnchoredMenu } from '../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../ui/menu/AnchoredMenuItem.tsx'
import { placeBeside } from './placement.ts'
import { railItemClass } from '../sidebar/RailItem.tsx'

/**
 * The dialog's module is imported inside the function instead of at the top, so it is fetched only
 * when the loader runs. Its named export is passed on under default, the key the loader's result
 * uses.
 */
const CreateOrganizationModal = whenOpened(async () => ({
  default: (await import('../dialogs/CreateOrganizationModal.tsx')).CreateOrganizationModal,
}))
const CreateWorkspaceModal = whenOpened(async () => ({
  default: (await import('../dialogs/CreateWorkspaceModal.tsx')).CreateWorkspaceModal,
}))

/**
 * Has to agree with the w-60 class on the menu, which is 240px at a root font size of 16px.
 */
const place = placeBeside(240)

/**
 * One value for the menu and both dialogs, so no two can be open together: setting
 * 'createWorkspace' also closes the menu.
 */
type Open = 'menu' | 'createOrganization' | 'createWorkspace' | null

interface PlaceGroupProps {
  label: string
  places: readonly { id: string; name: string; slug: string }[]
  /**
   * While undefined it equals no id, and no entry is marked as chosen.
   */
  currentId: string | undefined
  onPick(slug: string): void
}

const PlaceGroup = ({ label, places, currentId, onPick }: PlaceGroupProps) => (
  <div role="group" aria-label={label}>
    <div role="presentation" className="quillon-menu-label">
      {label}
    </div>
    {places.map(({ id, name, slug }) => (
      <AnchoredMenuItem key={id} label={name} chosen={id === currentId} onPick={() => onPick(slug)} />
    ))}
  </div>
)

/** Shows the open organization and leads to every other place of the person. */
export function OrgWorkspaceSwitcher({ tipDisabled }: { tipDisabled: boolean }) {
  const t = useText()
  const navigate = useNavigate()
  const context = useOrgWorkspace()
  const { organizations, currentOrg, workspaces, currentWorkspace, switchOrg, switchWorkspace } = context
  const trigger = useRef<HTMLButtonElement>(null)
  const [open, setOpen] = useState<Open>(null)
  // Only a missing organization brings the fallback; an empty name stays empty. The button takes
  // the first character by code point, so 'acme' gives A and a leading emoji is not cut in half.
  const orgName = currentOrg?.name ?? t('switcher.orgFallback')
  const wsName = currentWorkspace?.name ?? t('switcher.wsFallback')
  const close = () => setOpen(null)
  const ask = (dialog: Open) => () => {
    // Where the focus is when a dialog opens, it returns to.
    trigger.current?.focus()
    // Comes after the focus call: the picked entry disappears with the menu, so it could not take
    // the focus back when the dialog closes.
    setOpen(dialog)
  }

  return (
    <>
      <Tooltip text={phrase(orgName, ' · ', wsName)} position="right" disabled={tipDisabled || open === 'menu'}>
        <button
          ref={trigger}
          type="button"
          aria-label={t('switcher.tooltip')}
          aria-haspopup="menu"
          aria-expanded={open === 'menu'}
          className={railItemClass(open === 'menu')}
          onClick={() => setOpen(open === 'menu' ? null : 'menu')}
          onKeyDown={(event) => {
            // Either arrow opens the menu, and preventDefault keeps the page from scrolling. Enter
            // and Space need no case here, as a button turns them into a click.
            if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return
            event.preventDefault()
            setOpen('menu')
          }}
        >
          <span
            aria-hidden
            className="grid size-7 place-items-center rounded-md border border-line-strong bg-linear-to-br from-overlay to-elevated text-xs font-semibold text-ink"
          >
            {Array.from(orgName ?? '')[0]?.toUpperCase()}
          </span>
        </button>
      </Tooltip>
      {open === 'menu' && (
        <AnchoredMenu
          label={t('switcher.tooltip')}
          anchorRef={trigger}
          place={place}
          onClose={close}
          className="max-h-[min(480px,75dvh)] w-60"
          footer={
            <>
              <hr className="quillon-menu-line" />
              {(currentOrg?.myRole === 'owner' || currentOrg?.myRole === 'admin') && (
                <AnchoredMenuItem
                  icon={<Plus />}
                  label={t('switcher.createWorkspace')}
                  onPick={ask('createWorkspace')}
                />
              )}
              <AnchoredMenuItem
                icon={<Building2 />}
                label={t('switcher.createOrg')}
                onPick={ask('createOrganization')}
              />
            </>
          }
        >
          {workspaces.length === 0 ? (
            <p className="px-2.5 py-1.5 text-muted">{t('switcher.noWorkspace')}</p>
          ) : (
            <PlaceGroup
              label={t('switcher.workspaces')}
              places={workspaces}
              currentId={currentWorkspace?.id}
              onPick={(slug) => {
                close()
                // Without a current workspace the slug is compared with undefined, so every pick
                // switches.
                if (slug !== currentWorkspace?.slug) switchWorkspace(slug)
              }}
            />
          )}
          {organizations.length > 1 && (
            <>
              <hr className="quillon-menu-line" />
              <PlaceGroup
                label={t('switcher.organizations')}
                places={organizations}
                currentId={currentOrg?.id}
                onPick={(slug) => {
                  close()
                  // Picking the organization that is already open must not set off a switch, which
                  // could take the person away from the current workspace.
                  if (slug !== currentOrg?.slug) switchOrg(slug)
                }}
              />
            </>
          )}
        </AnchoredMenu>
      )}
      <CreateOrganizationModal
        isOpen={open === 'createOrganization'}
        onClose={close}
        onCreated={async ({ slug }) => {
          close()
          // Awaited so that the refresh has finished before the address names the new
          // organization.
          await context.refreshOrgs()
          // The result of the creation carries only the organization's slug as used here, so the
          // workspace part is fixed: 'acme' leads to /o/acme/w/default.
          await navigate(`/o/${slug}/w/default`)
        }}
      />
      {currentOrg && (
        <CreateWorkspaceModal
          isOpen={open === 'createWorkspace'}
          onClose={close}
          orgSlug={currentOrg.slug}
          sourceWorkspace={currentWorkspace}
          onCreated={async ({ slug }, mode) => {
            close()
            await context.refreshWorkspaces()
            // In 'assisted' mode the switch also carries the search that requestGuidedSetup
            // returns for this organization and workspace; other modes pass empty options.
            switchWorkspace(slug, mode === 'assisted' ? { search: requestGuidedSetup(currentOrg.slug, slug) } : {})
          }}
        />
      )}
    </>
  )
}
