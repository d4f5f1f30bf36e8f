import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";
import { DateTimeInput } from "@/device/dateTimeInput";
import { RefreshControl } from "@/device/refreshControl";

/** Pulls down the scroll view of the topmost screen. */
export async function pullToRefresh() {
  const scrollView = screen.UNSAFE_getAllByType(RefreshControl).at(-1)!;
  await act(async () => fireEvent(scrollView, "refresh"));
}

/** Completes a `SwipeCard` the way a screen reader does. Its `onSwipe` follows 300 ms later. */
export async function swipeCard(label: string | RegExp) {
  const thumb = await screen.findByRole("button", { name: label, disabled: false });
  await act(async () => {
    fireEvent(thumb, "accessibilityAction", { nativeEvent: { actionName: "activate" } });
  });
}

/** Sets an open `DateTimePicker` to the value and confirms it. */
export async function pickDate(value: Date) {
  fireEvent(await waitFor(() => screen.UNSAFE_getByType(DateTimeInput)), "change", value);
  fireEvent.press(screen.getByRole("button", { name: "Done" }));
}
