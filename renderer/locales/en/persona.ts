const texts = {
  'pell.fairy.menu.tryLogin': 'Sign in instead',
  'pell.fairy.menu.tryRegister': 'Create an account',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
