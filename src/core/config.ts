import { APP_ENV, BACKEND_API_URL } from "./constants";
import { logger } from "./logger";

const log = logger.child({ module: "ConfigManager" });

interface TabConfig {
  name: string;
  title: string;
  icon: string;
  visible: boolean;
  order: number;
}

/**
 * Only `scheme` and `api.timeout` change what the app does. The debug panels show the
 * rest: the tabs are decided in `features/home/tabs`, the log level in `core/logger`.
 */
export interface EnvironmentConfig {
  environment: string;
  /** The app's URL scheme; links into the app use it with the host "dl". */
  scheme: string;
  /** The time-out is in milliseconds. */
  api: { baseUrl: string; version: string; timeout: number };
  modules: {
    rushGame: boolean;
    loginProviders: { google: boolean; apple: boolean; twitter: boolean; passkey: boolean };
    advancedFeatures: boolean;
    debugTools: boolean;
    notifications: boolean;
  };
  ui: {
    theme: string;
    tabsConfig: TabConfig[];
    showOnboarding: boolean;
    showEnvironmentBadge: boolean;
  };
  /** The refresh interval is in hours. */
  business: {
    referralMilestones: number[];
    maxReferrals: number;
    rewardMultiplier: number;
    taskRefreshInterval: number;
  };
  /** The cache time is in seconds. */
  performance: {
    enableLogging: boolean;
    logLevel: string;
    enablePerformanceMonitoring: boolean;
    apiCacheTime: number;
  };
}

const tabsConfig: TabConfig[] = [
  { name: "index", title: "Home", icon: "home", visible: true, order: 1 },
  { name: "earn", title: "Earn", icon: "earn", visible: true, order: 2 },
  { name: "spend", title: "Spend", icon: "spend", visible: true, order: 3 },
  { name: "friends", title: "Friends", icon: "friends", visible: true, order: 4 },
];
const modules = { rushGame: true, advancedFeatures: true, notifications: true };
const monitoring = { enableLogging: true, enablePerformanceMonitoring: true };
const allLogins = { google: true, apple: true, twitter: true, passkey: true };
const noLogins = { google: false, apple: false, twitter: false, passkey: false };

export const developmentConfig: EnvironmentConfig = {
  environment: "development",
  scheme: "divozodu.dev",
  api: { baseUrl: BACKEND_API_URL, version: "v1", timeout: 30000 },
  modules: { ...modules, loginProviders: allLogins, debugTools: true },
  ui: { theme: "default", tabsConfig, showOnboarding: true, showEnvironmentBadge: true },
  business: {
    referralMilestones: [1, 2, 3, 5],
    maxReferrals: 100,
    rewardMultiplier: 3,
    taskRefreshInterval: 1,
  },
  performance: { ...monitoring, logLevel: "debug", apiCacheTime: 10 },
};

export const previewConfig: EnvironmentConfig = {
  environment: "preview",
  scheme: "divozodu.staging",
  api: { baseUrl: BACKEND_API_URL, version: "v2", timeout: 20000 },
  modules: { ...modules, loginProviders: noLogins, debugTools: true },
  ui: { theme: "beta", tabsConfig, showOnboarding: false, showEnvironmentBadge: true },
  business: {
    referralMilestones: [2, 5, 10, 20],
    maxReferrals: 500,
    rewardMultiplier: 2,
    taskRefreshInterval: 6,
  },
  performance: { ...monitoring, logLevel: "info", apiCacheTime: 60 },
};

export const productionConfig: EnvironmentConfig = {
  environment: "production",
  scheme: "divozodu",
  api: { baseUrl: BACKEND_API_URL, version: "v1", timeout: 15000 },
  modules: { ...modules, loginProviders: noLogins, debugTools: false },
  ui: { theme: "premium", tabsConfig, showOnboarding: true, showEnvironmentBadge: false },
  business: {
    referralMilestones: [3, 7, 15, 30],
    maxReferrals: 100,
    rewardMultiplier: 1,
    taskRefreshInterval: 24,
  },
  performance: { ...monitoring, logLevel: "error", apiCacheTime: 300 },
};

const profiles: Record<string, EnvironmentConfig> = {
  preview: previewConfig,
  production: productionConfig,
};

/** The configuration of the build's environment. */
export class ConfigManager {
  private static instance: ConfigManager | undefined;
  /** The build's own value, which may be none of the three known environments. */
  private readonly environment = APP_ENV;
  private config = profiles[APP_ENV] ?? developmentConfig;

  private constructor() {
    log.info("ConfigManager initialized", {
      environment: this.environment,
      apiUrl: this.config.api.baseUrl,
    });
  }

  static getInstance() {
    return (ConfigManager.instance ??= new ConfigManager());
  }

  static resetInstance() {
    ConfigManager.instance = undefined;
  }

  getConfig = () => this.config;
  getEnvironment = () => this.environment;
  getApiConfig = () => this.config.api;
  getModulesConfig = () => this.config.modules;
  getUiConfig = () => this.config.ui;
  getBusinessConfig = () => this.config.business;
  getPerformanceConfig = () => this.config.performance;

  isProduction = () => this.environment === "production";
  isPreview = () => this.environment === "preview";
  isDevelopment = () => this.environment === "development";
  shouldShowDebugTools = () => this.config.modules.debugTools;

  getApiUrl = (path: string) =>
    `${this.config.api.baseUrl.replace(/\/$/, "")}/${path.replace(/^\//, "")}`;

  updateConfig(updates: Partial<EnvironmentConfig>) {
    this.config = { ...this.config, ...updates };
    log.info("Config updated", { updates });
  }
}

export const configManager = ConfigManager.getInstance();

export function useEnvironmentConfig() {
  const config = configManager.getConfig();
  return {
    isProduction: configManager.isProduction(),
    isPreview: configManager.isPreview(),
    isDevelopment: configManager.isDevelopment(),
    config,
    environment: configManager.getEnvironment(),
    loginConfig: config.modules.loginProviders,
    apiUrl: config.api.baseUrl,
    apiVersion: config.api.version,
    shouldShowDebugTools: configManager.shouldShowDebugTools(),
    configManager,
  };
}

export const useBusinessConfig = () => configManager.getBusinessConfig();

export const useIsEnvironment = (environments: string[]) =>
  environments.includes(configManager.getEnvironment());
