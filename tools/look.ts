// `npm run look -- 9333 /o/acme/w/default/team …`: pictures of screens of the running program, in both languages, by
// its DevTools port. Says what people could not read or reach there.
import path from 'node:path'
import { attach } from '../tests/support/attach.ts'
import { checkAccessibility, takePicture } from '../tests/support/pictures.ts'

const [port, ...addresses] = process.argv.slice(2)
if (!port || addresses.length === 0) {
  console.error('Name the DevTools port, which `npm run dev` prints, and one or more addresses.')
  process.exit(2)
}

const { page, open, speak } = await attach(port)
for (const language of ['en', 'fr'] as const) {
  await speak(language)
  for (const address of addresses) {
    await open(address)
    const name = `look${address.replace(/\W+/g, '-')}-${language}`
    await takePicture(page, name)
    console.log(path.resolve('artifacts', `${name}.png`))
    await checkAccessibility(page, address).catch((error: Error) => console.log(error.message))
  }
}
process.exit()
