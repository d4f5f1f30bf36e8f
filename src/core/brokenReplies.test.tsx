import { explainFailure } from "./api/explainFailure";

jest.mock("expo/src/winter/fetch/ExpoFetchModule", () => ({
  ExpoFetchModule: {
    NativeResponse: class {
      addListener() {}
      text() {
        return Promise.reject(new Error("java.io.EOFException"));
      }
    },
  },
}));

test("a phone tells a reply that breaks off as a lost connection", async () => {
  const { FetchResponse } = require("expo/src/winter/fetch/FetchResponse");
  const failure: unknown = await new FetchResponse(() => {})
    .text()
    .catch((error: unknown) => error);
  const own = { title: "Cancelling failed", message: "Please try again later" };
  expect(explainFailure(failure, own).message).toMatch("Network connection issue");
});
