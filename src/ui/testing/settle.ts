import { act, waitFor } from "@testing-library/react-native";
import { sleep } from "@/core/async";
import { queryClient } from "@/core/queryClient";

/** Waits until an action and the reads that follow it have reached the screen. */
export async function settle() {
  await waitFor(() => expect([queryClient.isMutating(), queryClient.isFetching()]).toEqual([0, 0]));
  await act(() => sleep(50));
}
