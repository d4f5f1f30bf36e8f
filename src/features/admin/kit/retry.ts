import { isRefused } from "@/core/api/errors";

/** The `retry` of a command that is safe to repeat. A refusal would only be repeated too. */
export const retryTwice = (failures: number, error: unknown) => failures < 2 && !isRefused(error);

/**
 * For a command that is refused once it has taken effect, which is what a retry meets after a lost
 * reply. A refusal counts as success when `isDone` finds the wanted state.
 */
export const unlessDone =
  <Reply>(send: (id: string) => Promise<Reply>, isDone: (id: string) => Promise<boolean>) =>
  (id: string) =>
    send(id).catch(async (error: unknown) => {
      if (!isRefused(error) || !(await isDone(id).catch(() => false))) throw error;
    });
