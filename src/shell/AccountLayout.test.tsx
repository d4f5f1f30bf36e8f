import { act } from "@testing-library/react-native";
import { router, type Href } from "expo-router";
import { ScreenStackItem } from "react-native-screens";
import { renderApp } from "@/ui/testing/renderApp";
import { AccountLayout } from "./AccountLayout";

const screens = `account-detail wallet/deposit wallet/onramper wallet-receive wallet-send onramper
  withdrawal-processing withdrawal-success onramper-status offramp-payment send tx-detail`;
const routes = {
  "account/_layout": AccountLayout,
  ...Object.fromEntries(screens.split(/\s+/).map((name) => [`account/${name}`, () => null])),
};

test.each<[Href, string, string, boolean | undefined]>([
  ["/account/wallet/onramper", "modal", "slide_from_bottom", false],
  ["/account/withdrawal-success", "containedModal", "fade", undefined],
  ["/account/wallet/deposit", "push", "slide_from_right", undefined],
])("%s opens as %s, %s", (url, presentation, animation, gesture) => {
  const app = renderApp(routes, { url: "/account/account-detail" });
  act(() => router.push(url));
  const { stackPresentation, stackAnimation, gestureEnabled } = app
    .UNSAFE_getAllByType(ScreenStackItem)
    .at(-1)!.props;
  expect([stackPresentation, stackAnimation, gestureEnabled]).toEqual([
    presentation,
    animation,
    gesture,
  ]);
});
