import { View } from "react-native";
import { useEnvironmentConfig } from "@/core/config";
import { Hint, Label, Note, Section, SmallButton, Title, ValueRow } from "../widgets";
import { testEnvironmentConfig } from "./environmentReport";

const colours: Partial<Record<string, string>> = {
  development: "text-info-700",
  preview: "text-warning-700",
  production: "text-success-700",
};

function ConfigToggle({ label, enabled }: { label: string; enabled: boolean }) {
  return (
    <ValueRow
      label={label}
      value={enabled ? "✅ Enabled" : "❌ Disabled"}
      className={enabled ? "text-success-700" : "text-error-700"}
    />
  );
}

export function EnvironmentConfigDebugger() {
  const { config, environment } = useEnvironmentConfig();
  const { api, modules, business, ui, performance } = config;
  const groups: Record<string, Record<string, string | boolean>> = {
    "API Configuration": {
      "Base URL": api.baseUrl,
      Version: api.version,
      Timeout: `${api.timeout}ms`,
    },
    Features: {
      "Rush Game": modules.rushGame,
      "Google Login": modules.loginProviders.google,
      "Apple Login": modules.loginProviders.apple,
      "Twitter Login": modules.loginProviders.twitter,
      "Debug Tools": modules.debugTools,
      Notifications: modules.notifications,
    },
    "Business Rules": {
      "Referral Milestones": `[${business.referralMilestones.join(", ")}]`,
      "Reward Multiplier": `${business.rewardMultiplier}x`,
      "Task Refresh": `${business.taskRefreshInterval} hours`,
    },
    "UI Settings": {
      Theme: ui.theme,
      "Show Onboarding": ui.showOnboarding,
      "Environment Badge": ui.showEnvironmentBadge,
    },
    Performance: {
      "Log Level": performance.logLevel,
      "API Cache": `${performance.apiCacheTime}s`,
      Logging: performance.enableLogging,
      Monitoring: performance.enablePerformanceMonitoring,
    },
  };

  return (
    <Section
      title="Environment Configuration"
      right={<SmallButton label="Log Config" tone="primary" onPress={testEnvironmentConfig} />}
    >
      <Note>
        <Hint>Current Environment</Hint>
        <Title className={colours[environment] ?? "text-neutral-700"}>
          {environment.toUpperCase()}
        </Title>
      </Note>
      {Object.entries(groups).map(([title, rows]) => (
        <View key={title} className="gap-1">
          <Label role="heading">{title}</Label>
          {Object.entries(rows).map(([label, value]) =>
            typeof value === "boolean" ? (
              <ConfigToggle key={label} label={label} enabled={value} />
            ) : (
              <ValueRow key={label} label={label} value={value} />
            ),
          )}
        </View>
      ))}
    </Section>
  );
}
