import { analyticsService } from "./analyticsService";

/** The returned object is stable, so it is safe in dependency arrays. */
export const useAnalytics = () => analyticsService;
