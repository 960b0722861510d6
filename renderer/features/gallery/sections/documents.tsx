/*
 * Shows the parts of documents and roadmaps with made-up shares, reviews, cards and phases. The
 * components get their data as props, and changes either land in local state or go to functions
 * that do nothing. Tags, shares and phases can therefore be edited until the section is unmounted.
 * Props that several examples have in common are gathered in objects and spread, with the
 * differences written after the spread.
 */
import { Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import type { DocumentShare } from '../../../api/documents.ts'
import type { RoadmapPhase } from '../../../api/roadmap.ts'
import { Button } from '../../../ui/Button.tsx'
import { DocTypeBadge, DocTypeMenu } from '../../../ui/document-parts/DocTypes.tsx'
import { DocumentReviewBlock } from '../../../ui/document-parts/DocumentReviewBlock.tsx'
import { DocumentSharesEditor } from '../../../ui/document-parts/DocumentSharesEditor.tsx'
import { LinkedCardsList, LinkedCardsSection } from '../../../ui/document-parts/LinkedCards.tsx'
import { ReviewStatusBadge } from '../../../ui/document-parts/ReviewStatusBadge.tsx'
import { SavingShimmerFrame } from '../../../ui/document-parts/SavingShimmerFrame.tsx'
import { TagEditor } from '../../../ui/document-parts/TagEditor.tsx'
import { DOC_TYPE_DISPLAY } from '../../../ui/document-parts/types.ts'
import { DeliverableCardList, UnlinkedCardList } from '../../../ui/roadmap/DeliverableCards.tsx'
import { RoadmapPhaseEditor } from '../../../ui/roadmap/RoadmapPhaseEditor.tsx'
import { RoadmapStageBar, RoadmapStageCounts } from '../../../ui/roadmap/RoadmapStages.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

export const order = 6.5
export const title = ['Documents and roadmaps', 'Documents et roadmaps'] as const

/**
 * Passed to both the bar and the counts, so the two show the same ten deliverables.
 */
const COUNTS = { accepted: 3, delivered: 1, inProgress: 2, open: 4 }

/**
 * Opens the type menu from a button. The badges come from the keys of DOC_TYPE_DISPLAY, so a type
 * added to that table appears here without a change.
 */
function Types() {
  // Gives the menu the button element as its anchor. The menu is mounted after a press, when the
  // ref is already filled.
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const say = useSay()
  return (
    <Specimen name="DocTypeBadge, DocTypeMenu" from="document-parts/DocTypes.tsx">
      <Row>
        {Object.keys(DOC_TYPE_DISPLAY).map((type) => (
          <DocTypeBadge key={type} docType={type} />
        ))}
      </Row>
      <Row>
        <Button ref={button} size="sm" aria-haspopup="menu" onClick={() => setOpen(!isOpen)}>
          <Plus size={14} aria-hidden />
          {say('New', 'Nouveau')}
        </Button>
      </Row>
      {isOpen && <DocTypeMenu anchorRef={button} onSelect={() => setOpen(false)} onClose={() => setOpen(false)} />}
    </Specimen>
  )
}

/**
 * Keeps the list of shares and applies each change the editor reports. The editor gets user ids
 * and looks up their names through memberLabel, which falls back to the id itself when the name is
 * unknown.
 */
function Shares() {
  const [shares, setShares] = useState<DocumentShare[]>([{ granteeUserId: 'marc', role: 'editor' }])
  const names: Record<string, string> = { marc: 'Marc Besson', nora: 'Nora Lindqvist' }
  return (
    <Specimen name="DocumentSharesEditor" from="document-parts/DocumentSharesEditor.tsx">
      <DocumentSharesEditor
        loading={false}
        saving={false}
        canManageShares
        shares={shares}
        people={Object.entries(names).map(([value, label]) => ({ value, label }))}
        memberLabel={(id) => names[id] ?? id}
        onChange={(granteeUserId, role) => {
          // Taking the person's old share out first keeps one share per person. A role then adds
          // the new share at the end; an empty role adds nothing and so ends the sharing. With one
          // share in the list, a role for someone else gives two, and no role for the first person
          // gives none.
          const others = shares.filter((share) => share.granteeUserId !== granteeUserId)
          setShares(role ? [...others, { granteeUserId, role }] : others)
        }}
      />
    </Specimen>
  )
}

function Roadmap() {
  const say = useSay()
  // The const assertions on the priorities keep them as literals; as plain strings they would not
  // fit the phases typed below. The deliverable lists refer to these ids, so renaming checkout
  // here means changing deliverableId too.
  const roadmap = {
    phases: [
      {
        id: 'shop',
        name: say('The shop', 'La boutique'),
        description: '',
        estimatedDuration: '',
        deliverables: [
          { id: 'checkout', title: say('Three-step checkout', 'Panier en trois étapes'), priority: 'high' as const },
          { id: 'search', title: say('A search that forgives', 'Une recherche tolérante'), priority: 'low' as const },
        ],
      },
    ],
  }
  // The stage is added later by position: the first card becomes in_progress and the one after it
  // accepted. Adding a card here makes it accepted as well.
  const cards = [
    { id: '1', number: 12, title: say('Merge the two forms', 'Réunir les deux formulaires'), archived: false },
    { id: '2', number: 14, title: say('Measure for a week', 'Mesurer pendant une semaine'), archived: true },
  ]
  // Takes the phases of the first draw as its start. Edits stay in this state: the deliverable
  // lists go on reading roadmap, so a phase renamed in the editor keeps its old name there, and a
  // change of language does not translate the edited phases.
  const [phases, setPhases] = useState<RoadmapPhase[]>(roadmap.phases)
  // The props both card lists need. Opening a card does nothing here.
  const list = { roadmap, onOpenCard: () => {} }
  return (
    <>
      <Specimen name="RoadmapStageBar, RoadmapStageCounts" from="roadmap/RoadmapStages.tsx">
        <RoadmapStageBar counts={COUNTS} />
        <RoadmapStageCounts counts={COUNTS} />
        <RoadmapStageBar counts={null} className="h-1" />
      </Specimen>
      <Specimen name="DeliverableCardList, UnlinkedCardList" from="roadmap/DeliverableCards.tsx">
        <DeliverableCardList
          {...list}
          deliverableId="checkout"
          cards={cards.map((card, at) => ({ ...card, stage: at ? 'accepted' : 'in_progress' }))}
          onMove={() => {}}
        />
        <UnlinkedCardList
          {...list}
          hasMore
          danglingLinks={1}
          cards={[{ id: '3', title: say('Thank the testers', 'Remercier les testeurs'), stage: 'open' }]}
          onLink={() => {}}
        />
      </Specimen>
      <Specimen name="RoadmapPhaseEditor" from="roadmap/RoadmapPhaseEditor.tsx">
        <RoadmapPhaseEditor phases={phases} onChange={setPhases} />
      </Specimen>
    </>
  )
}

export default function Documents() {
  const say = useSay()
  // Changed by onCommit while the frame around the editor stays in its saving state, so the
  // shimmer can be watched during editing.
  const [tags, setTags] = useState(['checkout', 'research'])
  const linkedCards = [
    {
      cardId: '1',
      projectId: '1',
      title: say('Shorten the checkout to three steps', 'Réduire le panier à trois étapes'),
      linkedAt: '2026-01-05T10:00:00Z',
    },
  ]
  // Spread into both the list and the section, so the two show the same single card.
  const place = { orgSlug: 'acme', wsSlug: 'default', linkedCards }
  // The part the three review blocks have in common. The third block sets reviewNote after the
  // spread, which replaces the null from here; before the spread it would be overwritten.
  const review = {
    documentId: 'gallery',
    reviewedAt: '2026-01-05T10:00:00Z',
    reviewNote: null,
    // Fulfils at once and changes nothing, so each block keeps the status it was given.
    onReview: async () => {},
  }
  return (
    <>
      <Types />
      <Specimen name="ReviewStatusBadge, DocumentReviewBlock" from="document-parts/DocumentReviewBlock.tsx">
        <Row>
          {[null, 'pending_review', 'approved', 'changes_requested'].map((status) => (
            <ReviewStatusBadge key={status} status={status} />
          ))}
        </Row>
        <DocumentReviewBlock {...review} reviewStatus="pending_review" />
        <DocumentReviewBlock {...review} reviewStatus="approved" />
        <DocumentReviewBlock
          {...review}
          reviewStatus="changes_requested"
          reviewNote={say('The prices are missing.', 'Les prix manquent.')}
        />
      </Specimen>
      <Specimen name="TagEditor" from="document-parts/TagEditor.tsx" keys="Enter, ,">
        <SavingShimmerFrame saving savingAnnouncement={say('Saving…', 'Enregistrement…')}>
          <TagEditor tags={tags} onCommit={setTags} />
        </SavingShimmerFrame>
      </Specimen>
      <Shares />
      <Specimen name="LinkedCardsList, LinkedCardsSection" from="document-parts/LinkedCards.tsx">
        <LinkedCardsList {...place} />
        <LinkedCardsSection {...place} loading={false} onOpenPanel={() => {}} />
      </Specimen>
      <Roadmap />
    </>
  )
}
