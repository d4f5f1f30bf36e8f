/** The class-name scale of the design system. One unit is 4 points; the same numbers hold on every platform. */
const neutral = {
  100: "#f8f9fa",
  200: "#e9ecef",
  300: "#dee2e6",
  400: "#ced4da",
  500: "#adb5bd",
  600: "#6c757d",
  700: "#495057",
  800: "#343a40",
  900: "#212529",
};

module.exports = {
  content: ["./src/**/*.{ts,tsx}", "./e2e/widgets/**/*.{ts,tsx}"],
  presets: [require("nativewind/preset")],
  // Only light colours are drawn; with the default, "media", nativewind throws at start in the browser.
  darkMode: "class",
  theme: {
    extend: {
      colors: {
        white: "#fff",
        background: "#fff",
        foreground: "#09090b",
        card: { DEFAULT: "#fff", foreground: "#09090b" },
        border: "#e4e4e7",
        input: "#e4e4e7",
        muted: { DEFAULT: "#f8f9fa", foreground: "#6c757d" },
        accent: { DEFAULT: "#f1f3f5", foreground: "#212529" },
        secondary: { DEFAULT: "#ecebff", foreground: "#2e2bb5" },
        destructive: { DEFAULT: "#d92d20", foreground: "#fff" },
        neutral,
        primary: {
          DEFAULT: "#4c48ff",
          foreground: "#fff",
          100: "#ecebff",
          500: "#4c48ff",
          700: "#2e2bb5",
        },
        success: { 100: "#ebf9ee", 500: "#34c759", 700: "#1b7a35" },
        warning: { 100: "#fff4d6", 500: "#ffbe0b", 700: "#8a5a00" },
        error: { 100: "#fdecec", 500: "#ef4444", 700: "#b42318" },
        info: { 100: "#eaf2ff", 500: "#3a86ff", 700: "#1d4fa8" },
        play: { from: "#ff006e", to: "#8338ec", gold: "#e2c08c" },
      },
      // No line heights: each font brings its own, which also holds for the larger named styles.
      fontSize: {
        xs: "12px",
        sm: "14px",
        base: "16px",
        lg: "18px",
        xl: "20px",
        "2xl": "24px",
        "3xl": "30px",
        "4xl": "36px",
      },
      borderRadius: { md: "8px", lg: "12px", "2xl": "16px", "3xl": "24px" },
      fontFamily: {
        body: ["Inter_400Regular"],
        "body-semibold": ["Inter_600SemiBold"],
        figures: ["Outfit_600SemiBold"],
        script: ["OleoScriptSwashCaps_400Regular"],
      },
    },
  },
};
