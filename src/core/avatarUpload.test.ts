import sessions from "../../sandbox/services/session";
import { base64ToBlob, uploadAvatar } from "./avatarUpload";
import { tokenManager } from "./session/tokenManager";
import { useSandbox } from "./testing/sandbox";

const sandbox = useSandbox();
const picture = new Blob(["…picture…"], { type: "image/png" });

beforeAll(async () => {
  const { people, use } = sandbox.world;
  await tokenManager.setCredentials(use(sessions).signIn(people[0]!));
});
beforeEach(() => {
  sandbox.requests.length = 0;
  jest.spyOn(console, "error").mockImplementation(() => {});
});

test("an uploaded picture is available at a public URL", async () => {
  const onProgress = jest.fn();
  const stored = await fetch(await uploadAvatar(picture, onProgress));
  expect(stored.headers.get("content-type")).toBe("image/png");
  expect(await stored.text()).toBe("…picture…");
  expect(onProgress).toHaveBeenLastCalledWith({ loaded: 13, total: 13, percentage: 100 });

  const [request, put] = sandbox.requests;
  expect(request!.body).toEqual({ fileName: "avatar.jpg", fileSize: 13, fileType: "image/png" });
  expect(put!.headers).not.toHaveProperty("authorization");
  expect(put!.headers).not.toHaveProperty("x-device-id");
});

test("a data URI becomes a blob of the type that is asked for", async () => {
  const blob = await base64ToBlob("data:image/png;base64,AP9B");
  expect([blob.type, ...new Uint8Array(await blob.arrayBuffer())]).toEqual([
    "image/jpeg",
    ...[0, 255, 65],
  ]);
  expect(await (await base64ToBlob("QUI=")).text()).toBe("AB");
});

const ticket = "/backend/v1/files/avatar/upload/request";
const confirmation = "/backend/v1/files/upload/confirm";
test.each([
  ["no ticket", { path: ticket, status: 500 }, "Failed to get presigned upload URL"],
  ["a storage that refuses", { path: "/storage/*", status: 403 }, "Upload to S3 failed: Forbidden"],
  [
    "a storage that is out of reach",
    { path: "/storage/*", drop: "request" as const },
    "Upload to S3 failed: Network error",
  ],
  ["no confirmation", { path: confirmation, status: 204 }, "Failed to confirm upload"],
  [
    "a confirmation without an address",
    { path: confirmation, status: 200, body: { success: true, data: {} } },
    "No access URL returned from server",
  ],
])("%s fails the upload", async (_, fault, message) => {
  sandbox.fault(fault);
  await expect(uploadAvatar(picture)).rejects.toThrow(message);
});
