import { ChevronRight } from 'lucide-react'
import { Link } from 'react-router'
import type { Document } from '../../../api/documents.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import type { DocumentContextInfo } from './props.ts'

interface Props {
  document: Document
  info: DocumentContextInfo | undefined
}

/** The kind of place in which a document stands, then the way to it. */
export function Location({ document: { contextType }, info = {} }: Props) {
  const t = useText()
  const steps = [
    { step: 'kind', name: textFor(`knowledge.context.${contextType}`, contextType), href: undefined },
    { step: 'project', name: info.projectName, href: info.projectHref },
    { step: 'scope', name: info.scopeName, href: info.scopeHref },
  ].filter(({ name }) => name)
  return (
    <nav aria-label={t('docView.locationNav')} className="flex min-w-0 items-center gap-1 text-xs text-muted">
      {steps.map(({ step, name, href }, at) => (
        <span key={step} className="flex min-w-0 items-center gap-1">
          {at > 0 && <ChevronRight size={12} aria-hidden className="shrink-0 text-faint" />}
          {href ? (
            <Link to={href} className="truncate rounded-xs hover:text-ink hover:underline">
              {name}
            </Link>
          ) : (
            <span className="truncate">{name}</span>
          )}
        </span>
      ))}
    </nav>
  )
}
