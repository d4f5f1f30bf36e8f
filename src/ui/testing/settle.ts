import { act, waitFor } from "@testing-library/react-native";
import { sleep } from "@/core/async";
import { queryClient } from "@/core/queryClient";

/**
 * Waits until an action and the reads that follow it have reached the screen. The cache knows a reply a
 * moment before the screen does, and on a busy machine a press falls in between.
 */
export async function settle() {
  await waitFor(() => expect([queryClient.isMutating(), queryClient.isFetching()]).toEqual([0, 0]));
  await act(() => sleep(50));
}
