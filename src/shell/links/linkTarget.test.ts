import { linkScreens } from "./linkTarget";

it("has a screen for each path that Android opens in the app, and the other way round", async () => {
  process.env.EXPO_PUBLIC_UNIVERSAL_LINK_DEVELOPMENT = "https://zorvi.example";
  const { default: config } = await import("../../../app.config");
  const claimed = [config.android?.intentFilters?.[0]?.data].flat().map((data) => {
    expect(data?.host).toBe("zorvi.example");
    return data?.path ?? data?.pathPrefix ?? "/";
  });
  const paths = Object.keys(linkScreens).flatMap((name) => [`/${name}`, `/${name}/`]);
  expect(claimed.sort()).toEqual(paths.sort());
});
