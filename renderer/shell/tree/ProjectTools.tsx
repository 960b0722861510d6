/*
 * Draws the icon buttons and links that a project's row offers. ProjectTools sets links into the
 * project's page, the menu button and the favourite star side by side; ProjectActionsButton is the
 * menu button alone, exported so that a row can show it without the rest. Neither keeps state:
 * whether the menu is open and the project is a favourite comes in as props, and a press goes out
 * through onMenu or toggleFavoriteProject.
 */
import { Ellipsis, FileText, Mail, Milestone, Star } from 'lucide-react'
import type { MouseEvent } from 'react'
import type { Project } from '../../api/projects.ts'
import { useText } from '../../core/i18n.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { toggleFavoriteProject } from '../projects/favourites.ts'
import { isCase } from '../projects/project-links.ts'
import { RowButton, RowLink } from './RowAction.tsx'

interface Props {
  project: Project
  isMenuOpen: boolean
  /** Opens or closes the menu of the project. */
  onMenu(button: HTMLElement): void
}

/**
 * Hands its own element to onMenu, so the owner can place the menu by it. currentTarget is the
 * button even when the press lands on the icon inside, where target would be the icon.
 */
export function ProjectActionsButton({ project, isMenuOpen, onMenu }: Props) {
  const t = useText()
  return (
    <RowButton
      icon={Ellipsis}
      tip={t('sidebar.moreActions')}
      label={t('sidebar.projectActions', { name: project.name })}
      aria-haspopup="menu"
      aria-expanded={isMenuOpen}
      onClick={({ currentTarget }: MouseEvent<HTMLElement>) => onMenu(currentTarget)}
    />
  )
}

/** What a project's row offers to whoever is at it. */
export function ProjectTools({ isFavourite, ...props }: Props & { isFavourite: boolean }) {
  const t = useText()
  const { wsBase } = useFramePlace()
  const { id, name } = props.project
  // Both links lead to the same page and differ only in the view: project p1 with the base /w
  // gives /w/projects/p1?view=documents.
  const at = (view: string) => `${wsBase}/projects/${id}?view=${view}`
  return (
    <>
      <RowLink
        to={at('documents')}
        icon={FileText}
        tip={t('sidebar.documents')}
        label={t('sidebar.openProjectDocuments', { name })}
      />
      {isCase(props.project) ? (
        <RowLink
          to={at('messages')}
          icon={Mail}
          tip={t('case.messages')}
          label={t('sidebar.openCaseMessages', { name })}
        />
      ) : (
        <RowLink
          to={at('roadmap')}
          icon={Milestone}
          tip={t('toolbar.roadmap')}
          label={t('sidebar.openProjectRoadmap', { name })}
        />
      )}
      <ProjectActionsButton {...props} />
      {/* The last one: a mark that stays must not move when the others come. */}
      <RowButton
        icon={Star}
        iconClassName={isFavourite ? 'fill-amber text-amber' : ''}
        tip={t(isFavourite ? 'sidebar.unfavorite' : 'sidebar.favorite')}
        label={t(isFavourite ? 'sidebar.unfavoriteProject' : 'sidebar.favoriteProject', { name })}
        onClick={() => toggleFavoriteProject(id)}
      />
    </>
  )
}
