import type * as Config from "./config";
import type * as Constants from "./constants";

function build(settings: Record<string, string>) {
  jest.resetModules();
  const before = { ...process.env };
  Object.assign(process.env, settings);
  const config = require("./config") as typeof Config;
  const constants = require("./constants") as typeof Constants;
  process.env = before;
  return { config, constants };
}

test.each([
  ["production", "divozodu", [true, false, false], false],
  ["preview", "divozodu.staging", [false, true, false], true],
  ["staging", "divozodu.dev", [false, false, false], true],
])("%s", (environment, scheme, is, tools) => {
  const { configManager, useIsEnvironment } = build({ EXPO_PUBLIC_APP_ENV: environment }).config;
  expect(configManager.getEnvironment()).toBe(environment);
  expect(configManager.getConfig().scheme).toBe(scheme);
  expect([
    configManager.isProduction(),
    configManager.isPreview(),
    configManager.isDevelopment(),
  ]).toEqual(is);
  expect(configManager.shouldShowDebugTools()).toBe(tools);
  expect(useIsEnvironment(["development", "preview"])).toBe(environment === "preview");
});

test("base and path are joined by one slash", () => {
  const { configManager } = build({
    EXPO_PUBLIC_BACKEND_API_URL: "https://api.example.com/",
  }).config;
  expect(configManager.getApiUrl("/health")).toBe("https://api.example.com/health");
  expect(configManager.getApiUrl("health")).toBe("https://api.example.com/health");
});

test("settings that a deployment leaves empty", () => {
  const { constants } = build({
    EXPO_PUBLIC_APP_ENV: "production",
    EXPO_PUBLIC_UNIVERSAL_LINK_DEVELOPMENT: "https://dev.example.com",
    EXPO_PUBLIC_UNIVERSAL_LINK_PRODUCTION: "",
    EXPO_PUBLIC_RAIN_CARD_PUBLIC_KEY: "",
  });
  expect(constants.UNIVERSAL_LINK).toBe("https://dev.example.com");
  expect(constants.RAIN_CARD_PUBLIC_KEY).toBe("");

  const card = build({ EXPO_PUBLIC_RAIN_CARD_PUBLIC_KEY: '{"privateKey":"the public key"}' });
  expect(card.constants.RAIN_CARD_PUBLIC_KEY).toBe("the public key");
});
