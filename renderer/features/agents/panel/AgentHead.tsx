import { Bot } from 'lucide-react'
import { useRef, useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { askWhichStays } from '../../../ui/compare/which-stays.ts'
import { TextField } from '../../../ui/fields/TextField.tsx'
import { OvertakenError, overtakenBy } from '../../../ui/forms/overtaken.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import type { AgentRecord } from '../agent-record.ts'
import { AgentStatusBadge } from '../list/AgentStatusBadge.tsx'

interface Props {
  agent: Agent
  record: AgentRecord
}

/** What an agent is and how it stands. Its description is written in place; only what was typed is sent. */
export function AgentHead({ agent, record }: Props) {
  const t = useText()
  const mayEdit = usePermissions().can('workspace.manage_members')
  const [typed, setTyped] = useState<string | null>(null)
  const [error, setError] = useState('')
  const label = t('team.detail.descriptionPlaceholder')
  // What was typed last is saved as the panel closes.
  const tellUnsaved = useFailureNews(setError, label)
  const stored = agent.description ?? ''
  /** What stood there when this person began to type. */
  const base = useRef(stored)
  const save = async (text: string) => {
    setError('')
    try {
      if (text !== stored) {
        await record.read()
        await record.change(({ description }) => {
          const theirs = description ?? ''
          const isOvertaken = theirs !== base.current && theirs !== text
          base.current = theirs
          if (isOvertaken) throw overtakenBy(text, theirs)
          return { description: text }
        })
      }
      setTyped((now) => (now?.trim() === text ? null : now))
    } catch (failure) {
      tellUnsaved(safeErrorMessage(failure, t('api.agents.updateError')))
      if (!(failure instanceof OvertakenError)) return
      const onChoose = (keepsMine: boolean) => {
        if (keepsMine) return void save(text)
        setError('')
        setTyped(null)
      }
      askWhichStays({ texts: failure.texts, onChoose })
    }
  }
  return (
    <div className="grid gap-2">
      <div className="flex items-start gap-3">
        <span className="grid size-10 shrink-0 place-items-center rounded-full bg-ai/15 text-ai">
          <Bot size={18} aria-hidden />
        </span>
        <div className="grid min-w-0 flex-1 gap-2">
          <div className="flex flex-wrap gap-2">
            {agent.isSystem && <Badge variant="ai">{t('team.agents.system')}</Badge>}
            <AgentStatusBadge status={agent.status} />
          </div>
          <TextField
            aria-label={label}
            {...(mayEdit && { placeholder: label })}
            readOnly={!mayEdit}
            hasLines
            value={typed ?? stored}
            onChange={(text) => {
              if (typed === null) base.current = stored
              setTyped(text)
            }}
            onLeave={(text) => void save(text)}
          />
        </div>
      </div>
      {error && (
        <RetryCallout isSave onRetry={() => typed !== null && void save(typed.trim())}>
          {error}
        </RetryCallout>
      )}
    </div>
  )
}
