import { act, renderRouter } from "expo-router/testing-library";
import { router } from "expo-router";
import { goBack } from "./goBack";

const Blank = () => null;

test("goes back through the history, and home once there is none", () => {
  const app = renderRouter({ home: Blank, earn: Blank, settings: Blank }, { initialUrl: "/earn" });
  act(() => router.push("/settings"));
  act(goBack);
  expect(app.getPathname()).toBe("/earn");
  act(goBack);
  expect(app.getPathname()).toBe("/home");
});
