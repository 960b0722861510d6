/**
 * Gathers what web content can observe and do in this window, then hands the findings to the
 * 'done' channel as one object. `look` goes through its probes one after another, calling the
 * bridge on `window.host` and trying navigation, permissions, frames and a file. Refusals are
 * turned into plain values, so an expected failure becomes part of the result instead of ending
 * the run.
 */
interface Host {
  invoke(channel: string, value?: unknown): Promise<unknown>
  pushed(): Promise<[Uint8Array, { text: string }]>
}
const { host } = window as unknown as { host: Host }

const permission = async (name: string) => (await navigator.permissions.query({ name: name as PermissionName })).state
/**
 * A failed request reads as 'refused', while an answer with an error status still gives its body
 * text.
 */
const read = (file: string) =>
  fetch(file).then(
    (answer) => answer.text(),
    () => 'refused',
  )
const bytes = (value: unknown) => (value instanceof Uint8Array ? [...value] : 'no bytes')

/** What a page can see of a file in a frame. */
async function frameOf(file: string) {
  const frame = document.createElement('iframe')
  frame.src = file
  // The handler is set before the frame is attached, because attaching starts the load.
  await new Promise((done) => {
    frame.onload = done
    document.body.append(frame)
  })
  // `contentDocument` is null for a document of another origin, which then counts as refused.
  return frame.contentDocument?.body.textContent ?? 'refused'
}

async function look() {
  const refusal = await host.invoke('refuse').catch((error: Error) => error.message)
  window.open('https://quillon.example/new')
  const link = document.createElement('a')
  link.href = 'https://quillon.example/away'
  link.click()
  // Gives the new window and the followed link time to take effect before the remaining probes
  // run.
  await new Promise((done) => setTimeout(done, 300))
  const [first, second] = await host.pushed()
  const frame = document.createElement('iframe')
  frame.srcdoc = '<p>inner</p>'
  await new Promise((done) => {
    frame.onload = done
    document.body.append(frame)
  })
  return {
    size: [innerWidth, innerHeight],
    echo: await host.invoke('echo', { list: [1, null], text: 'é\u2028"' }),
    'echoed bytes': bytes(await host.invoke('echo', new Uint8Array([0, 128, 255]))),
    'absent stays absent': (await host.invoke('echo')) === undefined,
    refusal,
    'from the main frame': await host.invoke('sender'),
    pushed: [bytes(first), second.text],
    microphone: await permission('microphone'),
    geolocation: await permission('geolocation'),
    'a frame has no bridge': typeof (frame.contentWindow as unknown as { host?: Host }).host,
    'host is out of reach': [
      typeof (window as unknown as Record<string, unknown>)['require'],
      typeof (globalThis as Record<string, unknown>)['__quillonCall'],
    ],
    'a refused file': [await read('secret.txt'), await frameOf('secret.txt')],
    automated: navigator.webdriver,
  }
}
// A reload runs the page again, when nobody waits for it any more.
look()
  .then((value) => host.invoke('done', value))
  .catch(() => {})
