import { addNetworkStateListener } from "expo-network";
import { AppState } from "react-native";
import type * as Network from "./network";

jest.mock("expo-network", () => ({
  addNetworkStateListener: jest.fn(),
  getNetworkStateAsync: async () => ({ isConnected: true }),
}));
const { onNetworkChange } = jest.requireActual<typeof Network>("./network.ts");

test("an app that Android keeps from the network in the background isn't offline", async () => {
  const heard: boolean[] = [];
  onNetworkChange((isConnected) => heard.push(isConnected));
  await Promise.resolve();
  const [report] = jest.mocked(addNetworkStateListener).mock.lastCall!;
  const tell = (isConnected: boolean, currentState: string) => {
    Object.assign(AppState, { currentState });
    report({ isConnected });
  };
  tell(false, "background");
  expect(heard).toEqual([true]);
  tell(true, "active");
  tell(false, "active");
  expect(heard).toEqual([true, true, false]);
});
