const { existsSync, readFileSync, writeFileSync } = require("node:fs");
const { join } = require("node:path");
const { parseEnv } = require("node:util");

/** The settings that a deployment may leave empty. The app then does without, or uses a fallback. */
const mayBeEmpty = [
  "SANDBOX",
  "TURNKEY_SIGNER_PUBLIC_KEY",
  "ATTRIBUTION_BUILDER_CODE",
  "EVM_FEE_COLLECTION_ADDRESS",
  "SOLANA_FEE_COLLECTION_ADDRESS",
  "RAIN_CARD_PUBLIC_KEY",
  "HCAPTCHA_SITE_KEY",
  "TWITTER_CLIENT_ID",
  "MIXPANEL_TOKEN",
  "CRASH_REPORT_DSN",
  "UNIVERSAL_LINK_PREVIEW",
  "UNIVERSAL_LINK_PRODUCTION",
  "UPDATES_URL",
].map((name) => `EXPO_PUBLIC_${name}`);

/**
 * Puts the chosen settings file into the environment, where Metro picks the values up.
 * ZORVI_SETTINGS names the file; a value already set in the environment wins over the file's.
 */
function loadSettings(name = process.env.ZORVI_SETTINGS ?? "sandbox") {
  let text;
  try {
    text = readFileSync(join(__dirname, `${name}.env`), "utf8");
  } catch {
    throw new Error(
      `No settings for "${name}": write settings/${name}.env (README.md lists them).`,
    );
  }
  for (const [key, value] of Object.entries(parseEnv(text))) process.env[key] ??= value;

  const own = Object.keys(parseEnv(readFileSync(join(__dirname, "sandbox.env"), "utf8")));
  const missing = own.filter((key) => !mayBeEmpty.includes(key) && !process.env[key]);
  if (missing.length > 0) throw new Error(`settings/${name}.env lacks ${missing.join(", ")}.`);
  if (process.env.EXPO_PUBLIC_APP_ENV === "production" && process.env.EXPO_PUBLIC_SANDBOX) {
    throw new Error("A production build must not use the sandbox's settings.");
  }
  if (process.env.EXPO_PUBLIC_TURNKEY_SIGNER_PUBLIC_KEY && !process.env.EXPO_PUBLIC_SANDBOX) {
    throw new Error("Only a build against the sandbox may replace Turnkey's signer key.");
  }
}

/**
 * Loads the settings of a build. Xcode and Android Studio don't know ZORVI_SETTINGS,
 * so what they build takes the settings for which their project was generated.
 */
function loadBuildSettings() {
  // `expo prebuild --clean` comes here again after deleting the projects, and needs the same answer.
  process.env.ZORVI_SETTINGS ??= rememberedSettings() ?? "sandbox";
  loadSettings();
}

const nameFile = (nativeProject) => join(nativeProject, "ZORVI_SETTINGS");

/** Called when a native project is generated. */
function rememberSettings(nativeProject) {
  writeFileSync(nameFile(nativeProject), process.env.ZORVI_SETTINGS);
}

function rememberedSettings() {
  const files = ["android", "ios"].map((platform) => nameFile(join(__dirname, "..", platform)));
  const names = new Set(files.filter(existsSync).map((file) => readFileSync(file, "utf8")));
  if (names.size > 1) {
    throw new Error(
      "android/ and ios/ were generated for different settings. Generate both again, or choose with ZORVI_SETTINGS.",
    );
  }
  return [...names][0];
}

/** The current settings as one string. Metro's cache must be discarded when it changes. */
function settingsFingerprint() {
  return Object.keys(process.env)
    .filter((key) => key.startsWith("EXPO_PUBLIC_") || key === "ZORVI_ROUTES")
    .sort()
    .map((key) => `${key}=${process.env[key]}`)
    .join("\n");
}

module.exports = { loadBuildSettings, loadSettings, rememberSettings, settingsFingerprint };
