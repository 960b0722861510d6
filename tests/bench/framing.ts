import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'
import { typeInto } from './typing.ts'

const LETTERS = 'A place where neighbours mend'

/** The brief of a new project, with as many documents beside it as it takes. */
export default {
  name: 'framing',
  async run() {
    const program = await Program.start({ as: 'ada' })
    try {
      const { page } = program
      await program.goTo('/o/acme/w/default/new-project?fresh=1')
      const description = page.getByLabel('Description')
      await description.waitFor()
      await page.locator('input[type=file]').evaluate((input: HTMLInputElement) => {
        const chosen = new DataTransfer()
        // Written as text, five of them take the whole 10 MB.
        for (const name of ['a.pdf', 'b.pdf', 'c.pdf', 'd.pdf', 'e.pdf'])
          chosen.items.add(new File([new Uint8Array(1_500_000)], name))
        input.files = chosen.files
        input.dispatchEvent(new Event('change', { bubbles: true }))
      })
      await page.getByText('e.pdf').waitFor({ state: 'attached' })
      await description.click()
      const letter = median(await typeInto(description, LETTERS))
      return [{ what: 'a letter in a brief with 10 MB of documents', value: letter, unit: 'ms', bar: 16 }]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
