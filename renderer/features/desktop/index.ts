/*
 * Registers the desktop widgets with the app, each under an id and the slot it appears in. The
 * components are dynamic imports inside `load`, so a widget's module is fetched when `load` is
 * called and not when this list is read.
 */
import type { Feature } from '../../core/features.ts'
import type {} from '../../shell/frame/slots.ts'

const feature: Feature = {
  widgets: [
    { id: 'this-computer', slot: 'workspace', load: () => import('./setup/WorkspaceTasks.tsx') },
    { id: 'processes', slot: 'topBarTools', load: () => import('./processes/ProcessManagerMenu.tsx') },
    { id: 'build', slot: 'topBarTools', load: () => import('./top-bar/DesktopBuildBadge.tsx') },
    { id: 'local-runners', slot: 'topBarTools', load: () => import('./top-bar/LocalRunnersButton.tsx') },
    { id: 'update', slot: 'banner', load: () => import('./updates/DesktopUpdateBanner.tsx') },
    { id: 'update-entry', slot: 'accountMenu', load: () => import('./updates/DesktopUpdateMenuItem.tsx') },
    { id: 'update-mark', slot: 'accountMark', load: () => import('./updates/DesktopUpdateMark.tsx') },
  ],
}
export default feature
