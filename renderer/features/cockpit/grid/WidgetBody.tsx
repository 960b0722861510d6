/*
 * Picks what stands in a widget's place: a notice for a type without a component, a loading or
 * error state for shared dashboard data, or the component itself, with Suspense covering the time
 * it takes to load.
 */
import { createElement, Suspense } from 'react'
import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import { useText } from '../../../core/i18n.ts'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { WidgetErrorState, WidgetLoadingState } from '../kit/states.tsx'
import { definitionOf, SELF_LOADING_WIDGET_TYPES } from '../registry.ts'
import type { CockpitWidgetActions, CockpitWidgetData } from '../widget-data.ts'

interface Props {
  widgetType: string
  data: CockpitWidgetData
  actions: CockpitWidgetActions
  config: WidgetConfig | undefined
}

/** What a widget shows, once there is something to show. */
export function WidgetBody({ widgetType, data, actions, config }: Props) {
  const t = useText()
  const component = definitionOf(widgetType)?.Component
  if (!component)
    return <PaneEmpty title={t('cockpit.widgets.unknown')} description={t('cockpit.widgets.unknownDesc')} />
  // Types that load their own data skip both checks, so a slow or failed dashboard doesn't blank
  // them. For the others loading wins over unavailable.
  if (!SELF_LOADING_WIDGET_TYPES.has(widgetType)) {
    if (data.dashboardLoading) return <WidgetLoadingState />
    if (data.dashboardUnavailable) return <WidgetErrorState hint={t('cockpit.widgetDataUnavailable')} />
  }
  return <Suspense fallback={<WidgetLoadingState />}>{createElement(component, { data, actions, config })}</Suspense>
}
