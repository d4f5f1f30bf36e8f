import { isRefused } from "@/core/api/errors";

/** The `retry` of a command that is safe to repeat. A refusal would only be repeated too. */
export const retryTwice = (failures: number, error: unknown) => failures < 2 && !isRefused(error);
