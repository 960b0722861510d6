import { Archive, FilterX, Folder, FolderInput, Inbox, Mailbox, MailOpen, Paperclip, Trash2 } from 'lucide-react'
import { useRef } from 'react'
import type { MailFolder } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import { keyboardMenuAnchor } from '../../../ui/menu/keyboard.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import type { MailActions } from '../view/actions.ts'
import { useMailPlace } from '../place.ts'
import { useDraftList } from '../view/drafts.tsx'
import { useMailbox, WHOLE_MAILBOX_FOLDER_ID } from '../view/mailbox.tsx'
import type { MailMenus } from '../view/menus.ts'
import { useThreadData } from '../view/threads.tsx'
import { useOpenThread, useThreadList } from '../view/list.tsx'

const ICONS = { inbox: Inbox, archive: Archive }
const DEEPEST = 3
/** Three counts share the width of the list. */
const short = (count: number) => formatNumber(count, { notation: 'compact' })
const MANY_FOLDERS = 8

function FolderPicker() {
  const t = useText()
  const { folders, folder, isWhole } = useMailbox()
  const { isListing } = useThreadData()
  const { chooseFolder } = useOpenThread()
  const { mayWrite } = useMailPlace()
  const { newDrafts } = useDraftList()
  /** What is written here stands among the drafts of the mailbox. */
  const own = { drafts: mayWrite ? newDrafts.length : 0 }
  const optionOf = ({ id, displayName, depth, wellKnownName, unreadItemCount, totalItemCount }: MailFolder) => {
    const Icon = ICONS[wellKnownName as keyof typeof ICONS] ?? Folder
    return {
      value: id,
      label: (depth > 0 ? '— '.repeat(Math.min(depth, DEEPEST)) : '') + displayName,
      description: t('mail.folderCounts', {
        unread: unreadItemCount,
        total: totalItemCount + (own[wellKnownName as keyof typeof own] ?? 0),
      }),
      icon: <Icon size={14} aria-hidden />,
      ...(unreadItemCount > 0 && { badge: String(unreadItemCount) }),
    }
  }
  const whole = {
    value: WHOLE_MAILBOX_FOLDER_ID,
    label: t('mail.wholeMailbox'),
    icon: <Mailbox size={14} aria-hidden />,
  }
  return (
    <SelectField
      ariaLabel={t('mail.folder')}
      value={isWhole ? WHOLE_MAILBOX_FOLDER_ID : folder?.id}
      options={folders.length ? [whole, ...folders.map(optionOf)] : []}
      onChange={(id) => void chooseFolder(id)}
      disabled={isListing && !folders.length}
      dropdownMinWidth={280}
      searchable={folders.length > MANY_FOLDERS}
      searchPlaceholder={t('mail.searchFolders')}
      emptyMessage={t('mail.noFolders')}
      triggerClassName="quillon-input quillon-input-compact"
    />
  )
}

function ChosenActions({ actions, menus }: Props) {
  const t = useText()
  const { folder, folders } = useMailbox()
  const { chosenIds } = useThreadList()
  const move = useRef<HTMLButtonElement>(null)
  const ids = [...chosenIds]
  const isBusy = Boolean(actions.busy)
  return (
    <div className="flex gap-0.5 @max-lg:ml-1.5">
      <IconButton
        size="sm"
        icon={<Archive />}
        label={t('mail.archive')}
        disabled={isBusy || !folder || folder.wellKnownName === 'archive'}
        onClick={() => void actions.act('archive', ids)}
      />
      <IconButton
        ref={move}
        size="sm"
        icon={<FolderInput />}
        label={t('mail.moveToFolder')}
        disabled={isBusy || !folder || folders.length < 2}
        aria-haspopup="menu"
        onClick={({ currentTarget }) =>
          menus.openMove({ threadIds: ids, point: keyboardMenuAnchor(currentTarget), trigger: currentTarget })
        }
      />
      <IconButton
        size="sm"
        icon={<MailOpen />}
        label={t('mail.markRead')}
        disabled={isBusy}
        onClick={() => void actions.act('markRead', ids)}
      />
      <IconButton
        size="sm"
        icon={<Trash2 />}
        label={t('mail.delete')}
        className="text-error!"
        disabled={isBusy || !folder || folder.wellKnownName === 'deleteditems'}
        onClick={() => void actions.act('delete', ids)}
      />
    </div>
  )
}

interface Props {
  actions: MailActions
  menus: MailMenus
}

/** What narrows the list down, or what can be done with the chosen threads. */
export function ListHead({ actions, menus }: Props) {
  const t = useText()
  const { mayWrite } = useMailPlace()
  const { isListing, scope } = useThreadData()
  const { filter, counts, visible, visibleNewDrafts, chosenIds, setChosenIds, forgetChosen } = useThreadList()
  const { chooseScope, showWholeMailbox } = useOpenThread()
  const chooseAll = () => setChosenIds(new Set(visible.map(({ id }) => id)))
  return (
    <>
      <div className={`grid shrink-0 gap-2 px-4 pt-3 ${chosenIds.size ? 'pb-2' : ''}`}>
        <FolderPicker />
        <Segments
          size="sm"
          isWide
          label={t('mail.scopeLabel')}
          tabs={[
            { id: 'linked', label: t('mail.scopeLinked'), count: short(counts.linked) },
            { id: 'unclassified', label: t('mail.scopeUnclassified'), count: short(counts.unclassified) },
            { id: 'all', label: t('mail.scopeAll'), count: short(counts.all) },
          ]}
          current={scope}
          onChange={(next) => void chooseScope(next)}
        />
        <SearchField
          className="w-full"
          label={t('mail.searchPlaceholder')}
          value={filter.searchText}
          onChange={filter.setSearchText}
        />
      </div>
      <p role="status" className="sr-only">
        {isListing
          ? t('mail.loadingFolder')
          : t('mail.visibleCount', { count: visible.length + visibleNewDrafts.length })}
      </p>
      <Toolbar
        choice={{
          count: chosenIds.size,
          total: visible.length,
          onChooseAll: chooseAll,
          onClear: forgetChosen,
          actions: <ChosenActions actions={actions} menus={menus} />,
        }}
        end={
          mayWrite &&
          visible.length > 0 && (
            <label className="flex items-center gap-2">
              <Checkbox checked={false} onChange={chooseAll} ariaLabel={t('mail.selectAllVisible')} size="sm" />
              {/* The way out of the filters needs its room. */}
              {!filter.isFiltered && <span className="@max-xs:hidden">{t('mail.select')}</span>}
            </label>
          )
        }
      >
        <FilterChip isOn={filter.unreadOnly} onChange={filter.setUnreadOnly}>
          {t('mail.filterUnread')}
        </FilterChip>
        <FilterChip isOn={filter.attachmentsOnly} onChange={filter.setAttachmentsOnly} icon={<Paperclip aria-hidden />}>
          {t('mail.filterAttachments')}
        </FilterChip>
        {filter.isFiltered && (
          <IconButton size="sm" icon={<FilterX />} label={t('mail.clearFilters')} onClick={filter.clear} />
        )}
      </Toolbar>
      {scope === 'linked' && counts.elsewhere > 0 && (
        <div className="flex shrink-0 flex-wrap items-center justify-between gap-x-2 px-4 pt-1.5 text-xs text-muted">
          {t('mail.linkedElsewhere', { count: counts.elsewhere })}
          <Button
            variant="ghost"
            size="sm"
            className="-mr-3"
            disabled={isListing}
            onClick={() => void showWholeMailbox()}
          >
            {t('mail.showWholeMailbox')}
          </Button>
        </div>
      )}
    </>
  )
}
