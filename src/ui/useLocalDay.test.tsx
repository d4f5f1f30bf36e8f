import { focusManager } from "@tanstack/react-query";
import { act, render, screen } from "@testing-library/react-native";
import { memo } from "react";
import { Text } from "react-native";
import { formatRelativeDateTime } from "@/i18n/dates";
import { useLocalDay } from "./useLocalDay";

const evening = new Date(2026, 2, 1, 23, 40);
const Row = memo(function Row() {
  useLocalDay();
  return <Text>{formatRelativeDateTime(evening)}</Text>;
});

beforeEach(() => jest.useFakeTimers({ now: evening, doNotFake: ["queueMicrotask"] }));
afterEach(() => {
  jest.useRealTimers();
  focusManager.setFocused(undefined);
});

test("a row that nothing else renders again says Yesterday after midnight, also to who stays up", async () => {
  await render(<Row />);
  await act(() => jest.advanceTimersByTime(19 * 60_000));
  screen.getByText("Today, 11:40 PM");
  await act(() => jest.advanceTimersByTime(60_000));
  screen.getByText("Yesterday, 11:40 PM");
  // The next midnight is waited for as well.
  await act(() => jest.advanceTimersByTime(24 * 3_600_000));
  screen.getByText("Mar 1, 11:40 PM");
});

test("timers stand still while the phone sleeps, and the return to the app counts", async () => {
  await render(<Row />);
  await act(() => focusManager.setFocused(false));
  jest.setSystemTime(new Date(2026, 2, 2, 8));
  await act(() => focusManager.setFocused(true));
  screen.getByText("Yesterday, 11:40 PM");
});
