/*
 * Shows the rich text editor in several states: a working one with its own toolbar, an empty one,
 * a read-only one, one with a node of an unfamiliar type, and one with a very long text. The
 * markdown specimens draw on one sample text, and fixed people, projects, tasks and documents
 * stand behind its mentions. In the working specimen the editor hands itself up to the toolbar,
 * and each change comes back as markdown, printed below it.
 */
import type { Editor } from '@tiptap/core'
import { useState } from 'react'
import type { MentionData, MentionSource } from '../../../contexts/mention-data.ts'
import { EditorToolbar, RichTextEditor } from '../../../ui/editor/RichTextEditor.tsx'
import { useSay } from '../say.ts'
import { Specimen } from '../Specimen.tsx'

export const order = 3
export const title = ['Texts with formats', 'Textes mis en forme'] as const

type Say = ReturnType<typeof useSay>

/**
 * The code fence is kept in a constant because bare backticks would end the template literal
 * below; the inline `zip` escapes them instead.
 */
const F = '```'
const sample = (say: Say) => `## ${say('Goal', 'Objectif')}

${say(
  'Customers **change their address** themselves: see [#12 Address form](#task:c12) and ask [@Ada Byron](#mention:ada).',
  'Les clients **changent leur adresse** eux-mêmes : voir [#12 Formulaire](#task:c12) et demander à [@Ada Byron](#mention:ada).',
)}

- [x] ${say('Draft of the form', 'Brouillon du formulaire')}
- [ ] ${say('Message by mail', 'Message par e-mail')}
  - [ ] ${say('in both languages', 'dans les deux langues')}

| ${say('Field', 'Champ')} | ${say('Needed', 'Requis')} |
| --- | :-: |
| ${say('Street', 'Rue')} | ✓ |
| \`zip\` | ✓ |

${F}ts
const address = await read(customer)
${F}

> ${say('No address is ever lost.', 'Aucune adresse ne se perd.')}`

/**
 * The id is the first three letters in lower case, so 'Ada Byron' becomes 'ada', which the
 * sample's mention:ada link refers to. Two names with the same first three letters would share an
 * id.
 */
const people = ['Ada Byron', 'Grace Hopper', 'Alan Turing'].map((name) => ({
  id: name.slice(0, 3).toLowerCase(),
  name,
  email: `${name.split(' ')[0]!.toLowerCase()}@acme.test`,
}))
/**
 * Tasks count from 0 in their id and from 1 in their number: the first is c0 with number 1, the
 * last c13 with number 14. Projects are referred to by id, so 'portal' must stay the same
 * throughout.
 */
const data: MentionData = {
  members: [...people, { id: 'scout', name: 'Scout', isAgent: true }],
  projects: [
    { id: 'portal', name: 'Customer portal' },
    { id: 'site', name: 'Website' },
  ],
  scopes: [{ id: 's1', name: 'Release 2', projectName: 'Customer portal', projectId: 'portal' }],
  tasks: Array.from({ length: 14 }, (_, at) => ({
    id: `c${at}`,
    number: at + 1,
    title: at % 2 ? 'Address form' : 'Message by mail',
    projectName: 'Customer portal',
    projectId: 'portal',
  })),
  folders: [{ id: 'f1', name: 'Research', projectId: 'portal', locationLabel: 'Project · Customer portal' }],
  documents: [{ id: 'd1', title: 'Interviews', folderId: 'f1', projectId: 'portal', locationLabel: 'Research' }],
}
const mentions: MentionSource = { data, load: () => Promise.resolve(data) }

/** The toolbar is the screen's own here. */
function Written() {
  const say = useSay()
  const [editor, setEditor] = useState<Editor | null>(null)
  // The initializer runs on the first render only, so typed text is not replaced when say changes.
  const [stored, setStored] = useState(() => sample(say))
  // Holds the starting text and has no setter. The editor's content prop therefore stays the same
  // while stored follows the typing, and no change is fed back into the editor.
  const [first] = useState(stored)
  return (
    <>
      <EditorToolbar editor={editor} />
      <RichTextEditor
        content={first}
        contentFormat="markdown"
        mentions={mentions}
        onEditorReady={setEditor}
        onChange={(text) => setStored(text.markdown())}
      />
      <pre className="rounded-lg bg-floor p-3 text-2xs wrap-anywhere whitespace-pre-wrap select-text">{stored}</pre>
    </>
  )
}

/**
 * A tiptap document as a JSON string, hence the tiptap_json format below. Its second node has the
 * type 'poll', which is no stock tiptap node.
 */
const unknown = JSON.stringify({
  type: 'doc',
  content: [
    { type: 'paragraph', content: [{ type: 'text', text: 'Kept as it is.' }] },
    { type: 'poll', attrs: { question: 'When?' }, content: [{ type: 'text', text: 'When?' }] },
  ],
})

export default function Editors() {
  const say = useSay()
  return (
    <>
      <Specimen
        name="RichTextEditor"
        from="editor/RichTextEditor.tsx"
        keys={say(
          'Slash inserts a block, @ a person, # a card, project or document; Ctrl+B, I and E format.',
          'La barre oblique insère un bloc, @ une personne, # une carte, un projet ou un document ; Ctrl+B, I et E mettent en forme.',
        )}
        isWide
      >
        <Written />
      </Specimen>
      <Specimen name="RichTextEditor, empty" from="editor/RichTextEditor.tsx">
        <RichTextEditor content="" contentFormat="markdown" mentions={mentions} onOpenMediaLibrary={() => {}} />
      </Specimen>
      <Specimen name="RichTextEditor, read-only" from="editor/RichTextEditor.tsx">
        <RichTextEditor content={sample(say)} contentFormat="markdown" mentions={mentions} editable={false} />
      </Specimen>
      <Specimen name="RichTextEditor, unknown part" from="editor/prepare.ts">
        <RichTextEditor content={unknown} contentFormat="tiptap_json" />
      </Specimen>
      <Specimen name="RichTextEditor, very long" from="editor/SourceEditor.tsx">
        <RichTextEditor content={`${sample(say)}\n\n`.repeat(1000)} contentFormat="markdown" />
      </Specimen>
    </>
  )
}
