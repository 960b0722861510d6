/*
 * Lays out sample elements carrying the data attributes that mark a page for her, with just enough
 * state to make two of them respond. The question opens by click, and the field takes its text
 * either from the keyboard or from 'quillon:pell-type' events on the window.
 */
import { useEffect, useState } from 'react'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'

const EXAMPLE = 'Prepare the launch of our new website.'

/** One of each thing that she knows how to deal with, as the pages of a website mark them. */
export function SiteMarks() {
  const [isOpen, setOpen] = useState(false)
  const [written, setWritten] = useState('')
  // The listener uses only a constant and a state setter, so the empty dependency list can't leave
  // it with stale values.
  useEffect(() => {
    const onType = ({ detail: { p } }: WindowEventMap['quillon:pell-type']) => {
      // p is the share of the sentence written so far. With 38 characters, 0.25 gives 9.5, rounded
      // to 10: “Prepare th”. A null p leaves the text as it stands.
      if (p !== null) setWritten(EXAMPLE.slice(0, Math.round(p * EXAMPLE.length)))
    }
    window.addEventListener('quillon:pell-type', onType)
    // Removal works only with the very function that was added, hence the named onType.
    return () => window.removeEventListener('quillon:pell-type', onType)
  }, [])
  return (
    <div className="grid gap-10 pb-[60vh]">
      <h2 className="w-fit text-xl font-semibold" data-pell-paint="">
        A title that she paints
      </h2>
      <div id="faq">
        <Button variant="ghost" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          A question that she opens
        </Button>
        {isOpen && <p className="px-3 text-muted">Its answer.</p>}
      </div>
      <Input
        aria-label="A field that she fills"
        data-pell-write=""
        value={written}
        onChange={({ target }) => setWritten(target.value)}
      />
      <div className="flex items-center gap-40">
        <span className="rounded-md border border-line p-3" data-pell-depart="">
          A card starts here
        </span>
        <span className="rounded-md border border-line p-3" data-pell-livre="">
          and is delivered here
        </span>
      </div>
      <div className="w-fit rounded-md border border-line p-3" data-pell-poste="attente">
        Work that she keeps company
      </div>
      <section data-pell-section="circle">
        <h2
          className="mx-auto w-80 rounded-md border border-line p-6 text-center"
          data-fairy-stop=""
          data-fairy-orbit=""
        >
          She flies around this
        </h2>
      </section>
      <Button className="w-fit" data-fairy-cta="">
        She invites to press this
      </Button>
    </div>
  )
}
