import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";
import { router, Stack } from "expo-router";
import { renderRouter } from "expo-router/testing-library";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { analyticsService } from "@/core/analytics/analyticsService";
import { sleep } from "@/core/async";
import { queryClient } from "@/core/queryClient";
import { store } from "@/core/store";
import { useSandbox } from "@/core/testing/sandbox";
import { restart, updateSource } from "@/device/updates.node";
import { GlobalBottomSheetProvider } from "@/ui/modal/GlobalBottomSheetProvider";
import { clearModalsAtom } from "@/ui/modal/modalStack";
import appVersion from "../../../sandbox/services/appVersion";
import { AppUpdateInitializer } from "./AppUpdateInitializer";
import { appUpdateKeys } from "./appUpdateService";

const sandbox = useSandbox();
const setMinVersion = (version: string) =>
  sandbox.world.use(appVersion).setMinVersion("test", version);

/** What analytics have been told. */
const events: string[] = [];
jest.spyOn(analyticsService, "logCustomEvent").mockImplementation(async (event, properties) => {
  events.push([event, ...Object.values(properties ?? {})].join(" "));
});
jest.spyOn(analyticsService, "logError").mockImplementation((name) => void events.push(name));

const metrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 47, right: 0, bottom: 34, left: 0 },
};

function start() {
  const app = renderRouter({
    _layout: () => (
      <SafeAreaProvider initialMetrics={metrics}>
        <QueryClientProvider client={queryClient}>
          <AppUpdateInitializer />
          <Stack />
          <GlobalBottomSheetProvider />
        </QueryClientProvider>
      </SafeAreaProvider>
    ),
    index: () => null,
    "(modals)/force-update": () => null,
  });
  jest.useRealTimers();
  return app;
}

beforeEach(() => {
  events.length = 0;
  restart();
});
afterEach(() => {
  act(() => store.set(clearModalsAtom));
  // Its memory of a day would keep the tests from ending.
  queryClient.clear();
});

const askAgain = () => act(() => queryClient.refetchQueries({ queryKey: appUpdateKeys.all }));

test("a version that is no longer served is told so once, and gets no new code", async () => {
  let app = start();
  await waitFor(() => expect(updateSource.asked).toEqual(["check"]));
  setMinVersion("1.0.1");
  await askAgain();
  await waitFor(() => expect(app.getPathname()).toBe("/force-update"));
  expect(events).toEqual(["force_update_shown 1.0.0 1.0.1 test"]);

  act(() => router.back());
  await waitFor(() => expect(app.getPathname()).toBe("/"));
  await askAgain();
  await act(() => sleep(50));
  expect(app.getPathname()).toBe("/");

  app.unmount();
  queryClient.clear();
  restart();
  app = start();
  await waitFor(() => expect(app.getPathname()).toBe("/force-update"));
  expect(updateSource.asked).toEqual([]);
  setMinVersion("1.0.0");
});

test("new code comes also when nobody says which versions are served", async () => {
  sandbox.fault({ path: "/backend/api/config/app-version", status: 500, times: 3 });
  start();
  await waitFor(() => expect(updateSource.asked).toEqual(["check"]), { timeout: 4000 });
  expect(events).toEqual(["force_update_check_failed"]);
});

const update = (updateId: string, updateSeverity?: string) => ({
  updateId,
  manifest: updateSeverity ? { extra: { expoClient: { extra: { updateSeverity } } } } : {},
});
const press = async (name: string) => {
  fireEvent.press(await screen.findByRole("button", { name }));
  await act(async () => {});
};

test("an update that matters asks for a restart until it gets one", async () => {
  updateSource.published = update("1", "mandatory");
  updateSource.reloadError = new Error("No room");
  start();
  await press("Update app");
  expect(events).toEqual([
    "ota_update_prompt_shown mandatory",
    "ota_update_button_pressed mandatory",
    "update_reload_failed",
  ]);
  await act(() => sleep(310)); // A press right after another is taken for a slip.
  await press("Update app");
  expect(updateSource.asked).toEqual(["check", "download", "reload", "reload"]);
  expect(screen.getAllByRole("button")).toHaveLength(1);
});

test("a recommended one can be put off, and others are not spoken of", async () => {
  updateSource.published = update("2", "recommended");
  const app = start();
  await press("Not now");
  expect(screen.queryByText("Not now")).toBeNull();
  expect(events.at(-1)).toBe("ota_update_dismissed recommended");
  app.unmount();

  for (const severity of [undefined, "urgent"]) {
    restart();
    updateSource.published = update(`${severity}`, severity);
    const app = start();
    await waitFor(() =>
      expect(events.at(-1)).toBe(`ota_update_prompt_shown ${severity ?? "silent"}`),
    );
    await act(() => sleep(50));
    expect(screen.queryByRole("button")).toBeNull();
    app.unmount();
  }
});

test("a check that fails is reported, and nothing else happens", async () => {
  updateSource.checkError = new Error("No network");
  start();
  await waitFor(() => expect(events).toEqual(["update_check_failed"]));
  expect(updateSource.asked).toEqual(["check"]);
});
