import logo from '../ui/logo-loader.svg'

export const Logo = ({ size }: { size: number }) => (
  <img src={logo} alt="" width={size} height={size} draggable={false} className="select-none" />
)
