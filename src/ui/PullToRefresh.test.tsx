import { act, screen } from "@testing-library/react-native";
import { router } from "expo-router";
import { RefreshControl, ScrollView, Text } from "react-native";
import { PullToRefresh } from "./PullToRefresh";
import { pullToRefresh } from "./testing/gestures";
import { renderApp } from "./testing/renderApp";

test.each([
  ["a pull's", false],
  ["a first load's", true],
])(
  "%s indicator is gone once the screen has been left, until the next pull",
  async (_title, isLoading) => {
    const control = <PullToRefresh onRefresh={() => new Promise(() => {})} isLoading={isLoading} />;
    const List = () => <ScrollView refreshControl={control} />;
    renderApp({ index: List, login: () => <Text>Next</Text> });
    const isSpinning = () => screen.UNSAFE_getByType(RefreshControl).props.refreshing;
    expect(isSpinning()).toBe(isLoading);
    if (!isLoading) await pullToRefresh();
    expect(isSpinning()).toBe(true);
    act(() => router.push("/login"));
    await screen.findByText("Next");
    act(() => router.back());
    expect(isSpinning()).toBe(false);
    await pullToRefresh();
    expect(isSpinning()).toBe(true);
  },
);
