import { useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { RichTextEditor } from '../../ui/editor/RichTextEditor.tsx'
import { useSay } from './say.ts'

const F = '```'
const part = (at: number) => `## Étape ${at} : préparation

L’équipe « produit » vérifie les **points clés** : délais, budget ; voir [#${at} Carte](#task:c${at}) et \`src/file${at}.ts\`.
Deuxième ligne du paragraphe, avec un peu plus de texte pour ressembler à une vraie description.

- [x] premier point ${at}
- [ ] second point

1. liste
   - imbriquée

| a | b |
| --- | --- |
| ${at} | valeur |

${F}ts
const x${at} = ${at}
${F}
`

function longText(length: number) {
  const parts: string[] = []
  for (let size = 0, at = 1; size < length; at++) {
    parts.push(part(at))
    size += parts.at(-1)!.length + 1
  }
  return parts.join('\n')
}

/** A long text that fills the window, `?kb=1000` long and read-only with `?as=report`. Measurements type into it. */
export default function TextPage() {
  const say = useSay()
  const [query] = useSearchParams()
  const [text] = useState(() => longText(Number(query.get('kb') ?? 100) * 1000))
  /** What a screen would save. Drawing the page anew for each letter costs more than the letter. */
  const edited = useRef(text)
  return (
    <main className="relative h-full overflow-y-auto px-6 py-4">
      <h1 className="sr-only">{say('A long text', 'Un long texte')}</h1>
      <RichTextEditor
        content={text}
        contentFormat="markdown"
        editable={query.get('as') !== 'report'}
        onChange={(changed) => {
          edited.current = changed.markdown()
        }}
      />
    </main>
  )
}
