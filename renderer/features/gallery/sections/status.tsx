/*
 * Lays out the components that tell how something stands, each in several states side by side:
 * autosave, progress, loading, failure and emptiness. Nothing here changes by itself: the states
 * are written into the markup and the callbacks that are passed do nothing. The only value that
 * sections share is one translated failure sentence, which serves the autosave line, the failure
 * texts and the title of the second empty state.
 */
import { CloudOff } from 'lucide-react'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { Button } from '../../../ui/Button.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { FailureText } from '../../../ui/FailureText.tsx'
import { LogoLoader } from '../../../ui/LogoLoader.tsx'
import { ProgressBar } from '../../../ui/ProgressBar.tsx'
import { Skeleton, SkeletonCircle } from '../../../ui/Skeleton.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

export const order = 5
/**
 * English first, French second, the same order as the arguments of say. The const assertion keeps
 * it a pair of literals and not a plain string array.
 */
export const title = ['How things stand', 'État des choses'] as const

/**
 * The samples are picked for their edges. ProgressBar gets 0 of 0, where a plain division has no
 * result, and 5 of 4, where done exceeds total, next to the ordinary 3 of 5. FailureText gets no
 * error, then a code in capitals, then a raw connection message, with the same fallback each time,
 * so the three can be compared.
 */
export default function Status() {
  const say = useSay()
  // Computed once per render, so it follows the language along with the rest.
  const fallback = say('The board could not be loaded.', 'Le tableau n’a pas pu être chargé.')
  // The label of LogoLoader is spread in for the size lg alone; the other sizes get no label
  // property at all, which is not the same as passing undefined when optional properties are
  // checked exactly.
  return (
    <>
      <Specimen name="AutosaveStatus" from="AutosaveStatus.tsx">
        <Row>
          {(['idle', 'pending', 'saving', 'error'] as const).map((state) => (
            <AutosaveStatus key={state} state={state} errorMessage={fallback} onRetry={() => {}} />
          ))}
        </Row>
      </Specimen>
      <Specimen name="ProgressBar" from="ProgressBar.tsx">
        <ProgressBar done={0} total={0} />
        <ProgressBar
          done={3}
          total={5}
          tooltip={say('3 of 5 subtasks are done', '3 sous-tâches sur 5 sont terminées')}
        />
        <ProgressBar done={5} total={4} />
        <ProgressBar
          done={2}
          total={8}
          fillClassName="bg-ai"
          countFormatter={(_done, _total, percent) => `${percent} %`}
        />
      </Specimen>
      <Specimen name="LogoLoader" from="LogoLoader.tsx">
        <div className="flex flex-wrap items-end justify-around gap-6 py-2">
          {(['sm', 'md', 'lg', 'xl'] as const).map((size) => (
            <LogoLoader
              key={size}
              size={size}
              {...(size === 'lg' ? { label: say('Opening the project…', 'Ouverture du projet…') } : {})}
            />
          ))}
        </div>
      </Specimen>
      <Specimen name="Skeleton" from="Skeleton.tsx">
        <div className="flex gap-3">
          <SkeletonCircle className="size-8 shrink-0" />
          <div className="flex flex-1 flex-col gap-2 py-1">
            <Skeleton className="h-2.5 w-full" />
            <Skeleton className="h-2.5 w-3/4" />
            <Skeleton className="h-2.5 w-1/2" />
          </div>
        </div>
      </Specimen>
      <Specimen name="FailureText" from="FailureText.tsx">
        <FailureText fallback={fallback} />
        <FailureText fallback={fallback} error="AI_TEMPORARILY_UNAVAILABLE" />
        <FailureText fallback={fallback} error="connect ECONNREFUSED 127.0.0.1:3002" />
      </Specimen>
      <Specimen name="EmptyState" from="EmptyState.tsx">
        <EmptyState
          title={say('No one is waiting for you', 'Personne ne t’attend')}
          description={say(
            'Questions and reviews from agents arrive here.',
            'Les questions et relectures des agents arrivent ici.',
          )}
        />
        <EmptyState
          icon={<CloudOff size={20} strokeWidth={1.75} aria-hidden />}
          title={fallback}
          description={say(
            'The cloud did not answer. Your last changes are saved on this computer.',
            'Le cloud n’a pas répondu. Tes derniers changements sont enregistrés sur cet ordinateur.',
          )}
          action={
            <Button variant="secondary" size="sm">
              {say('Try again', 'Réessayer')}
            </Button>
          }
        />
      </Specimen>
    </>
  )
}
