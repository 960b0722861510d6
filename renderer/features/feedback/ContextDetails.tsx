import type { FeedbackContext } from '../../api/feedback-talk.ts'
import { useText } from '../../core/i18n.ts'
import { Fold } from '../../ui/layout/Fold.tsx'
import { Property, PropertyList } from '../../ui/layout/PropertyList.tsx'
import { environmentOf } from './context.ts'

interface Props {
  context: FeedbackContext
  withLanguage?: boolean
}

/** Where somebody was when they wrote; folded away, since few need it. */
export function ContextDetails({ context, withLanguage = false }: Props) {
  const t = useText()
  return (
    <Fold title={t('feedback.contextDetails')}>
      <PropertyList>
        <Property label={t('feedback.screen')}>
          <span className="font-mono text-xs select-text">{context.path}</span>
        </Property>
        <Property label={t('feedback.environment')}>{environmentOf(context)}</Property>
        {withLanguage && <Property label={t('feedback.language')}>{context.locale}</Property>}
      </PropertyList>
    </Fold>
  )
}
