import { router } from "expo-router";
import { act, fireEvent, renderRouter, screen } from "expo-router/testing-library";
import { NavigationHeader } from "./NavigationHeader";

test.each(["back", "close"] as const)(
  "%s leads to the screen before, unless told otherwise",
  (type) => {
    const onPress = jest.fn();
    const view = renderRouter({
      index: () => null,
      plain: () => <NavigationHeader type={type} />,
      own: () => <NavigationHeader type={type} onPress={onPress} />,
    });
    const press = () => fireEvent.press(screen.getByRole("button"));

    act(() => router.push("/plain"));
    press();
    expect(view.getPathname()).toBe("/");

    act(() => router.push("/own"));
    press();
    expect(view.getPathname()).toBe("/own");
    expect(onPress).toHaveBeenCalledTimes(1);
  },
);
