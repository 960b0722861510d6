import { FileCode } from 'lucide-react'
import { useId, useState, type KeyboardEvent } from 'react'
import type { ScopeView } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { InlineRenameInput } from '../../../shell/tree/InlineRenameInput.tsx'
import { getPathBaseName } from '../../../ui/markdown/file-references.ts'
import { useScrollEdgeFade } from '../../../ui/behaviour/useScrollEdgeFade.ts'
import { closeFile, selectFile, useFileTabs } from '../files/file-tabs.ts'
import { useProjectPlace, useScopeOperations } from '../page-context.ts'
import { AddViewMenu } from './AddViewMenu.tsx'
import { useOpenViews } from './open-views.ts'
import { ViewMenu, viewReference } from './ViewMenu.tsx'
import { useCloseLabel, ViewTab, viewTabIcon, type MenuPlace } from './ViewTab.tsx'

const STEPS: Record<string, number> = { ArrowRight: 1, ArrowLeft: -1 }

/** Arrows go from tab to tab; Enter shows the one that has the focus. */
function moveFocus({ key, target, currentTarget }: KeyboardEvent<HTMLElement>) {
  const tabs = [...currentTarget.querySelectorAll<HTMLElement>('[role="tab"]')]
  const at = tabs.findIndex((tab) => tab === target)
  const step = STEPS[key]
  if (at >= 0 && step) tabs.at((at + step) % tabs.length)!.focus()
}

function Tabs() {
  const t = useText()
  const { module, view, openPanel } = useProjectPlace()
  const { createView, renameView, deleteView } = useScopeOperations()
  const { tabs, closed, show, closeTab, closeOthers } = useOpenViews()
  const files = useFileTabs()
  const closeLabel = useCloseLabel()
  const fade = useScrollEdgeFade()
  const listId = useId()
  const [menu, setMenu] = useState<(MenuPlace & { view: ScopeView }) | null>(null)
  const [renamingId, setRenamingId] = useState<string | null>(null)
  if (!tabs.length && !closed.length && !files.tabs.length) return null

  const order = [...tabs.map((tab) => tab.id), ...files.tabs.map(({ path }) => path)]
  const idOf = (tab: string) => `${listId}-${order.indexOf(tab)}`
  const tabIds = order.filter((tab) => tab !== renamingId).map(idOf)
  const shownId = files.activePath === null && module === 'tasks' ? view?.id : undefined
  const stop = files.activePath ?? shownId ?? tabs[0]?.id ?? files.tabs[0]?.path
  return (
    <>
      <div className="flex h-10 shrink-0 items-end border-b border-line bg-surface px-4">
        <div ref={fade.ref} style={fade.style} className="-mb-px min-w-0 overflow-x-auto [scrollbar-width:none]">
          <div role="presentation" data-testid="view-tabs" className="flex w-max items-end pb-px" onKeyDown={moveFocus}>
            {/* It owns the tabs and not the buttons that close them, which no list of tabs may hold. */}
            <div role="tablist" aria-label={t('toolbar.views')} aria-owns={tabIds.join(' ')} />
            {tabs.map((tab) => (
              <ViewTab
                key={tab.id}
                id={idOf(tab.id)}
                name={tab.name || t('common.untitled')}
                icon={viewTabIcon(tab.type)}
                isCurrent={tab.id === shownId}
                isStop={tab.id === stop}
                reference={viewReference(tab)}
                closeLabel={closeLabel(tab.name || t('common.untitled'))}
                nameField={
                  tab.id === renamingId && (
                    <InlineRenameInput
                      name={tab.name}
                      onCommit={async (name) => Boolean(await renameView?.(tab, name))}
                      onEnd={() => setRenamingId(null)}
                    />
                  )
                }
                onSelect={() => show(tab.id)}
                onClose={() => closeTab(tab)}
                onMenu={(place) => setMenu({ ...place, view: tab })}
              />
            ))}
            {files.tabs.map(({ path }) => {
              const name = getPathBaseName(path)
              return (
                <ViewTab
                  key={`file ${path}`}
                  id={idOf(path)}
                  name={name}
                  icon={<FileCode aria-hidden />}
                  isCurrent={path === files.activePath}
                  isStop={path === stop}
                  reference={{ kind: 'file', id: path, name }}
                  closeLabel={closeLabel(name)}
                  onSelect={() => selectFile(path)}
                  onClose={() => closeFile(path)}
                />
              )
            })}
          </div>
        </div>
        <AddViewMenu closed={closed} onOpen={show} onCreate={createView && (() => openPanel('createView'))} />
      </div>
      {menu && (
        <ViewMenu
          {...menu}
          onClose={() => setMenu(null)}
          onShow={menu.view.id === shownId ? undefined : () => show(menu.view.id)}
          onRename={renameView && (() => setRenamingId(menu.view.id))}
          onCloseTab={() => closeTab(menu.view)}
          onCloseOthers={tabs.length > 1 ? () => closeOthers(menu.view) : undefined}
          onDelete={deleteView && (() => void deleteView(menu.view))}
        />
      )}
    </>
  )
}

/** The open views of the board, and the repository files that somebody opened from a text. */
export default function ViewTabBar() {
  const { module, views } = useProjectPlace()
  const files = useFileTabs()
  return (module === 'tasks' && views.length > 0) || files.tabs.length > 0 ? <Tabs /> : null
}
