import { useEffect, useState } from 'react'
import { fetchAutocompleteSuggestion, type AutocompleteRequest } from '../api/ai-text.ts'
import { useOptionalPermissions } from './permissions.ts'

export interface AiFieldOptions extends Omit<AutocompleteRequest, 'currentValue'> {
  /** The pause in typing after which the cloud is asked. */
  debounceMs?: number
  minLength?: number
  enabled?: boolean
}

interface Answer {
  /** The text and its surroundings as they were sent. */
  question: string
  suggestion: string
  isLoading: boolean
}

/** How a short text could go on, once its writer pauses. It never shows an error. */
export function useAiFieldSuggestion(value: string, options: AiFieldOptions) {
  const { debounceMs = 300, minLength = 3, enabled = true, ...context } = options
  const { can } = useOptionalPermissions()
  const [answer, setAnswer] = useState<Answer | null>(null)
  const isActive = enabled && can('ai.use') && context.projectId !== '' && value.length >= minLength
  const request: AutocompleteRequest = { ...context, currentValue: value }
  const question = isActive ? JSON.stringify(request) : null
  // An answer to an earlier text is none to this one.
  const { suggestion = '', isLoading = false } = (answer?.question === question && answer) || {}
  const isAnswered = answer?.question === question && !isLoading

  useEffect(() => {
    if (!question || isAnswered) return
    let isWanted = true
    const settle = (text: string) => {
      if (isWanted) setAnswer({ question, suggestion: text, isLoading: false })
    }
    const timer = setTimeout(() => {
      setAnswer({ question, suggestion: '', isLoading: true })
      fetchAutocompleteSuggestion(JSON.parse(question) as AutocompleteRequest).then(settle, () => settle(''))
    }, debounceMs)
    return () => {
      isWanted = false
      clearTimeout(timer)
    }
  }, [question, isAnswered, debounceMs])

  /** Also ends a question that still waits or runs. */
  const dismiss = () => {
    if (question) setAnswer({ question, suggestion: '', isLoading: false })
  }
  return {
    suggestion,
    isLoading,
    accept() {
      dismiss()
      return value + suggestion
    },
    dismiss,
    onBlur: dismiss,
  }
}
