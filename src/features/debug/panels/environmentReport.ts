import { configManager, type EnvironmentConfig } from "@/core/config";
import { APP_ENV } from "@/core/constants";

const rule = "=".repeat(40);

const items = (values: Record<string, string | number | boolean>) =>
  Object.entries(values).map(([name, value]) => {
    const mark = value ? "✅" : "❌";
    return `  - ${name}: ${typeof value === "boolean" ? mark : value}`;
  });

/** Writes the active configuration to the console, and returns it. */
export function testEnvironmentConfig(): EnvironmentConfig {
  const config = configManager.getConfig();
  const { api, modules, ui, business, performance } = config;
  const lines = [
    `\n${rule}`,
    `🚀 Current Environment: ${configManager.getEnvironment()}`,
    `   APP_ENV Value: ${APP_ENV}`,
    `${rule}\n`,
    "📋 Basic Config:",
    ...items({
      "API URL": api.baseUrl,
      "API Version": api.version,
      "API Timeout": `${api.timeout}ms`,
    }),
    "\n🎯 Feature Switches:",
    ...items({
      "Rush Game": modules.rushGame,
      "Google Login": modules.loginProviders.google,
      "Apple Login": modules.loginProviders.apple,
      "Twitter Login": modules.loginProviders.twitter,
      "Passkey Login": modules.loginProviders.passkey,
      "Debug Tools": modules.debugTools,
      Notifications: modules.notifications,
    }),
    "\n🎨 UI Config:",
    ...items({
      Theme: ui.theme,
      "Show Onboarding": ui.showOnboarding,
      "Environment Badge": ui.showEnvironmentBadge,
      Tabs: ui.tabsConfig.map(({ title }) => title).join(", "),
    }),
    "\n💰 Business Config:",
    ...items({
      "Referral Milestones": `[${business.referralMilestones.join(", ")}]`,
      "Max Referrals": business.maxReferrals,
      "Reward Multiplier": `${business.rewardMultiplier}x`,
      "Task Refresh": `${business.taskRefreshInterval} hours`,
    }),
    "\n⚡ Performance Config:",
    ...items({
      Logging: performance.enableLogging,
      "Log Level": performance.logLevel,
      "Performance Monitoring": performance.enablePerformanceMonitoring,
      "API Cache": `${performance.apiCacheTime}s`,
    }),
    `\n${rule}\n`,
  ];
  for (const line of lines) console.log(line);
  return config;
}

export function getEnvironmentSummary() {
  const { environment, api, modules, business, ui } = configManager.getConfig();
  return {
    environment,
    apiVersion: api.version,
    debugEnabled: modules.debugTools,
    twitterLoginEnabled: modules.loginProviders.twitter,
    rewardMultiplier: business.rewardMultiplier,
    theme: ui.theme,
  };
}
