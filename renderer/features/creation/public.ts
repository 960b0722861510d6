/** What other features use of creating projects. */
export {}
