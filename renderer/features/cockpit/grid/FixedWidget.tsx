import { useText } from '../../../core/i18n.ts'
import { definitionOf, type CockpitWidgetProps } from '../registry.ts'
import './grid.css'
import { WidgetBody } from './WidgetBody.tsx'
import { CockpitWidgetFrame } from './CockpitWidgetFrame.tsx'

interface Props extends CockpitWidgetProps {
  widgetType: string
}

/** A widget where its page has put it: it fills its place, and nobody moves it. */
export function FixedWidget({ widgetType, data, actions, config }: Props) {
  const t = useText()
  const definition = definitionOf(widgetType)
  return (
    <CockpitWidgetFrame title={definition ? t(definition.titleKey) : widgetType}>
      <WidgetBody widgetType={widgetType} data={data} actions={actions} config={config} />
    </CockpitWidgetFrame>
  )
}
