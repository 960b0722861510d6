/*
 * Builds the stack of settings panels from the address and hands it to the shared panel host. The
 * bottom entry is worked out anew on each render from the panel and column in the props; only the
 * entries above it are held as state. Every change that comes back from the stack is therefore
 * split: the root is filtered out and the rest stored. An empty stack means that the settings are
 * to close.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { PanelStackProvider } from '../../contexts/panel-stack.tsx'
import { safeErrorMessage } from '../../core/errors.ts'
import { offered, type Slots } from '../../core/features.ts'
import { useText } from '../../core/i18n.ts'
import type { PanelStackEntry } from '../../core/panel-stack.ts'
import { StackedPanelHost } from '../../shell/panels/StackedPanelHost.tsx'
import { useProjectOperations } from '../projects/public.ts'
import { useColumn } from './columns/column.ts'
import { KINDS } from './kinds.ts'
import { MembersDesk, useMembersDesk } from './members/desk.ts'
import { usePanelsAbove } from './panels-above.ts'
import { SettingsEntry } from './SettingsEntry.tsx'

type Props = Slots['projectSettings']

/**
 * Type and id together tell entries apart, so `projectPanel:labels` stays the same panel whatever
 * its title says.
 */
const keyOf = ({ type, id }: PanelStackEntry) => `${type}:${id}`
const registered = ({ type }: PanelStackEntry) => offered('panels').find((panel) => panel.type === type)

/** The panel that the address names; a column's is there once the column is known. */
function useRoot({ panel, columnId, onClose }: Props): PanelStackEntry | null {
  const t = useText()
  const { found, isMissing, failure } = useColumn(columnId)
  const { showError } = useProjectOperations()
  // An effect event reads the newest failure and onClose without making them dependencies, so the
  // effect runs when isLost changes and not on each new callback.
  const leave = useEffectEvent(() => {
    if (failure) showError(safeErrorMessage(failure, t('api.scopes.fetchColumnsError')))
    onClose()
  })
  const isLost = isMissing || failure !== null
  useEffect(() => {
    if (isLost) leave()
  }, [isLost])
  if (!panel) return null
  // Until the column is found there is no root, and the stack stays empty even if entries above
  // are remembered.
  if (panel === 'column')
    return found && { type: 'column-properties', id: found.column.id, title: found.column.name, accent: found.color }
  const { title, accent } = KINDS[panel]
  return { type: 'projectPanel', id: panel, title: t(title), accent }
}

/**
 * The settings of a project, each in a panel with what it opens above itself. The panels may come and go; this stays as
 * long as the project is open.
 */
export default function ProjectSettingsPanelStack(props: Props) {
  const { panel, columnId, onClose } = props
  const root = useRoot(props)
  const rootKey = root && keyOf(root)
  const [above, setAbove] = usePanelsAbove(panel && `${panel} ${columnId}`)
  const members = useMembersDesk(panel === 'share')
  const [width, setWidth] = useState(KINDS.share.width)
  // Set while rendering, so React renders again with the right width before anything is painted.
  // With no panel the last width is kept.
  if (panel && KINDS[panel].width !== width) setWidth(KINDS[panel].width)
  const stack = root ? [root, ...above] : []
  return (
    <MembersDesk value={members}>
      <PanelStackProvider
        stack={stack}
        onStackChange={(next) => {
          // The root is left out because it is put in front again on the next render; stored here,
          // it would appear twice.
          if (next.length) setAbove(next.filter((entry) => keyOf(entry) !== rootKey))
          else onClose()
        }}
      >
        <StackedPanelHost
          width={(entry) => registered(entry)?.width ?? width}
          bodyClassName={(entry) => (registered(entry)?.isBare ? '' : 'p-5')}
          bodyScrollable={(entry) => !registered(entry)?.isBare}
          renderContent={(entry, goBack) => <SettingsEntry entry={entry} onClose={goBack} />}
        />
      </PanelStackProvider>
    </MembersDesk>
  )
}
