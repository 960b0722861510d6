/*
 * Shows the button components in their sizes and variants, with disabled and busy examples beside
 * them. The module exports a number, a pair of titles and a component as its default, the same
 * three exports as the other sections. Labels are chosen through say while drawing, so they follow
 * the language. The one piece of state is the star, which the three sizes of icon button share.
 */
import { Copy, Pencil, Plus, Star, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button, type ButtonVariant } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

export const order = 1
/**
 * English first, then French, the order in which say takes its arguments.
 */
export const title = ['Actions', 'Actions'] as const

/**
 * Each entry holds the variant and its English and French label. The variant also serves as the
 * React key within a row, so it may appear here once only. A new entry shows up in all three
 * sizes.
 */
const VARIANTS: [ButtonVariant, string, string][] = [
  ['primary', 'Create project', 'Créer le projet'],
  ['secondary', 'Duplicate', 'Dupliquer'],
  ['ghost', 'Cancel', 'Annuler'],
  ['danger', 'Delete', 'Supprimer'],
  ['primary-marketing', 'Discover', 'Découvrir'],
]

export default function Actions() {
  const say = useSay()
  // One value serves the star in each size: pressing the small one also changes the medium and
  // large ones. It starts as true, so the selected look is there from the first draw.
  const [starred, setStarred] = useState(true)
  return (
    <>
      <Specimen name="Button" from="Button.tsx" keys={say('Enter or Space presses it.', 'Entrée ou Espace l’active.')}>
        {(['sm', 'md', 'lg'] as const).map((size) => (
          <Row key={size}>
            {VARIANTS.map(([variant, en, fr]) => (
              <Button key={variant} variant={variant} size={size}>
                {say(en, fr)}
              </Button>
            ))}
          </Row>
        ))}
        <Row>
          <Button disabled>{say('Disabled', 'Désactivé')}</Button>
          <Button aria-busy disabled>
            <Spinner />
            {say('Creating…', 'Création…')}
          </Button>
          <Button variant="secondary">
            <Plus size={14} aria-hidden />
            {say('New card', 'Nouvelle carte')}
          </Button>
        </Row>
      </Specimen>
      <Specimen
        name="IconButton"
        from="IconButton.tsx"
        keys={say('Enter or Space presses it.', 'Entrée ou Espace l’active.')}
      >
        {(['sm', 'md', 'lg'] as const).map((size) => (
          <Row key={size}>
            <IconButton size={size} icon={<Pencil />} label={say('Rename', 'Renommer')} />
            <IconButton size={size} variant="subtle" icon={<Copy />} label={say('Copy', 'Copier')} />
            <IconButton size={size} variant="primary" icon={<Plus />} label={say('Add', 'Ajouter')} />
            <IconButton size={size} variant="danger" icon={<Trash2 />} label={say('Delete', 'Supprimer')} />
            <IconButton
              size={size}
              icon={<Star />}
              label={say('Favourite', 'Favori')}
              selected={starred}
              onClick={() => setStarred(!starred)}
            />
            <IconButton size={size} icon={<Pencil />} label={say('Not now', 'Pas maintenant')} disabled />
          </Row>
        ))}
      </Specimen>
      <Specimen name="ButtonLink" from="ButtonLink.tsx" keys={say('Enter follows it.', 'Entrée suit le lien.')}>
        <Row>
          <ButtonLink to="/gallery">{say('Open the board', 'Ouvrir le tableau')}</ButtonLink>
          <ButtonLink to="/gallery" variant="secondary" size="sm">
            {say('Settings', 'Réglages')}
          </ButtonLink>
        </Row>
      </Specimen>
    </>
  )
}
