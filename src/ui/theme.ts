/** The navigation container's colours, in a syntax that React Native can parse. */
export const NAV_THEME = {
  light: {
    background: "hsl(0 0% 100%)",
    border: "hsl(240 5.9% 90%)",
    card: "hsl(0 0% 100%)",
    notification: "hsl(0 84.2% 60.2%)",
    primary: "hsl(241.31 100% 64.12%)",
    text: "hsl(240 10% 3.9%)",
  },
};

export const Colors = {
  light: {
    text: "#11181C",
    background: "#fff",
    tint: "#0a7ea4",
    icon: "#687076",
    tabIconDefault: "#687076",
    tabIconSelected: "#0a7ea4",
  },
  dark: {
    text: "#ECEDEE",
    background: "#151718",
    tint: "#fff",
    icon: "#9BA1A6",
    tabIconDefault: "#9BA1A6",
    tabIconSelected: "#fff",
  },
};

const shadow = (y: number, shadowOpacity: number, shadowRadius: number) => ({
  shadowColor: "rgb(0, 0, 0)",
  shadowOffset: { width: 0, height: y },
  shadowOpacity,
  shadowRadius,
});

export const BoxShadow = {
  xs: shadow(1, 0.01, 8),
  sm: shadow(2, 0.06, 8),
  md: shadow(2, 0.15, 1),
};
