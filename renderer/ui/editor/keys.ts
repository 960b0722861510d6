import { Extension } from '@tiptap/core'

/** Keys beside those that each format brings. */
export const Keys = Extension.create({
  name: 'keys',
  addKeyboardShortcuts: () => ({
    'Mod-Shift-x': ({ editor }) => editor.commands.toggleStrike(),
    // To the buttons that float over the text, which Tab does not reach.
    'Alt-F10': () => {
      const button = document.querySelector<HTMLElement>('[data-editor-bar] button:not(:disabled)')
      button?.focus()
      return button !== null
    },
    // The browser stops where blocks out of sight were not laid out yet.
    'Mod-Home': ({ editor }) => editor.chain().setTextSelection(0).scrollIntoView().run(),
    'Mod-End': ({ editor }) => editor.chain().setTextSelection(editor.state.doc.content.size).scrollIntoView().run(),
  }),
})
