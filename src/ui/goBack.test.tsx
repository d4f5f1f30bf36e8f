import { act } from "@testing-library/react-native";
import { router } from "expo-router";
import { goBack } from "./goBack";
import { renderApp } from "./testing/renderApp";

const Blank = () => null;

test("goes back through the history, and home once there is none", () => {
  const app = renderApp({ home: Blank, earn: Blank, settings: Blank }, { url: "/earn" });
  act(() => router.push("/settings"));
  act(goBack);
  expect(app.getPathname()).toBe("/earn");
  act(goBack);
  expect(app.getPathname()).toBe("/home");
});
