/**
 * The rooms from the ground up. Code may use what lies below it, never what lies above. Tests in every
 * room may render with src/ui/testing.
 */
const rooms = ["device", "i18n", "core", "ui", "shell", "wallet", "features", "app"];

/**
 * The features that each feature may import. Anything else goes by route or is composed in src/app.
 * Tests may use the testing tools of every feature.
 */
const featureImports = {
  transfers: [],
  luckydraw: ["transfers"],
  accounts: ["transfers", "luckydraw"],
  fridaydraw: ["luckydraw", "accounts"],
  card: ["transfers"],
  "card-application": ["card"],
  swap: ["transfers"],
  ramp: ["accounts"],
  earn: ["accounts"],
  ambassador: ["luckydraw", "fridaydraw"],
  admin: ["transfers", "fridaydraw", "ambassador"],
  home: ["transfers", "luckydraw", "accounts", "fridaydraw", "card", "ramp", "earn", "ambassador"],
  settings: ["transfers", "accounts", "card", "earn", "ambassador"],
  debug: ["transfers", "swap", "earn", "settings"],
};

module.exports = {
  forbidden: [
    ...Object.entries(featureImports).map(([feature, allowed]) => ({
      name: `${feature}-imports-other-feature`,
      comment: "Go by route, compose in src/app, or extend featureImports without making a cycle.",
      severity: "error",
      from: { path: `^src/features/${feature}/` },
      to: {
        path: "^src/features/",
        pathNot: `^src/features/(${[feature, ...allowed].join("|")}|[^/]+/testing)/`,
      },
    })),
    {
      name: "unlisted-feature-imports-other-feature",
      comment: "A new feature needs a row in featureImports before it may import another one.",
      severity: "error",
      from: {
        path: "^src/features/([^/]+)/",
        pathNot: `^src/features/(${Object.keys(featureImports).join("|")})/`,
      },
      to: { path: "^src/features/", pathNot: "^src/features/$1/" },
    },
    ...rooms.slice(0, -1).map((room, floor) => ({
      name: `${room}-imports-upwards`,
      comment: "A lower room that needs something above it offers a place to register instead.",
      severity: "error",
      from: { path: `^src/${room}/` },
      to: { path: `^src/(${rooms.slice(floor + 1).join("|")})/`, pathNot: "^src/ui/testing/" },
    })),
    {
      name: "no-circles",
      comment:
        "Modules that need each other may load half-made. Types that they share go into a third one.",
      severity: "error",
      from: {},
      to: { circular: true },
    },
    {
      name: "platforms-only-in-device",
      comment:
        "Where phone, browser and test differ is settled in one place; a test may set up its own.",
      severity: "error",
      from: { path: "^src/", pathNot: "^src/device/|\\.test\\.tsx?$" },
      to: { path: "\\.(web|node|native|ios|android)\\.tsx?$" },
    },
    {
      name: "app-without-sandbox",
      comment: "Nothing of the sandbox or the tests may reach users.",
      severity: "error",
      from: { path: "^src/", pathNot: "\\.test\\.tsx?$|/testing/" },
      to: { path: "^(sandbox|e2e|scripts|src/.+/testing)/" },
    },
  ],
  options: {
    doNotFollow: { path: "node_modules" },
    exclude: { path: "node_modules" },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: "tsconfig.json" },
    enhancedResolveOptions: { extensions: [".ts", ".tsx", ".js", ".json"] },
  },
};
