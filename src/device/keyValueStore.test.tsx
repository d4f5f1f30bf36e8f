import AsyncStorage from "@react-native-async-storage/async-storage";
import { AppState, type AppStateStatus } from "react-native";
import type * as Store from "./keyValueStore";

jest.mock("@react-native-async-storage/async-storage", () => ({ getItem: jest.fn() }));
const { getItem } = jest.requireActual<typeof Store>("./keyValueStore.ts");

test("an iPhone that starts the app before it is unlocked answers once its user comes", async () => {
  const read = jest.mocked(AsyncStorage.getItem).mockRejectedValue(new Error("No permission"));
  const onState = jest.spyOn(AppState, "addEventListener");
  const enter = (state: AppStateStatus) => {
    AppState.currentState = state;
    for (const [, listener] of onState.mock.calls) listener(state);
  };
  enter("background");
  const answer = getItem("session");
  await new Promise(setImmediate);
  read.mockResolvedValue("1");
  enter("active");
  expect(await answer).toBe("1");

  read.mockRejectedValue(new Error("No permission"));
  await expect(getItem("session")).rejects.toThrow("No permission");
});
