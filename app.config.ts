import type { ExpoConfig } from "expo/config";
import { withAndroidManifest } from "expo/config-plugins";
import { loadSettings } from "./settings/load";

loadSettings();

const variants = {
  development: { name: "Zorvi Dev", scheme: "divozodu.dev", suffix: ".dev" },
  preview: { name: "Zorvi Preview", scheme: "divozodu.staging", suffix: ".preview" },
  production: { name: "Zorvi", scheme: "divozodu", suffix: "" },
};

const environment = process.env.EXPO_PUBLIC_APP_ENV as keyof typeof variants;
const variant = variants[environment] ?? variants.development;
const applicationId = `app.zorvi.wallet${variant.suffix}`;

const config: ExpoConfig = {
  name: variant.name,
  slug: "zorvi",
  version: "1.0.0",
  scheme: variant.scheme,
  orientation: "portrait",
  userInterfaceStyle: "light",
  icon: "./assets/icon.png",
  ios: {
    bundleIdentifier: applicationId,
    supportsTablet: false,
    infoPlist: { LSApplicationQueriesSchemes: ["twitter"] },
  },
  android: {
    package: applicationId,
    adaptiveIcon: { foregroundImage: "./assets/icon-foreground.png", backgroundColor: "#4c48ff" },
  },
  web: { bundler: "metro", output: "single", favicon: "./assets/favicon.png" },
  plugins: [
    [
      "expo-router",
      {
        root: (process.env.ZORVI_ROUTES as string | undefined) ?? "src/app",
        // In the browser every route is a chunk of its own, loaded on first use.
        asyncRoutes: { web: true, default: "development" },
      },
    ],
    [
      "expo-splash-screen",
      { image: "./assets/splash.png", imageWidth: 160, backgroundColor: "#ffffff" },
    ],
    "expo-font",
    "expo-image",
    "expo-localization",
    "expo-secure-store",
    "expo-web-browser",
    [
      "expo-camera",
      {
        cameraPermission: "$(PRODUCT_NAME) uses the camera to scan QR codes.",
        microphonePermission: false,
        recordAudioAndroid: false,
      },
    ],
    [
      "expo-image-picker",
      {
        photosPermission: "$(PRODUCT_NAME) reads the pictures that you choose.",
        microphonePermission: false,
      },
    ],
    [
      "expo-media-library",
      {
        photosPermission: "$(PRODUCT_NAME) reads the pictures that you choose.",
        savePhotosPermission: "$(PRODUCT_NAME) saves your QR code to your photos.",
        granularPermissions: [],
      },
    ],
  ],
};

/** A phone says whether the app of X is there only to apps that have announced the question. */
export default withAndroidManifest(config, (project) => {
  project.modResults.manifest.queries.push({
    intent: [
      {
        action: [{ $: { "android:name": "android.intent.action.VIEW" } }],
        data: [{ $: { "android:scheme": "twitter" } }],
      },
    ],
  });
  return project;
});
