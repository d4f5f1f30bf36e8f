import { useQuery } from "@tanstack/react-query";
import { act, fireEvent, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { Loaded } from "./Loaded";
import { renderApp } from "./testing/renderApp";

test("Retry doesn't wait for an earlier attempt that hangs", async () => {
  const read = jest.fn<Promise<string>, []>().mockRejectedValue(new Error("fetch failed"));
  function Page() {
    const balance = useQuery({ queryKey: ["balance"], queryFn: () => read(), retry: false });
    return (
      <Loaded read={balance} loading={null}>
        {(text) => <Text>{text}</Text>}
      </Loaded>
    );
  }
  await renderApp({ index: Page }, { fakeTimers: true });
  const retry = await screen.findByRole("button", { name: "Retry" });
  read.mockReturnValue(new Promise(() => {}));
  await act(() => jest.advanceTimersByTimeAsync(6000));
  expect(read).toHaveBeenCalledTimes(2);
  read.mockResolvedValue("$12");
  await fireEvent.press(retry);
  await screen.findByText("$12");
  expect(read).toHaveBeenCalledTimes(3);
});
