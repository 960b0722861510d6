/*
 * Lists the tabs of the administration in titled groups and reports a click through onTabChange,
 * while the parent holds the chosen tab. The current tab is marked for assistive technology and
 * scrolled into view whenever it changes. The feedback tab also carries a count of unread
 * messages.
 */
import { useEffect, useRef } from 'react'
import type { AdminTab } from '../../contexts/admin-tab.tsx'
import { useText } from '../../core/i18n.ts'
import { useFeedback } from '../feedback/feedback.ts'
import { ADMIN_NAV_GROUPS } from './admin-nav.ts'
import { SidebarSectionHeader } from './Section.tsx'

/**
 * Caps the badge without a plus sign: 7 unread messages show as 7, and 250 show as 99.
 */
const MOST_SHOWN = 99

interface Props {
  tab: AdminTab
  onTabChange(tab: AdminTab): void
}

export function AdminNavigation({ tab, onTabChange }: Props) {
  const t = useText()
  // Without a feedback context the count is 0, which hides the badge.
  const unread = useFeedback()?.adminUnread ?? 0
  // Only the button whose id equals the tab gets this ref, so the effect below scrolls to the
  // newly chosen one.
  const current = useRef<HTMLButtonElement>(null)
  // Whoever comes by a link sees where they are.
  useEffect(() => void current.current?.scrollIntoView({ block: 'nearest' }), [tab])
  return (
    <nav aria-label={t('admin.nav.administration')} className="grid gap-3">
      <p className="px-2 font-semibold">{t('admin.nav.administration')}</p>
      {ADMIN_NAV_GROUPS.map(({ title, tabs }) => (
        <div key={title} className="grid gap-px">
          <SidebarSectionHeader>{t(title)}</SidebarSectionHeader>
          {tabs.map(({ id, label, icon: Icon }) => (
            <button
              key={id}
              ref={id === tab ? current : undefined}
              type="button"
              aria-current={id === tab ? 'page' : undefined}
              className="flex h-8 items-center gap-2 rounded-md px-2 text-left text-muted transition hover:bg-hover hover:text-ink aria-[current]:bg-press aria-[current]:text-ink"
              onClick={() => onTabChange(id)}
            >
              <Icon size={16} aria-hidden className="shrink-0" />
              <span className="min-w-0 flex-1 truncate">{t(label)}</span>
              {id === 'feedback' && unread > 0 && (
                <span className="rounded-full bg-accent-fill px-1.5 text-2xs text-white">
                  {Math.min(unread, MOST_SHOWN)}
                </span>
              )}
            </button>
          ))}
        </div>
      ))}
    </nav>
  )
}
