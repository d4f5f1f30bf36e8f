import { analyticsService } from "./analyticsService";

/** The operations for screens. They never change, so effects and callbacks may depend on them. */
export const useAnalytics = () => analyticsService;
