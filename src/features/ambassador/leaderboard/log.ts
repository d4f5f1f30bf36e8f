import { logger } from "@/core/logger";

export const log = logger.child({ component: "ReferralLeaderboardScreen" });
