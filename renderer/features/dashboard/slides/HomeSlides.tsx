/*
 * Turns the dialog value from the home's address into what is on screen: a slide panel, a project
 * dialog or the panel of an agent. The address is the source of truth, so closing means clearing
 * the value, and the components are told whether they are open by comparing it with their own
 * name. What was last shown stays mounted after that, so it can animate out. A value that is
 * unknown, or names an agent that isn't there, is cleared by an effect.
 */
import { lazy, Suspense, useEffect, useEffectEvent, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { isCase } from '../../../shell/projects/project-links.ts'
import { Slot } from '../../../shell/Slot.tsx'
import type { HomeSlideProps } from './HomeSlide.tsx'
import { agentOf, isKnownPanel, slideOf } from './slide-names.ts'

const HomeSlide = lazy(() => import('./HomeSlide.tsx'))
const ImportProjectModal = lazy(async () => ({
  default: (await import('../import/ImportProjectModal.tsx')).ImportProjectModal,
}))

type Props = Pick<HomeSlideProps, 'home' | 'panels' | 'actions'>

/** The last of them that was open: it is still drawn while it leaves. */
function useLatest<Value>(value: Value | undefined) {
  const [latest, setLatest] = useState(value)
  // Setting state while rendering makes React render again at once, before the children. The
  // comparison ends this after one extra pass; without it the component would loop.
  if (value !== undefined && value !== latest) setLatest(value)
  return value ?? latest
}

/** The slide panels and dialogs for projects and agents that the address of the home names. */
export function HomeSlides({ home, panels, actions }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  // The create dialog takes its first name and description from the address, so a link can open it
  // already filled in.
  const query = new URLSearchParams(useLocation().search)
  // Held above the import dialog, so the written text outlasts it when the create dialog takes its
  // place.
  const [importText, setImportText] = useState('')
  const { dialog, orgSlug, wsSlug, wsBase, dashboard, isLoaded } = panels
  const { value } = dialog
  // The address can be typed by hand, so the right to manage members is checked here too and not
  // just where the button is.
  const mayOpen = value !== 'create-agent' || panels.canManageMembers
  const slide = useLatest(mayOpen ? slideOf(value) : undefined)
  // What the address asks for now, whereas the next value also remembers the last one. While a
  // dialog leaves, this is undefined and the other still names it, so it is drawn with isOpen
  // false.
  const asked = value === 'create-project' || value === 'import-project' ? value : undefined
  const project = useLatest(asked)

  const agentId = agentOf(value)
  const agent = dashboard.agents.find(({ configId }) => configId === agentId)
  // An unknown name is gone at once, but an agent is judged missing only after loading: until then
  // the list may simply not hold it yet.
  const isGone = value !== null && (!isKnownPanel(value) || (isLoaded && agentId !== undefined && !agent))
  // Reads the value of the latest render, so the effect below can depend on isGone alone.
  const close = useEffectEvent(() => value !== null && dialog.close(value))
  useEffect(() => {
    if (isGone) close()
  }, [isGone])

  // An agent opens further panels, so its own one stands in their stack.
  const memberId = agent?.agentId
  // The address is cleared before the agent opens in the stack. That makes the member id undefined
  // again, so naming the same agent later opens it anew.
  const openAgent = useEffectEvent((id: string) => {
    close()
    panels.openAgent(id)
  })
  // Depends on the id and not on the agent object, so refreshed data for the same agent doesn't
  // open its panel twice.
  useEffect(() => {
    if (memberId) openAgent(memberId)
  }, [memberId])

  return (
    <Suspense>
      {slide && (
        <HomeSlide
          key={slide}
          name={slide}
          isOpen={value === slide}
          onClose={() => dialog.close(slide)}
          home={home}
          panels={panels}
          actions={actions}
        />
      )}
      {project === 'create-project' && actions.createProject && (
        <Slot
          name="createProject"
          isOpen={asked === project}
          onClose={() => dialog.close(project)}
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          initialKind="project"
          initialName={query.get('projectName') ?? ''}
          initialDescription={query.get('projectDescription') ?? ''}
          onCreated={(created) => {
            addNotification({
              type: 'success',
              message: t(isCase(created) ? 'dashboard.caseCreated' : 'dashboard.projectCreated'),
            })
            // Replaces the history entry, so a step back from the new project doesn't return to
            // the create dialog.
            void navigate(`${wsBase}/projects/${encodeURIComponent(created.id)}`, { replace: true })
          }}
          onImport={() => dialog.open('import-project')}
        />
      )}
      {project === 'import-project' && actions.createProject && (
        <ImportProjectModal
          isOpen={asked === project}
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          written={importText}
          onWrite={setImportText}
          onClose={() => dialog.close(project)}
        />
      )}
    </Suspense>
  )
}
