import { missingOnIphones } from "./iphoneLibraries";

// Once Expo has mended this library, it needn't be compiled any more: another fault must prove the check.
it("finds the ready-made library that would end the app at its start, unless it is compiled", async () => {
  expect(await missingOnIphones([])).toEqual([
    "expo-contacts needs @rpath/Testing.framework/Testing",
  ]);
  expect(await missingOnIphones()).toEqual([]);
});
