import { ApiError, InvalidReply } from "./errors";
import { explainFailure } from "./explainFailure";
import { UnconfirmedRequest } from "./sendOnce";

const own = { title: "Cancelling failed", message: "Please try again later" };
const offline = "Network connection issue. Please check your connection";

test.each([
  ["a refusal", new ApiError(409, { message: "Already drawn" }), "Already drawn"],
  ["a refusal without a reason", new ApiError(409, {}), own.message],
  ["a gateway's page", new ApiError(502, { message: "Bad Gateway" }), own.message],
  ["an odd reply", new InvalidReply("No data"), own.message],
  ["a slip in our own code", new TypeError("x is not a function"), own.message],
  ["a lost connection in Chromium", new TypeError("Failed to fetch"), offline],
  ["a lost connection on a phone", new TypeError("Network request failed"), offline],
  ["no reply in time", new Error("Request timeout"), offline],
])("%s is told in words for users", (_, failure, message) => {
  expect(explainFailure(failure, own)).toEqual({ type: "error", title: own.title, message });
});

test("an unclear answer is no failure, in the page's own language too", () => {
  const failure = new UnconfirmedRequest(new TypeError("Failed to fetch"));
  expect(explainFailure(failure, own)).toMatchObject({ type: "info", title: "Not confirmed yet" });
  expect(explainFailure(failure, own, { lng: "zh-Hans" }).title).toBe("尚未确认");
});
