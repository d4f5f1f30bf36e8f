import { cssInterop } from "nativewind";
import {
  createContext,
  useContext,
  type ComponentType,
  type ReactElement,
  type ReactNode,
} from "react";
import {
  Circle,
  Path,
  Svg,
  type CircleProps,
  type PathProps,
  type SvgProps,
} from "react-native-svg";
import { cn } from "@/core/classNames";

export interface IconProps extends Omit<SvgProps, "className"> {
  className?: string | undefined;
}

export type IconComponent = ComponentType<IconProps>;

const IconContext = createContext<{ className?: string | undefined }>({});

export const useIconContext = () => useContext(IconContext);

/** Passes its classes to every icon below it. Buttons use it to colour icons like their text. */
export function IconProvider({
  className,
  children,
}: {
  className?: string | undefined;
  children: ReactNode;
}) {
  return <IconContext value={{ className }}>{children}</IconContext>;
}

/** Tells NativeWind to turn `className` into a style, and these style values into SVG props. */
export const SVG_INTEROP_CONFIG = {
  className: {
    target: "style",
    nativeStyleToProp: {
      width: true,
      height: true,
      color: true,
      opacity: true,
      stroke: true,
      fill: true,
    },
  },
} as const;

export function withIconContext(Drawing: ComponentType<SvgProps>): IconComponent {
  cssInterop(Drawing, SVG_INTEROP_CONFIG);
  function IconInContext({ className, ...props }: IconProps) {
    const inherited = useIconContext().className;
    return <Drawing className={cn(inherited, className)} {...props} />;
  }
  IconInContext.displayName = `withIconContext(${Drawing.displayName ?? (Drawing.name || "Icon")})`;
  return IconInContext;
}

/** A path filled with the icon's colour. Nested outlines become holes. */
export const Solid = (props: PathProps) => (
  <Path fill="currentColor" fillRule="evenodd" stroke="none" {...props} />
);

export const Dot = (props: CircleProps) => (
  <Circle r={1.2} fill="currentColor" stroke="none" {...props} />
);

/** Creates an icon from SVG elements or one path, stroked on a 24 × 24 grid by default. */
export function icon(
  name: string,
  drawing: string | ReactElement,
  { width = 24, height = 24, color = "#212529" } = {},
): IconComponent {
  function Drawing(props: SvgProps) {
    return (
      <Svg
        width={width}
        height={height}
        viewBox={`0 0 ${width} ${height}`}
        color={color}
        fill="none"
        stroke="currentColor"
        strokeWidth={1.75}
        strokeLinecap="round"
        strokeLinejoin="round"
        {...props}
      >
        {typeof drawing === "string" ? <Path d={drawing} /> : drawing}
      </Svg>
    );
  }
  Drawing.displayName = name;
  return withIconContext(Drawing);
}

/** Draws any icon, in the foreground colour unless its class or a property says otherwise. */
export function Icon({ as: Drawing, className, ...props }: IconProps & { as: IconComponent }) {
  const colour = props.color === undefined && "text-foreground";
  return <Drawing className={cn(colour, className)} {...props} />;
}
